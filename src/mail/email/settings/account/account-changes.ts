import type { MailAccount } from '~/platform/bridge/tool-records/mail'
import type { MailAccountPatch } from '~/platform/bridge/tool-records/mail-settings'
import { type IncomingServer, type Protocol, type SmtpServer, usualPorts, withTrimmedHost } from './servers'

/** What the settings form holds, as typed. */
export interface AccountEdits extends Pick<MailAccount, 'display_name' | 'protocol' | 'imap' | 'smtp'> {
  password: string
}

export function startEdits({ display_name, protocol, imap, smtp }: MailAccount): AccountEdits {
  return { display_name, protocol, imap, smtp, password: '' }
}

/** The usual port follows the protocol; any other stays. */
export function switchProtocol(edits: AccountEdits, protocol: Protocol): AccountEdits {
  const port = edits.imap.port === usualPorts[edits.protocol] ? usualPorts[protocol] : edits.imap.port
  return { ...edits, protocol, imap: { ...edits.imap, port } }
}

const differ = (a: IncomingServer | SmtpServer, b: IncomingServer | SmtpServer) =>
  a.host !== b.host || a.port !== b.port || a.secure !== b.secure

export function accountPatch(account: MailAccount, edits: AccountEdits): MailAccountPatch {
  const name = edits.display_name.trim()
  const [imap, smtp] = [withTrimmedHost(edits.imap), withTrimmedHost(edits.smtp)]
  return {
    ...(name && name !== account.display_name && { display_name: name }),
    ...(edits.protocol !== account.protocol && { protocol: edits.protocol }),
    ...(differ(imap, account.imap) && { imap }),
    ...(differ(smtp, account.smtp) && { smtp }),
    ...(edits.password && { password: edits.password }),
  }
}

export function canSave(account: MailAccount, edits: AccountEdits): boolean {
  const isComplete = edits.display_name.trim() !== '' && [edits.imap, edits.smtp].every(({ host, port }) => host.trim() && port > 0)
  return isComplete && Object.keys(accountPatch(account, edits)).length > 0
}

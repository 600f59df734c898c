/*
 * Works out what the settings form changes in an account, without calling the server. The edits
 * are compared with the stored account to give a patch of the differences, and canSave asks for
 * complete fields and a patch that is not empty.
 */
import type { MailAccount } from '~/platform/bridge/tool-records/mail'
import type { MailAccountPatch } from '~/platform/bridge/tool-records/mail-settings'
import { type IncomingServer, type Protocol, type SmtpServer, usualPorts, withTrimmedHost } from './servers'

/** What the settings form holds, as typed, but for the password. */
type AccountFields = Pick<MailAccount, 'display_name' | 'protocol' | 'imap' | 'smtp'>

export interface AccountEdits extends AccountFields {
  password: string
}

export const accountFieldsOf = ({ display_name, protocol, imap, smtp }: MailAccount): AccountFields => ({
  display_name,
  protocol,
  imap,
  smtp,
})

/** The usual port follows the protocol; any other stays. */
export function switchProtocol({ protocol: former, imap }: AccountFields, protocol: Protocol): Pick<AccountFields, 'protocol' | 'imap'> {
  // From IMAP to POP3, port 993 becomes 995, while a typed 1993 stays.
  const port = imap.port === usualPorts[former] ? usualPorts[protocol] : imap.port
  return { protocol, imap: { ...imap, port } }
}

const differ = (a: IncomingServer | SmtpServer, b: IncomingServer | SmtpServer) =>
  a.host !== b.host || a.port !== b.port || a.secure !== b.secure

/**
 * Spreading a false or empty value adds no key, so unchanged fields, a blank name and an empty
 * password are left out. Hosts are trimmed before comparing, so added blanks are no change.
 */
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
  // Checked apart from the patch, which leaves a blank name out: together with a new password,
  // such edits would otherwise look ready to save.
  const isComplete = edits.display_name.trim() !== '' && [edits.imap, edits.smtp].every(({ host, port }) => host.trim() && port > 0)
  return isComplete && Object.keys(accountPatch(account, edits)).length > 0
}

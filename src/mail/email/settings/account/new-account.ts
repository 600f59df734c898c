/*
 * Carries the form for adding a mail account from its blank state to the request for the bridge.
 * The with… functions each take the present form and return a new one, so that dependent fields
 * change along with the one the user touched. isReady then judges the form together with its
 * password, and accountRequest turns the same form into the record to send.
 */
import { isValidEmail } from '~/foundation/text/email-address'
import type { MailAccountRequest } from '~/platform/bridge/tool-records/mail-settings'
import { type IncomingServer, mailProviderPresets, type Protocol, type Provider, type SmtpServer, withTrimmedHost } from './servers'

/** What the add form holds, as typed, but for the password. */
export interface NewAccountFields {
  provider: Provider
  protocol: Protocol
  email: string
  displayName: string
  username: string
  signsInWithEmail: boolean
  imap: IncomingServer
  smtp: SmtpServer
}

interface NewAccount extends NewAccountFields {
  password: string
}

/**
 * Its servers are the preset objects themselves, shared with mailProviderPresets, so a form is
 * changed by copying, never in place.
 */
export const blankAccount: NewAccountFields = {
  provider: 'ecount',
  protocol: 'imap',
  email: '',
  displayName: '',
  username: '',
  signsInWithEmail: true,
  imap: mailProviderPresets.ecount.imap,
  smtp: mailProviderPresets.ecount.smtp,
}

/**
 * A new provider replaces both servers whole, hosts and ports typed by hand included; the protocol
 * stays and picks which incoming preset is taken.
 */
export function withProvider(form: NewAccountFields, provider: Provider): NewAccountFields {
  const preset = mailProviderPresets[provider]
  return { ...form, provider, imap: preset[form.protocol], smtp: preset.smtp }
}

/** Host and port follow the protocol, each unless the user has typed their own. */
export function withProtocol(form: NewAccountFields, protocol: Protocol): NewAccountFields {
  const preset = mailProviderPresets[form.provider]
  // A field still equal to the former preset counts as untouched. Going from imap to pop3 with a
  // typed host but port 993 keeps the host and moves the port to 995.
  const [former, next] = [preset[form.protocol], preset[protocol]]
  const host = form.imap.host.trim() === former.host ? next.host : form.imap.host
  const port = form.imap.port === former.port ? next.port : form.imap.port
  return { ...form, protocol, imap: { ...form.imap, host, port } }
}

/**
 * The username mirrors the address for as long as signsInWithEmail holds; otherwise it is left as
 * typed.
 */
export const withEmail = (form: NewAccountFields, email: string): NewAccountFields => ({
  ...form,
  email,
  username: form.signsInWithEmail ? email : form.username,
})

/**
 * A host of nothing but blanks counts as missing, whereas the password is taken as typed, blanks
 * included.
 */
export const isReady = ({ email, password, imap, smtp }: NewAccount): boolean =>
  isValidEmail(email) && [password, imap.host.trim(), smtp.host.trim()].every(Boolean)

/**
 * Trimming waits until here, so the fields keep what was typed. A blank display name gives way to
 * the address.
 */
export function accountRequest(form: NewAccount): MailAccountRequest {
  const email = form.email.trim()
  return {
    display_name: form.displayName.trim() || email,
    email,
    username: form.signsInWithEmail ? email : form.username.trim(),
    password: form.password,
    protocol: form.protocol,
    imap: withTrimmedHost(form.imap),
    smtp: withTrimmedHost(form.smtp),
  }
}

/*
 * Supplies the server settings from which an account form starts, and the small changes made to
 * them afterwards. Each provider's preset is built by one function, which puts the usual TLS ports
 * to its hosts, and the provider type follows from the presets' keys. The helpers return copies,
 * which leaves the shared presets as they are.
 */
import type { MailAccount } from '~/platform/bridge/tool-records/mail'

export type Protocol = MailAccount['protocol']
export type IncomingServer = MailAccount['imap']
export type SmtpServer = MailAccount['smtp']

export const protocolNames = { imap: 'IMAP', pop3: 'POP3' }
export const usualPorts = { imap: 993, pop3: 995 }
const smtpTlsPort = 465

/**
 * Only label and hosts differ between providers: incoming servers get 993 or 995, and SMTP gets
 * 465 with 'ssl', the same pairing that withSmtpPort keeps.
 */
function preset(label: string, imapHost: string, pop3Host: string, smtpHost: string) {
  const imap: IncomingServer = { host: imapHost, port: usualPorts.imap, secure: true }
  const pop3: IncomingServer = { host: pop3Host, port: usualPorts.pop3, secure: true }
  const smtp: SmtpServer = { host: smtpHost, port: smtpTlsPort, secure: 'ssl' }
  return { label, imap, pop3, smtp }
}

/**
 * Serves IMAP and POP3 alike, so a change of protocol moves only the port here.
 */
const ecountMailboxHost = import.meta.env.VITE_ECOUNT_MAILBOX_HOST || 'mailbox.ecount.example'

export const mailProviderPresets = {
  ecount: preset('ECOUNT', ecountMailboxHost, ecountMailboxHost, import.meta.env.VITE_ECOUNT_SMTP_HOST || 'smtp.ecount.example'),
  gmail: preset(
    'Gmail',
    import.meta.env.VITE_GMAIL_IMAP_HOST || 'imap.gmail.com',
    import.meta.env.VITE_GMAIL_POP3_HOST || 'pop.gmail.com',
    import.meta.env.VITE_GMAIL_SMTP_HOST || 'smtp.gmail.com',
  ),
}

/**
 * A further entry in mailProviderPresets widens this type by itself.
 */
export type Provider = keyof typeof mailProviderPresets

/** Only one port speaks TLS from the first byte. */
export const withSmtpPort = (smtp: SmtpServer, port: number): SmtpServer => ({
  ...smtp,
  port,
  secure: port === smtpTlsPort ? 'ssl' : 'starttls',
})

export const withTrimmedHost = <Server extends { host: string }>(server: Server): Server => ({ ...server, host: server.host.trim() })

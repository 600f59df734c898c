import { fieldsOf, textOf } from '~/platform/bridge/json-fields'

/** A mail that was registered with a channel, as its dialog shows it. */
export interface RegisteredMail {
  subject: string | undefined
  from: { name: string | undefined; addr: string }
  to: string[]
  date: string | undefined
  html: string
  /** Those with a name; `position` counts the others too. */
  attachments: { position: number; filename: string }[]
}

const listOf = (value: unknown): unknown[] => (Array.isArray(value) ? value : [])

export function readRegisteredMail(value: unknown): RegisteredMail {
  const mail = fieldsOf(value)
  const from = fieldsOf(mail.from)
  return {
    subject: textOf(mail.subject),
    from: { name: textOf(from.name), addr: textOf(from.addr) ?? '' },
    to: listOf(mail.to).flatMap((recipient) => textOf(fieldsOf(recipient).addr) ?? []),
    date: textOf(mail.date),
    html: textOf(mail.html) ?? '',
    attachments: listOf(mail.attachments).flatMap((attachment, position) => {
      const filename = textOf(fieldsOf(attachment).filename)
      return filename ? { position, filename } : []
    }),
  }
}

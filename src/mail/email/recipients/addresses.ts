import { isValidEmail, normalizeEmail } from '~/foundation/text/email-address'

/** One chip of a recipient field; no field holds an address twice. */
export interface RecipientEntry {
  email: string
  name: string | null
  /** Of a colleague. */
  user_tag?: string | null
  valid: boolean
}

export type RecipientField = 'to' | 'cc' | 'bcc'

export const recipientLabels = { to: '받는사람', cc: '참조', bcc: '숨은참조' } satisfies Record<RecipientField, string>

/** Reads "홍길동 <gd@firm.example>" and the like. A word without an at sign comes back as the address, to be shown as wrong. */
function parseAddress(token: string): Pick<RecipientEntry, 'name' | 'email'> | undefined {
  const text = token.trim()
  const address = text.split(/[\s<>()"',;]/).find((word) => word.slice(1, -1).includes('@'))
  if (!address) {
    const email = normalizeEmail(text.replace(/^["']|["']$/g, ''))
    return email ? { name: null, email } : undefined
  }
  const name = text.replace(address, '').replace(/["'<>()]/g, ' ')
  return { name: name.trim() || null, email: normalizeEmail(address) }
}

export function parseAddressList(text: string): RecipientEntry[] {
  const tokens = text.split(/[,;\r\n]+/).flatMap((piece) => (/[<>()]/.test(piece) ? piece : piece.split(/\s+/)))
  const parsed = tokens.flatMap((token) => parseAddress(token) ?? [])
  return withRecipients(
    [],
    parsed.map((entry) => ({ ...entry, valid: isValidEmail(entry.email) })),
  )
}

/** Appends those that have an address and are not there yet. */
export function withRecipients(present: readonly RecipientEntry[], added: readonly RecipientEntry[]): RecipientEntry[] {
  const byEmail = new Map(present.map((entry) => [entry.email, entry]))
  for (const entry of added) if (entry.email && !byEmail.has(entry.email)) byEmail.set(entry.email, entry)
  return [...byEmail.values()]
}

export const addressesOf = (entries: readonly RecipientEntry[]): string[] => entries.map(({ email }) => email)

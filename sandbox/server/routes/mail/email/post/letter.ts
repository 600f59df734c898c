import { randomUUID } from 'node:crypto'

export interface Address {
  name: string
  addr: string
}

export interface Enclosure {
  filename: string
  mime: string
  bytes: Buffer
  /** Makes it a picture inside the body. */
  cid?: string
}

/** What a mail is written from. Blind copies are no part of it. */
export interface Writing {
  from: Address
  to: Address[]
  cc?: Address[]
  subject: string
  date: number
  text: string
  html?: string
  /** The message id of the mail that it answers. */
  inReplyTo?: string
  references?: string[]
  enclosures?: Enclosure[]
  /** Written as older Korean mail programs do: plain text in ks_c_5601-1987. */
  inOldCharset?: boolean
}

/** A mail as it travelled, with what a list shows of it. Every folder that holds the mail shares the one letter. */
export interface Letter {
  id: string
  messageId: string | undefined
  subject: string
  from: Address | undefined
  date: number | undefined
  text: string
  attachmentCount: number
  /** In bytes; an estimate where the letter was written here. */
  size: number
  bytes(): Promise<Buffer>
}

const headerBytes = 700
const base64Growth = 1.37

/** The MIME bytes are composed when they are first asked for, so that filling and listing a mailbox stays cheap. */
export function writeLetter(writing: Writing): Letter {
  const { from, subject, date, text, html = '', enclosures = [] } = writing
  const id = randomUUID()
  const messageId = `<${id}@${from.addr.split('@')[1]}>`
  const contentBytes = enclosures.reduce((sum, { bytes }) => sum + bytes.length, Buffer.byteLength(text + html))
  let composed: Promise<Buffer> | undefined
  return {
    id,
    messageId,
    subject,
    from,
    date,
    text,
    attachmentCount: enclosures.filter(({ cid }) => !cid).length,
    size: headerBytes + Math.round(contentBytes * base64Growth),
    bytes() {
      composed ??= import('../mime/compose').then(({ compose }) => compose(writing, messageId))
      return composed
    },
  }
}

/** The letter of bytes that came from elsewhere. */
export async function receiveLetter(bytes: Buffer): Promise<Letter> {
  const { messageId, subject, from, date, text, parts } = await (await import('../mime/parse')).parse(bytes)
  const attachmentCount = parts.filter(({ isInline }) => !isInline).length
  return { id: randomUUID(), messageId, subject, from, date, text, attachmentCount, size: bytes.length, bytes: async () => bytes }
}

/** Everything in the letter, read from its bytes. */
export async function openLetter(letter: Letter) {
  const [{ parse }, bytes] = await Promise.all([import('../mime/parse'), letter.bytes()])
  return parse(bytes)
}

export const previewOf = (text: string) => text.slice(0, 400).replace(/\s+/g, ' ').trim().slice(0, 140)

export function mentions({ subject, from }: Letter, text: string, query: string): boolean {
  return [subject, from?.name, from?.addr, text].some((field) => field?.toLowerCase().includes(query.trim().toLowerCase()))
}

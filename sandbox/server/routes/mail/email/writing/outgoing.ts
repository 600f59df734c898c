/*
 * Turns the fields of a request into the writing from which a letter is made, for drafts and sends
 * alike. Files and pictures are looked up among the world's uploads; attachments are resolved by
 * the caller beforehand, while pictures in the HTML are found and embedded here. Nothing is stored
 * along the way.
 */
import { randomUUID } from 'node:crypto'
import { Refusal } from '../../../../refusal'
import { type Fields, fieldsOf, textOf, textsOf } from '../../../../request-fields'
import type { World } from '../../../../world/world'
import type { Address, Enclosure, Writing } from '../post/letter'
import type { Account } from '../post/records'

function uploadAt(world: World, url: string): Enclosure | undefined {
  const file = world.files.get(url.replace(/^\/uploads\//, ''))
  return file && { filename: file.name, mime: file.mime, bytes: Buffer.from(file.bytes) }
}

/** The uploads that a request names as its attachments. */
export function attachedFiles(world: World, attachments: unknown): Enclosure[] {
  // Anything but an array counts as no attachments, but a single unknown upload refuses the whole
  // request. An empty name falls back to the upload's own, hence || and not ??.
  return (Array.isArray(attachments) ? attachments : []).map(fieldsOf).map(({ url, name }) => {
    const file = uploadAt(world, textOf(url) ?? '')
    if (!file) throw new Refusal(400, `첨부 파일을 찾을 수 없습니다: ${name}`)
    return { ...file, filename: textOf(name) || file.filename }
  })
}

/** Uploaded pictures travel inside the mail, since its reader can't sign in here. */
function embedPictures(world: World, written: string): { html: string; pictures: Enclosure[] } {
  const pictures: Enclosure[] = []
  // The closing quote must match the opening one, and an address with a query is left alone.
  // src="/uploads/a.png" becomes src="cid:…", with the same cid on the enclosure. A picture used
  // twice is enclosed twice, and one without an upload keeps its address.
  const html = written.replace(/\bsrc=(["'])(\/uploads\/[^"'?]+)\1/g, (source, _quote, url: string) => {
    const picture = uploadAt(world, url)
    if (!picture) return source
    const cid = `${randomUUID()}@parlora`
    pictures.push({ ...picture, cid })
    return `src="cid:${cid}"`
  })
  return { html, pictures }
}

/**
 * Passed apart from the fields because a draft calls its bodies body and body_html, a send text
 * and html, and a send takes out its large files first.
 */
interface Content {
  text: string
  html: string
  files: Enclosure[]
}

/** The mail that a send or a draft's save describes. */
export function outgoingMail(world: World, account: Account, fields: Fields, content: Content): Writing {
  const named = (addr: string): Address => ({ addr, name: [...world.people.values()].find(({ email }) => email === addr)?.name ?? '' })
  const { html, pictures } = embedPictures(world, content.html)
  // The bcc is left out on purpose of the writing, so the letter doesn't name those recipients; a
  // send passes them to the dispatch separately.
  return {
    from: { name: account.displayName, addr: account.login.email },
    to: textsOf(fields.to).map(named),
    cc: textsOf(fields.cc).map(named),
    subject: textOf(fields.subject) ?? '',
    date: world.stamp(),
    inReplyTo: textOf(fields.in_reply_to),
    references: textsOf(fields.references),
    text: content.text,
    html,
    enclosures: [...pictures, ...content.files],
  }
}

/*
 * Sends a mail: checks the request, builds the letter, then records and delivers it. Files that
 * are too large to travel become download links at the end of both bodies. The handler first
 * gathers whatever can be refused and only then changes the desk, the mailbox and the draft, so a
 * refused send leaves no trace there. Sends are told apart by the client's id, which makes a
 * repeated request harmless.
 */
import { randomUUID } from 'node:crypto'
import { dayMs } from '~/foundation/dates/durations'
import { contactsOf } from '../../../../company/contacts'
import type { Context } from '../../../../context'
import { escapeHtml } from '../../../../plain-page'
import { Refusal } from '../../../../refusal'
import { type Fields, limitOf, textOf, textsOf } from '../../../../request-fields'
import { collectorOf } from '../../contacts/collecting'
import { shareLinkPath } from '../attachments/share-links'
import { accountAsked, refuseWithoutLogin } from '../post/finding'
import { type Enclosure, writeLetter } from '../post/letter'
import { special } from '../post/mailbox'
import type { Account, ShareLink } from '../post/records'
import { discardDraft } from './drafts'
import { attachedFiles, outgoingMail } from './outgoing'
import { readRegistration } from './registrations'

/**
 * The limit is 10,485,760 bytes; a file of exactly that size still travels inside the mail.
 */
const isLarge = ({ bytes }: Enclosure) => bytes.length > 10 * 1024 ** 2

/**
 * The token is random and becomes part of the link's address. Just a literal true makes the link
 * work once.
 */
function linkTo(file: Enclosure, fields: Fields, now: number): ShareLink {
  const expiresAt = now + limitOf(fields.share_ttl_days, 7, 30) * dayMs
  return { token: randomUUID(), file, expiresAt, password: textOf(fields.share_password), once: fields.share_once === true, downloads: 0 }
}

/** Both bodies, each with a line for every download link at its end. */
function bodiesWithLinks(fields: Fields, links: ShareLink[], origin: string) {
  const offered = links.map(({ file, token }) => ({ name: file.filename, address: origin + shareLinkPath(token) }))
  const textLines = offered.map(({ name, address }) => `\n\n대용량 첨부: ${name}\n${address}`)
  // The name is escaped because it comes from the request and lands in HTML.
  const htmlLines = offered.map(({ name, address }) => `<p>대용량 첨부: <a href="${address}">${escapeHtml(name)}</a></p>`)
  // A body that the request lacks is undefined, which join turns into nothing, so the links still
  // appear.
  return { text: [textOf(fields.text), ...textLines].join(''), html: [textOf(fields.html), ...htmlLines].join('') }
}

/** Marks the mail that was replied to, and says where it lies. */
function markAnswered({ mailbox }: Account, messageId: string | undefined) {
  // Without the check for an id, a mail that answers nothing would match the first letter that has
  // no messageId.
  const mail = mailbox.list().find(({ letter }) => messageId && letter.messageId === messageId)
  if (!mail) return undefined
  mail.answered = true
  return { folder: mail.folder, uid: mail.uid }
}

export function sendingRoutes(context: Context): void {
  const { app, world, asker } = context

  app.post('/api/v1/mail/messages/send', async (request) => {
    const { office, desk, account, fields } = await accountAsked(context, request)
    const contacts = await contactsOf(world)
    // Nothing is awaited from here on, so a repeat can't overtake the first attempt.
    const sendId = textOf(fields.client_send_id) ?? randomUUID()
    const earlier = desk.sendings.find((sending) => sending.sendId === sendId)
    // A repeat gets the first attempt's message id and sends nothing. It is answered before the
    // login check, so it succeeds even if the password has changed since.
    if (earlier) return { ok: true, message_id: earlier.letter.messageId }

    refuseWithoutLogin(office, account)
    if (textsOf(fields.to).length === 0) throw new Refusal(400, '받는사람이 없습니다.')
    const recipients = [fields.to, fields.cc, fields.bcc].flatMap(textsOf)
    // This and the next line can refuse the request, so they must stay above the first change to
    // the desk.
    const registration = readRegistration(fields)
    const files = attachedFiles(world, fields.attachments)
    const links = files.filter(isLarge).map((file) => linkTo(file, fields, world.now()))
    const bodies = bodiesWithLinks(fields, links, `${request.protocol}://${request.host}`)
    const letter = writeLetter(outgoingMail(world, account, fields, { ...bodies, files: files.filter((file) => !isLarge(file)) }))

    // The letter already contains the links' addresses, so the desk has to know them before the
    // mail goes out.
    desk.links.push(...links)
    desk.sendings.push({ sendId, letter, recipients, registration })
    const answered = markAnswered(account, textOf(fields.in_reply_to))
    collectorOf(world).noteMail(contacts, asker(request), recipients)
    discardDraft(office, account, fields.draft_id)
    account.mailbox.file(special.sent, letter, { seen: true })
    office.announce(account.mailbox, special.sent, 'silent')
    // The recipients include the bcc, which the letter itself doesn't mention.
    office.dispatch(letter, recipients)
    return { ok: true, message_id: letter.messageId, answered }
  })
}

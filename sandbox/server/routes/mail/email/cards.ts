/*
 * Turns a mail into a card that messages carry into channels, and lets whoever can see such a
 * message read the mail behind it. The card's fields live in the messages, while its letter comes
 * from the `letters` map or, for cards of the company's history, is written anew from
 * `registeredMails`. Access is always judged by the messages: `mailOf` looks for them before it
 * looks for a letter. A summary goes from pending to completed in all messages found with the
 * card.
 */
import { randomUUID } from 'node:crypto'
import { type RegisteredMail, registeredMails } from '../../../../people/registered-mails'
import type { Message, Person } from '../../../../people/types'
import type { Context } from '../../../context'
import { Refusal } from '../../../refusal'
import { type Fields, fieldsOf, textOf } from '../../../request-fields'
import { audienceOf, canSeeMessage } from '../../../world/access'
import { isoTime } from '../../../world/iso-time'
import { sendScreened } from './attachments/policy'
import { accountAsked, mailAsked } from './post/finding'
import { paragraphsHtml } from './post/html'
import { type Letter, openLetter, previewOf, writeLetter } from './post/letter'
import { special } from './post/mailbox'
import { outgoingMail } from './writing/outgoing'

interface ById {
  Params: { id: string }
}

/** So long the assistant seems to read. */
const readingMs = 1500

/** The letter behind a card that the company's history holds. */
function letterOfThePast(card: Fields, { to, paragraphs, remoteImage, attachments }: RegisteredMail): Letter {
  // Runs on each request for such a card. A date that cannot be parsed becomes 0, the start of
  // 1970, instead of NaN.
  return writeLetter({
    from: { name: textOf(card.from_name) ?? '', addr: textOf(card.from_addr) ?? '' },
    to: to.map((addr) => ({ name: '', addr })),
    subject: textOf(card.subject) ?? '',
    date: Date.parse(String(card.date)) || 0,
    text: paragraphs.join('\n\n'),
    html: paragraphsHtml(paragraphs) + (remoteImage ? `<p><img src="${remoteImage}" alt=""></p>` : ''),
    enclosures: attachments.map(({ filename, text }) => ({ filename, mime: 'application/octet-stream', bytes: Buffer.from(text) })),
  })
}

/** There is no language model: the summary is what the mail says after its greeting. */
function summaryOf({ text }: Letter): string {
  const lines = text.split('\n').filter((line) => line.trim())
  // The first non-empty line is taken for the greeting and skipped, and at most five follow:
  // `Hello`, `A`, `B` gives `· A` and `· B`. A mail of one line is its own summary.
  return (lines.length > 1 ? lines.slice(1, 6) : lines).map((line) => `· ${line}`).join('\n')
}

/** Mails that were registered with a channel: their text, their files, and the summary that all readers share. */
export function cardRoutes(context: Context): void {
  const { app, world, asker } = context
  // Holds the letters of cards made while the server runs; nothing here removes them.
  const letters = new Map<string, Letter>()
  const cardOf = (message: Message) => fieldsOf(message.cards.mail_card)

  /** A card may have been forwarded, so several messages can carry it. */
  function messagesWith(id: string, person: Person): Message[] {
    const messages = [...world.messages.values()].filter((message) => !message.deletedAt && cardOf(message).card_id === id)
    // One visible message is enough, and then all are returned, even those this person cannot see,
    // so that a change reaches each copy of the card.
    if (!messages.some((message) => canSeeMessage(world, message, person))) throw new Refusal(404, '등록된 메일을 찾을 수 없습니다.')
    return messages
  }

  function mailOf(id: string, person: Person) {
    // The first message's card speaks for all of them, which works because `changeCards` gives the
    // copies the same change.
    const [card = {}] = messagesWith(id, person).map(cardOf)
    const past = registeredMails.get(id)
    const letter = past ? letterOfThePast(card, past) : letters.get(id)
    if (!letter) throw new Refusal(404, '등록된 메일을 찾을 수 없습니다.')
    return { card, letter }
  }

  function makeCard(letter: Letter, attachmentCount = letter.attachmentCount) {
    const card_id = randomUUID()
    letters.set(card_id, letter)
    const { subject, from, date, text } = letter
    const sender = { from_name: from?.name ?? '', from_addr: from?.addr ?? '' }
    const attachments = { has_attach: attachmentCount > 0, attach_count: attachmentCount }
    // The card is only returned, not posted: until a message carries its id, `mailOf` answers 404.
    return { card: { card_id, subject, ...sender, date: isoTime(date), preview: previewOf(text), ...attachments } }
  }

  function changeCards(messages: Message[], change: Fields): void {
    for (const message of messages) message.cards.mail_card = { ...cardOf(message), ...change }
  }

  function finishSummary(id: string, messages: Message[], summary: string): void {
    const result = { summary, summary_status: 'completed' }
    changeCards(messages, result)
    // A set, so that somebody who sees the card in two places is told once.
    const audience = new Set(messages.flatMap((message) => audienceOf(world, message)))
    world.push(audience, { type: 'mail_card.summarized', card_id: id, ...result })
  }

  app.get('/api/v1/mail/ai-status', async () => ({ enabled: true }))

  app.post('/api/v1/mail/card', async (request) => makeCard((await mailAsked(context, request)).mail.letter))

  // It is asked for right after the send, so the card can show the mail as it left, with its files.
  app.post('/api/v1/mail/card/from-draft', async (request) => {
    const { account, fields } = await accountAsked(context, request)
    const text = textOf(fields.text) ?? ''
    // The sent text need only begin like the draft, since sending may add to it, such as the
    // addresses of download links.
    const sent = account.mailbox.list(special.sent).find(({ letter }) => letter.subject === fields.subject && letter.text.startsWith(text))
    // Without a match the letter is written from the draft's fields, without files.
    const letter = sent?.letter ?? writeLetter(outgoingMail(world, account, fields, { text, html: '', files: [] }))
    // The count comes from the request in both cases, because files sent as links are no
    // attachments of the letter.
    return makeCard(letter, Array.isArray(fields.attachments) ? fields.attachments.length : 0)
  })

  app.get<ById>('/api/v1/mail/card/:id', async (request) => {
    const { letter } = mailOf(request.params.id, asker(request))
    const { subject, from, to, date, html, text, hasRemoteImages, parts } = await openLetter(letter)
    // Inline pictures are left out, and the client's index refers to this shorter list.
    const attachments = parts.filter(({ isInline }) => !isInline).map(({ filename, bytes }) => ({ filename, size: bytes.length }))
    return { card: { subject, from, to, date: isoTime(date), html, text, has_remote_images: hasRemoteImages, attachments } }
  })

  app.post<ById>('/api/v1/mail/card/:id/summarize', async (request) => {
    const { id } = request.params
    const person = asker(request)
    const { card, letter } = mailOf(id, person)
    if (card.summary_status === 'completed') return { ok: true, status: 'completed', summary: card.summary }
    // Pending means that a timer already runs, so further requests start no second one; they get
    // the same pending answer.
    if (card.summary_status !== 'pending') {
      const messages = messagesWith(id, person)
      // Set before the timer starts, so that the next reader finds it pending during the 1500 ms.
      changeCards(messages, { summary_status: 'pending' })
      world.at(world.now() + readingMs, () => finishSummary(id, messages, summaryOf(letter)))
    }
    return { ok: true, status: 'pending' }
  })

  app.get<ById>('/api/v1/mail/card/:id/attachment', async (request, reply) => {
    const { parts } = await openLetter(mailOf(request.params.id, asker(request)).letter)
    // Must be the same filter as in the card's own list: with an inline logo before a plan, index
    // 0 means the plan.
    const files = parts.filter(({ isInline }) => !isInline)
    return sendScreened(context, reply, files[Number(fieldsOf(request.query).index)], '카드 다운로드')
  })
}

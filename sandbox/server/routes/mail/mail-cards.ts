/*
 * Serves mails that were registered with a channel and lets readers ask for a summary. Two sources
 * meet here: the card on a message, which decides who may look and holds the summary's state, and
 * the registered mail, which has the text and files. A summary goes from nothing to pending to
 * completed; the request returns at once, and a timer later writes the result to the cards and
 * pushes it to their audience.
 */
import { registeredMails } from '../../../people/registered-mails'
import type { Message, Person } from '../../../people/types'
import type { Context } from '../../context'
import { Refusal } from '../../refusal'
import { type Fields, fieldsOf } from '../../request-fields'
import { audienceOf, canSeeMessage } from '../../world/access'

interface ById {
  Params: { id: string }
}

/** So long the assistant seems to read. */
const readingMs = 1500

/**
 * Goes by the last extension in any case: "Setup.EXE" matches, "setup.exe.txt" doesn't.
 */
const programs = /\.(exe|msi|bat|cmd|scr)$/i

/** Mails that were registered with a channel: their text, their files, and the summary that all readers share. */
export function routes({ app, world, asker }: Context): void {
  const cardOf = (message: Message) => fieldsOf(message.cards.mail_card)

  /** A card may have been forwarded, so several messages can carry it. */
  function messagesWith(id: string, person: Person): Message[] {
    // Seeing one of the messages is enough to get them all, including those in places the person
    // can't see, because the summary belongs to every copy. Deleted messages neither count nor
    // grant access.
    const messages = [...world.messages.values()].filter((message) => !message.deletedAt && cardOf(message).card_id === id)
    if (!messages.some((message) => canSeeMessage(world, message, person))) throw new Refusal(404, '등록된 메일을 찾을 수 없습니다.')
    return messages
  }

  function mailOf(id: string, person: Person) {
    // The first copy stands for the others, which works because changeCards writes the same change
    // to each.
    const [message] = messagesWith(id, person)
    const mail = registeredMails.get(id)
    if (!message || !mail) throw new Refusal(404, '등록된 메일을 찾을 수 없습니다.')
    return { card: cardOf(message), mail }
  }

  function changeCards(messages: Message[], change: Fields): void {
    // Puts a new object in place of the card and keeps its other fields.
    for (const message of messages) message.cards.mail_card = { ...cardOf(message), ...change }
  }

  function finishSummary(id: string, messages: Message[], summary: string): void {
    const result = { summary, summary_status: 'completed' }
    changeCards(messages, result)
    // Someone who can see several copies is in the set once, so they are told once.
    const audience = new Set(messages.flatMap((message) => audienceOf(world, message)))
    world.push(audience, { type: 'mail_card.summarized', card_id: id, ...result })
  }

  app.get('/api/v1/mail/ai-status', async () => ({ enabled: true }))

  app.get<ById>('/api/v1/mail/card/:id', async (request) => {
    const { card, mail } = mailOf(request.params.id, asker(request))
    // The address goes into data-ext-src and not src, so a browser doesn't fetch the picture by
    // itself.
    const image = mail.remoteImage ? `<p><img data-ext-src="${mail.remoteImage}" alt=""></p>` : ''
    return {
      card: {
        subject: card.subject,
        from: { name: card.from_name, addr: card.from_addr },
        to: mail.to.map((addr) => ({ addr })),
        date: card.date,
        html: mail.paragraphs.map((text) => `<p>${text}</p>`).join('') + image,
        attachments: mail.attachments.map(({ filename }) => ({ filename })),
      },
    }
  })

  /** There is no language model: the summary is what the mail says after its greeting. */
  app.post<ById>('/api/v1/mail/card/:id/summarize', async (request) => {
    const { id } = request.params
    const person = asker(request)
    const { card, mail } = mailOf(id, person)
    if (card.summary_status === 'completed') return { ok: true, status: 'completed', summary: card.summary }
    // While a summary is pending, further requests skip this block, so there is one timer and one
    // push.
    if (card.summary_status !== 'pending') {
      const messages = messagesWith(id, person)
      changeCards(messages, { summary_status: 'pending' })
      // The first paragraph is the greeting. Of "Hello", "A" and "B", the summary keeps "· A" and
      // "· B" on two lines.
      const summary = mail.paragraphs
        .slice(1)
        .map((text) => `· ${text}`)
        .join('\n')
      world.at(world.now() + readingMs, () => finishSummary(id, messages, summary))
    }
    return { ok: true, status: 'pending' }
  })

  app.get<ById>('/api/v1/mail/card/:id/attachment', async (request, reply) => {
    const { mail } = mailOf(request.params.id, asker(request))
    // A missing index becomes NaN, which finds no attachment and so ends in the 404.
    const attachment = mail.attachments[Number(fieldsOf(request.query).index)]
    if (!attachment) throw new Refusal(404, '첨부를 찾을 수 없습니다.')
    if (programs.test(attachment.filename)) {
      // Sent as a reply and not thrown as a Refusal, so that the client receives the policy with
      // its category and reason.
      const policy = { decision: 'block', category: 'executable', reason: '실행 파일은 받을 수 없습니다' }
      return reply.code(403).send({ policy })
    }
    // The name is percent-encoded as UTF-8 because a header can't carry Korean letters directly.
    return reply
      .type('application/octet-stream')
      .header('content-disposition', `attachment; filename*=UTF-8''${encodeURIComponent(attachment.filename)}`)
      .header('x-attachment-policy', 'allow')
      .send(attachment.text)
  })
}

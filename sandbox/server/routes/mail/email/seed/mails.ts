/*
 * Fills one mailbox with a believable past: threads with clients, junk, the latest mails and two
 * drafts. The caller gets the writers back and decides which to run and in what order; they share
 * one dice, one clock and the list of correspondents. Letters are written first and then filed
 * with their marks. What the owner wrote in threads is also gathered in `sent`, which fills up as
 * threads are written.
 */
import { clients } from '../../../../../people/clients'
import { createDice } from '../../../../../people/dice'
import { createOfficeClock } from '../../../../../people/office-clock'
import type { Contact } from '../../../../company/contacts'
import { paragraphsHtml } from '../post/html'
import { type Address, type Letter, writeLetter } from '../post/letter'
import { type Mailbox, special } from '../post/mailbox'
import { latestMails } from './latest'
import { junk, threads } from './threads'

/**
 * Places 0 to 2 of the latest mails are unread and dated today; the later ones are read and dated
 * yesterday.
 */
const unreadCount = 3
/** Where past threads were put away; most stayed in the inbox. */
const resting = ['INBOX', 'INBOX', '거래처', 'INBOX', 'INBOX', 'Archive', 'INBOX', 'INBOX', 'INBOX', special.trash]

/** Writes the past of one mailbox. `sent` gathers what its owner wrote. */
export function pastOf(mailbox: Mailbox, owner: Address, contacts: Contact[], now: number) {
  const dice = createDice(owner.addr)
  const clock = createOfficeClock(now)
  const sent: { letter: Letter; to: Address }[] = []
  // Keeps contacts without an owner whose address belongs to a known client. The "@" in the test
  // matters: without it, a longer domain that merely ends in the client's would match too.
  const correspondents = contacts.flatMap(({ owner, name, email }) => {
    const client = clients.find(({ domain }) => email?.endsWith(`@${domain}`))
    return owner === null && name && email && client ? { address: { name, addr: email }, client } : []
  })

  // The client opens the thread, and the two sides take turns: even turns come in, odd ones are
  // the owner's.
  function writeThread(daysBack: number, folder: string): void {
    const { address, client } = dice.pick(correspondents)
    const site = dice.pick(client.sites)
    const { subject, turns } = dice.pick(threads)
    const references: string[] = []
    for (const [turn, said] of turns.entries()) {
      const isOwn = turn % 2 === 1
      const [from, to] = isOwn ? [owner, address] : [address, owner]
      const paragraphs = [
        `안녕하세요, ${isOwn ? '' : `${client.name} `}${from.name}입니다.`,
        ...said.replaceAll('{site}', site).split('\n\n'),
      ]
      // With a roll of 0.5, turn 1 is set at (9 + 3 + 1) * 60 = 780 minutes. Turns lie three hours
      // apart and a roll below 1 adds less than two, so an answer is dated after the mail it
      // answers. The references are copied because the array grows with each turn.
      const letter = writeLetter({
        from,
        to: [to],
        subject: `${turn > 0 ? 'Re: ' : ''}${subject.replace('{site}', site)}`,
        date: clock.at(daysBack, (9 + turn * 3 + dice.roll() * 2) * 60),
        text: paragraphs.join('\n\n'),
        html: paragraphsHtml(paragraphs),
        inReplyTo: references.at(-1),
        references: [...references],
      })
      references.push(letter.messageId ?? '')
      // An incoming mail counts as answered when another turn follows, so a thread that ends with
      // the client stays open.
      const marks = { seen: true, flagged: !isOwn && dice.chance(0.06), answered: !isOwn && turn < turns.length - 1 }
      mailbox.file(isOwn ? special.sent : folder, letter, marks)
      if (isOwn) sent.push({ letter, to })
    }
  }

  return {
    sent,

    /** One for each working day before yesterday. */
    writeThreads(count: number, folders = resting): void {
      // Runs from the oldest thread to the newest, which lies two days back. With ten folders,
      // place 9 takes the last one and place 10 the first again. An empty list of folders falls
      // back to the inbox.
      for (let place = count; place > 0; place -= 1) writeThread(place + 1, folders[place % folders.length] ?? 'INBOX')
    },

    /** The oldest two were deleted for good, so only the archive has them. */
    writeJunk(): void {
      for (const [place, [name, addr, subject, text]] of junk.entries()) {
        const letter = writeLetter({ from: { name, addr }, to: [owner], subject, text, date: clock.at(3 + place * 4, 4 * 60) })
        mailbox.file(special.junk, letter).deleted = place >= junk.length - 2
      }
    },

    // Files in reverse, so the newest mail comes last, as it would have arrived.
    writeLatest(): void {
      for (const [place, sample] of [...latestMails().entries()].reverse()) {
        const isUnread = place < unreadCount
        // Place 2 gets 600 - 74 = 526 minutes today, place 3 gets 1140 - 249 = 891 yesterday, so
        // dates fall as places rise.
        const date = isUnread ? clock.at(0, 10 * 60 - place * 37) : clock.at(1, 19 * 60 - place * 83)
        mailbox.file('INBOX', writeLetter({ ...sample, to: [owner], date }), { seen: !isUnread })
      }
    },

    /** A new mail and a reply. */
    writeDrafts(): void {
      // The reply gives thanks for a quotation, which is the mail that writeLatest files last, so
      // run writeLatest before this.
      const answered = mailbox.list('INBOX')[0]?.letter
      const drafts = [
        { to: dice.pick(correspondents).address, subject: '다음 달 점검 일정 안내', body: '다음 달 정기 점검 일정을 안내드립니다.' },
        { to: answered?.from, subject: `Re: ${answered?.subject}`, body: '견적서 잘 받았습니다.', in_reply_to: answered?.messageId },
      ]
      for (const [place, { to = owner, ...written }] of drafts.entries()) {
        const html = paragraphsHtml([written.body])
        const date = clock.at(1 - place, 10 * 60 + 20)
        const letter = writeLetter({ from: owner, to: [to], subject: written.subject, text: written.body, html, date })
        // The null comes first so that the reply's own in_reply_to replaces it. These are the
        // fields that a saved draft hands back to its editor.
        const fields = { in_reply_to: null, ...written, to: [to.addr], cc: [], bcc: [], body_html: html, quoted: '' }
        mailbox.file(special.drafts, letter, { seen: true, draft: { id: letter.id, fields } })
      }
    },
  }
}

/*
 * Turns a written conversation into messages on a stage. The telling walks through the lines in
 * order, works out a time for each, finds its speaker, fills the slots in its text and appends the
 * message to those of the stage. Cast and chosen words live for one conversation, while messages
 * and dice belong to the stage and carry on into the next. The order in which conversations are
 * told therefore affects both ids and random choices.
 */
import type { AttachmentRecord, MessageSender } from '~/platform/bridge/records'
import type { Card } from '../cards'
import { type Colleague, colleagueCalled, services } from '../colleagues'
import type { Dice } from '../dice'
import type { OfficeClock } from '../office-clock'
import type { Message } from '../types'
import { fillPhrase, type Vocabulary } from './phrases'
import type { Talk, TalkLine } from './talk-file'

/** Where a conversation takes place, and who and what is there. */
export interface Stage {
  /** Null for a direct conversation between `people`. */
  channel: string | null
  /** What the ids of the messages begin with. */
  idPrefix: string
  people: readonly Colleague[]
  vocabulary: Vocabulary
  dice: Dice
  clock: OfficeClock
  attachments: ReadonlyMap<string, AttachmentRecord>
  cards: ReadonlyMap<string, Card>
  /** All that has been said here so far; telling adds to it. */
  messages: Message[]
}

/** Finds out who speaks under which label; the same label stays the same person for one conversation. */
function createCast(stage: Stage): (label: string) => Colleague {
  const cast = new Map<string, Colleague>()
  return (label) => {
    const known = cast.get(label) ?? colleagueCalled(label)
    if (known) return known
    // Digits at the end only tell labels apart: 디자인 and 디자인2 become two people of one team while
    // enough of it are free. After that come free people of other teams, then anybody on stage,
    // even if already cast.
    const team = label.replace(/\d+$/, '')
    const free = stage.people.filter((person) => ![...cast.values()].includes(person))
    const ofTeam = free.filter((person) => person.team.startsWith(team))
    const person = stage.dice.pick(ofTeam.length > 0 ? ofTeam : free.length > 0 ? free : stage.people)
    cast.set(label, person)
    return person
  }
}

/** Minutes until the next message: the longer it is, the longer it takes to write. */
function pauseBefore(line: TalkLine, dice: Dice): number {
  if (line.afterSilence) return dice.between(35, 95)
  // A body of 130 characters takes 1.25 minutes to write; about one message in five waits another
  // 4 to 14 minutes.
  const writing = 0.25 + line.body.length / 130
  if (dice.chance(0.2)) return writing + dice.between(4, 14)
  return writing + dice.roll() * 1.6
}

/** Puts a conversation on stage; answers the minute of the day at which it ended. */
export function tell(talk: Talk, stage: Stage, daysBack: number, startMinute: number): number {
  const { dice, clock } = stage
  const castOf = createCast(stage)
  const chosen = new Map<string, string>()
  let minute = startMinute
  let parent: Message | undefined
  let replyMinute = startMinute

  for (const [index, line] of talk.lines.entries()) {
    const pause = index === 0 ? 0 : pauseBefore(line, dice)
    // A reply counts from the latest message of its thread, any other line from the last message
    // outside threads. With a main message at 600 and a reply at 610, the next plain line counts
    // from 600, so a thread does not hold up the conversation.
    const said = line.minute ?? (line.reply ? replyMinute : minute) + pause
    const createdAt = clock.at(daysBack, said)
    const service = services.find(({ id }) => id === line.speaker)
    const speaker = service ? undefined : castOf(line.speaker)
    const sender: MessageSender = service ?? { type: 'user', id: speaker?.tag ?? '', display_name: speaker?.name ?? null }
    const fill = (text: string) =>
      fillPhrase(text, {
        dice,
        clock,
        moment: createdAt,
        vocabulary: stage.vocabulary,
        chosen,
        tagOf: (label) => castOf(label).tag,
        nameOf: (label) => castOf(label).given,
      })
    // Edits, deletions and pins follow some minutes after the message, but not later than the
    // present.
    const soon = (minutes: number) => Math.min(createdAt + minutes * 60_000, clock.now)
    const others = stage.people.filter((person) => person !== speaker)
    const card = line.card === undefined ? undefined : stage.cards.get(line.card)
    if (line.card !== undefined && !card) throw new Error(`No card "${line.card}"`)

    const to = stage.channel === null ? others.map((person) => person.tag) : []
    const message: Message = {
      id: `${stage.idPrefix}-${stage.messages.length + 1}`,
      channel: stage.channel,
      from: sender,
      to: stage.channel === null ? others.map((person) => person.tag) : [],
      title: line.title === null ? null : fill(line.title),
      body: fill(line.body),
      priority: line.priority,
      msgType: card?.type ?? 'standard',
      cards: card ? { [card.key]: card.data } : {},
      attachments: line.files.flatMap((name) => {
        // An unknown file name leaves the message without that attachment, whereas an unknown card
        // throws.
        const attachment = stage.attachments.get(name)
        return attachment ? [{ ...attachment }] : []
      }),
      createdAt,
      replyTo: line.reply && parent ? parent.id : null,
      revisions: line.earlierWordings.map((body, version) => ({ body: fill(body), replacedAt: soon(2 + version) })),
      reactions: line.reactions.map(({ emoji, count }) => ({
        emoji,
        userTags: dice
          .shuffle(others)
          .slice(0, count)
          .map((person) => person.tag),
      })),
      readBy: new Set(line.unread ? [] : to),
    }
    // Equals the time of the last replacement: two earlier wordings are replaced after 2 and 3
    // minutes, and the edit is dated at minute 3.
    if (line.earlierWordings.length > 0) message.editedAt = soon(1 + line.earlierWordings.length)
    if (line.deleted) message.deletedAt = soon(3)
    if (line.pinned) {
      message.pinnedAt = soon(5)
      message.pinnedBy = sender.id
    }
    stage.messages.push(message)

    // A reply does not become the parent, so further replies still hang on the last message
    // outside the thread.
    if (line.reply) replyMinute = said
    else {
      parent = message
      minute = said
      replyMinute = said
    }
  }
  // A thread can run on past the last main message, and tellDay needs the later of the two to
  // place the next talk.
  return Math.max(minute, replyMinute)
}

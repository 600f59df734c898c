import { readFileSync } from 'node:fs'
import { createCards } from './cards'
import { type ChannelPlan, channelPlans } from './channels'
import { colleagueCalled, colleagues } from './colleagues'
import { createDice } from './dice'
import { readFiles } from './files'
import { createMemberships, createSections, membersOf } from './memberships'
import { createOfficeClock } from './office-clock'
import { fillPhrase, type Vocabulary } from './phrases'
import { spreadOverDays, tellDay } from './schedule'
import { readTalks, type Talk } from './talk-file'
import { type Stage, tell } from './telling'
import type { Channel, Company, Message, Person } from './types'

/** What is there in every conversation. */
type World = Pick<Stage, 'clock' | 'attachments' | 'cards'>

const talkFolder = new URL('./talk/', import.meta.url)

/** Words of everyday conversations where a channel has none of its own. */
const commonWords: Vocabulary = {
  현장: ['현장'],
  화면: ['안내 화면', '입구 화면', '세로 화면'],
  고객: ['고객'],
}

function talksIn(name: string): Talk[] {
  return readTalks(readFileSync(new URL(`${name}.txt`, talkFolder), 'utf8'))
}

function tellChannel(plan: ChannelPlan, world: World): Message[] {
  const dice = createDice(plan.slug)
  const stage: Stage = {
    ...world,
    channel: plan.slug,
    idPrefix: plan.slug,
    people: membersOf(plan),
    vocabulary: { ...commonWords, ...plan.vocabulary },
    dice,
    messages: [],
  }
  const everyday = dice.shuffle((plan.topics ?? []).flatMap((topic) => talksIn(`topics/${topic}`)))
  const days = spreadOverDays(plan, talksIn(plan.slug), everyday, dice)
  for (const day of [...days.keys()].sort((a, b) => b - a)) tellDay(days.get(day) ?? [], stage, day)
  return stage.messages
}

function tellDirectConversations(world: World): Message[] {
  const stages = new Map<string, Stage>()
  for (const talk of talksIn('direct')) {
    const people = talk.between.map(colleagueCalled).filter((person) => person !== undefined)
    const idPrefix = `direct-${people.map(({ tag }) => tag).join('-')}`
    const stage = stages.get(idPrefix) ?? {
      ...world,
      channel: null,
      idPrefix,
      people,
      vocabulary: commonWords,
      dice: createDice(idPrefix),
      messages: [],
    }
    stages.set(idPrefix, stage)
    tell(talk, stage, talk.daysBack ?? 0, talk.minute ?? 0)
  }
  return [...stages.values()].flatMap((stage) => stage.messages)
}

/** Two messages of the same moment could fall between two pages, so each gets a moment of its own. */
function inOrder(messages: Message[]): Message[] {
  messages.sort((a, b) => a.createdAt - b.createdAt)
  let last = 0
  for (const message of messages) {
    message.createdAt = Math.max(message.createdAt, last + 1)
    last = message.createdAt
  }
  return messages
}

function createChannel(plan: ChannelPlan, messages: Message[], { clock }: World): Channel {
  const createdAt = clock.at(plan.age, 8 * 60 + 50)
  const creator = colleagueCalled(plan.createdBy)?.tag ?? ''
  const channel: Channel = {
    slug: plan.slug,
    name: plan.name,
    description: fillPhrase(plan.description, {
      dice: createDice(plan.slug),
      clock,
      moment: clock.now,
      vocabulary: commonWords,
      chosen: new Map(),
      tagOf: (given) => given,
      nameOf: (given) => given,
    }),
    visibility: plan.visibility ?? 'public',
    historyVisibility: plan.historyVisibility ?? 'full',
    tags: plan.tags ?? [],
    createdBy: creator,
    createdAt,
    defaultSubscribe: plan.defaultSubscribe ?? false,
    defaultPriority: plan.defaultPriority ?? 'normal',
    members: createMemberships(plan, createdAt, messages, clock),
  }
  if (plan.kind) channel.kind = plan.kind
  if (plan.archivedFor !== undefined) {
    channel.archivedAt = clock.at(plan.archivedFor - 1, 17 * 60)
    channel.archivedBy = creator
  }
  return channel
}

/** `now` is the time at which the company is to be seen: there are messages of that day and of the day before. */
export function createCompany(now: number): Company {
  const clock = createOfficeClock(now)
  const { files, attachments } = readFiles()
  const world: World = { clock, attachments, cards: createCards(clock) }
  const messages = inOrder([...channelPlans.flatMap((plan) => tellChannel(plan, world)), ...tellDirectConversations(world)])
  const people = colleagues.map(({ given: _given, portrait, awayFor, ...person }): Person => {
    const avatarUrl = portrait === undefined ? undefined : attachments.get(portrait)?.url
    return { ...person, email: `${person.tag}@brevant.example`, lastSeenAt: now - awayFor * 60_000, ...(avatarUrl ? { avatarUrl } : {}) }
  })

  return {
    people,
    channels: channelPlans.map((plan) =>
      createChannel(
        plan,
        messages.filter(({ channel }) => channel === plan.slug),
        world,
      ),
    ),
    sections: createSections(),
    messages,
    files,
  }
}

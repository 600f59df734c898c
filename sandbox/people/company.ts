/*
 * Builds the whole company for a given moment: people, channels, memberships and messages. For
 * each channel plan the talk files are read, spread over days and told on a stage; direct
 * conversations are told on stages of their own. The messages are then put into one order before
 * the channels are made, because memberships are worked out from the messages of their channel.
 * Each stage has its own dice, made from the slug or the id prefix, so the company of one moment
 * comes out the same again.
 */
import { existsSync, readFileSync } from 'node:fs'
import { createCards } from './cards'
import { type ChannelPlan, channelPlans } from './channels'
import { createLunches } from './chatter/lunch'
import type { Vocabulary } from './chatter/phrases'
import { type ChannelTalks, spreadOverDays, tellDay } from './chatter/schedule'
import { readTalks, type Talk } from './chatter/talk-file'
import { type Stage, tell } from './chatter/telling'
import { colleagueCalled, colleagues } from './colleagues'
import { createDice, type Dice } from './dice'
import { readFiles } from './files'
import { createMemberships, createSections, membersOf } from './memberships'
import { createOfficeClock, monthAndDay, type OfficeClock } from './office-clock'
import type { Channel, Company, Message, Person } from './types'

/** What is there in every conversation. */
type World = Pick<Stage, 'clock' | 'attachments' | 'cards'>

/**
 * createLunches takes these by position, so their order matters: asking, choosing, leaving, after.
 */
const lunchParts = ['lunch/asking', 'lunch/choosing', 'lunch/leaving', 'lunch/after']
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

function ownTalksOf(plan: ChannelPlan, dice: Dice): Talk[] {
  if (plan.slug === 'lunch')
    return [...createLunches(lunchParts.map(talksIn), talksIn('lunch/rare'), plan.age, dice), ...talksIn('lunch/today')]
  // A channel without a talk file has no talks of its own and lives on everyday and machine ones.
  return existsSync(new URL(`${plan.slug}.txt`, talkFolder)) ? talksIn(plan.slug) : []
}

/** Each everyday conversation is held in one or two of the channels that share its topic. */
function dealtFrom(topic: string, plan: ChannelPlan): Talk[] {
  const sharing = channelPlans.filter(({ topics }) => topics?.includes(topic))
  const place = sharing.indexOf(plan)
  // With three sharing channels there are two hands: the first and third get talks 0, 2, 4 and so
  // on, the second gets 1, 3, 5. A topic of a single channel goes to it whole.
  const hands = Math.ceil(sharing.length / 2)
  return talksIn(`topics/${topic}`).filter((_, index) => (index + place) % hands === 0)
}

function talksOf(plan: ChannelPlan, dice: Dice): ChannelTalks {
  return {
    own: ownTalksOf(plan, dice),
    everyday: dice.shuffle((plan.topics ?? []).flatMap((topic) => dealtFrom(topic, plan))),
    machine: plan.machine ? talksIn(`machines/${plan.machine.file}`) : [],
  }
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
  const days = spreadOverDays(plan, talksOf(plan, dice), dice)
  // Oldest day first, so message numbers start in the past. The map holds its days in the order in
  // which they were first used and needs the sorting.
  for (const day of [...days.keys()].sort((a, b) => b - a)) tellDay(days.get(day) ?? [], stage, day)
  return stage.messages
}

function tellDirectConversations(world: World): Message[] {
  const stages = new Map<string, Stage>()
  for (const talk of talksIn('direct')) {
    const people = talk.between.map(colleagueCalled).filter((person) => person !== undefined)
    // The prefix names the people in the order given. Talks with the same prefix share a stage, so
    // message numbers and dice run on from one to the next and ids do not repeat.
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
  // Sorting keeps messages of the same moment in the order in which they were told; each then lies
  // at least one millisecond after the one before. Times 100, 100, 101 become 100, 101, 102. The
  // message objects themselves are changed.
  messages.sort((a, b) => a.createdAt - b.createdAt)
  let last = 0
  for (const message of messages) {
    message.createdAt = Math.max(message.createdAt, last + 1)
    last = message.createdAt
  }
  return messages
}

/** The store in Seongsu opens on a Friday, in six to ten working days. */
function openingDay(clock: OfficeClock): Date {
  // Five working days in a row normally include one Friday; if none does, the present day stands
  // in.
  const nextDays = [6, 7, 8, 9, 10].map((days) => clock.workdayAfter(clock.now, days))
  return nextDays.find((date) => date.getDay() === 5) ?? new Date(clock.now)
}

function createChannel(plan: ChannelPlan, messages: Message[], { clock }: World): Channel {
  // Before nine, when tellDay begins to place free talks, so that on its first day the channel
  // exists before them.
  const createdAt = clock.at(plan.age, 8 * 60 + 50)
  const creator = colleagueCalled(plan.createdBy)?.tag ?? ''
  const channel: Channel = {
    slug: plan.slug,
    name: plan.name,
    description: plan.description.replace('{opening}', monthAndDay(openingDay(clock))),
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
    // spreadOverDays ends at the same number: with 10, the spread talks stop on day 10 and the
    // channel closes at 17:00 on day 9.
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
  // The given name is left out, while portrait and minutes of absence are turned into an avatar
  // address and a time last seen.
  const people = colleagues.map(({ given: _given, portrait, awayFor, ...person }): Person => {
    const avatarUrl = portrait === undefined ? undefined : attachments.get(portrait)?.url
    return {
      ...person,
      email: `${person.tag}@brevant.example`,
      lastSeenAt: now - awayFor * 60_000,
      feedReadAt: clock.at(0, 10 * 60 + 28),
      ...(avatarUrl ? { avatarUrl } : {}),
    }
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

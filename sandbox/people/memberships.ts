/*
 * Works out who belongs to each planned channel and how each member sees it: place in the list,
 * section, read position and muting. Members come from the channel's plan, while their personal
 * layout comes from their arrangement. Sections are created separately from memberships and the
 * two are joined only by a computed id, so both must derive it from the same section order.
 */
import { arrangementOf } from './arrangements'
import { type ChannelPlan, channelPlans } from './channels'
import { type Colleague, colleagues } from './colleagues'
import { createDice, type Dice } from './dice'
import type { OfficeClock } from './office-clock'
import type { Membership, Message, Section } from './types'

export function membersOf(plan: ChannelPlan): Colleague[] {
  return colleagues.filter(({ given, team, kind, departed }) => {
    // Someone listed by given name is a member even after leaving the company. Membership through
    // a team or through `모두` ends with departure, and `모두` takes in internal people only.
    if (plan.members.includes(given)) return true
    return !departed && (plan.members.includes(team) || (plan.members.includes('모두') && kind === 'internal'))
  })
}

function sectionId(person: Colleague, index: number): string {
  return `section-${person.tag}-${index + 1}`
}

export function createSections(): Section[] {
  return colleagues.flatMap((person) =>
    arrangementOf(person.given).sections.map(({ name, emoji, collapsed }, index) => ({
      id: sectionId(person, index),
      owner: person.tag,
      name,
      emoji,
      collapsed: collapsed ?? false,
      sortOrder: index,
    })),
  )
}

/** People have read up to their unread messages, and always their own. */
function lastReadBy(person: Colleague, plan: ChannelPlan, said: Message[], dice: Dice): number {
  // Rolled even when the plan states unread counts. In such a plan, a person it doesn't name has
  // read everything.
  const behind = dice.chance(0.3) ? dice.between(1, 12) : 0
  const unread = plan.unread ? (plan.unread[person.given] ?? 0) : behind
  const own = said.findLast((message) => message.from.id === person.tag)?.createdAt ?? 0
  // With 10 messages and 3 unread, `at(-4)` is the seventh, the last one read. If more are unread
  // than exist, this falls to 0. A later message of the person's own moves the mark forward, so
  // fewer may remain unread than planned.
  return Math.max(own, said.at(-1 - unread)?.createdAt ?? 0)
}

/**
 * A pin wins over a section, and a section over the general order of the plans. Each sort order
 * counts only within its own list, so a pinned 0 and a section's 0 don't compete.
 */
function placeOf(plan: ChannelPlan, person: Colleague): Pick<Membership, 'sortOrder' | 'sectionId'> & { pinned: boolean } {
  const { pinned, sections } = arrangementOf(person.given)
  const pinnedPlace = pinned.indexOf(plan.slug)
  if (pinnedPlace >= 0) return { pinned: true, sortOrder: pinnedPlace }
  const section = sections.findIndex(({ slugs }) => slugs.includes(plan.slug))
  if (section >= 0)
    return { pinned: false, sortOrder: sections[section]?.slugs.indexOf(plan.slug) ?? 0, sectionId: sectionId(person, section) }
  return { pinned: false, sortOrder: channelPlans.indexOf(plan) }
}

/** `messages` are those of the channel, oldest first. */
export function createMemberships(plan: ChannelPlan, createdAt: number, messages: Message[], clock: OfficeClock): Map<string, Membership> {
  // Replies are left out, so unread counts mean top-level messages only.
  const said = messages.filter((message) => message.replyTo === null)
  // A seed per channel keeps changes in one channel from shifting the rolls of another.
  const dice = createDice(`members of ${plan.slug}`)
  return new Map(
    membersOf(plan).map((person) => {
      const { muted, minPriority } = arrangementOf(person.given)
      const { pinned, ...place } = placeOf(plan, person)
      const joined = plan.joinedLater?.[person.given]
      const membership: Membership = {
        ...place,
        joinedAt: joined === undefined ? createdAt : clock.at(joined, 9 * 60),
        lastReadAt: lastReadBy(person, plan, said, dice),
        muted: muted.includes(plan.slug),
      }
      if (pinned) membership.pinnedAt = createdAt
      const least = minPriority?.[plan.slug]
      if (least) membership.minPriority = least
      return [person.tag, membership]
    }),
  )
}

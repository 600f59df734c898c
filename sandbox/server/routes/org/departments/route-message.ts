/*
 * Takes one channel message from classification to the notices for the departments concerned.
 * Messages that aren't fit for routing are logged as skipped with a reason; the others are
 * classified, their recipients worked out and the result logged. Only then, and not in shadow
 * mode, does each recipient get a direct message. Each run that doesn't fail adds one entry to the
 * log.
 */
import type { MessageSender } from '~/platform/bridge/records'
import type { Channel, Message } from '../../../../people/types'
import { canSignIn } from '../../../company/accounts'
import { canSeeChannel, sentBy } from '../../../world/access'
import { nameOf } from '../../../world/records'
import type { World } from '../../../world/world'
import { postMessage } from '../../../world/writing'
import { classify } from './classify'
import { type Department, type LogEntry, routingOf } from './records'

const router: MessageSender = { type: 'service', id: 'department-routing', display_name: '부서 라우팅' }
const longestExcerpt = 120
const entriesKept = 200

function reasonToSkip(message: Message): string | undefined {
  // The first reason that applies is the one logged, so an empty message from a service counts as
  // 'service_sender'.
  if (message.from.type !== 'user') return 'service_sender'
  if (message.msgType !== 'standard') return 'message_type'
  return message.body.trim() ? undefined : 'no_text'
}

/** Everybody is told once, for the first of their departments. The writer knows already. */
function recipientsOf(world: World, departments: Department[], message: Message, channel: Channel): Map<string, Department> {
  const recipients = new Map<string, Department>()
  for (const department of departments) {
    // Leads come before members, and departments in the order of their matches. Somebody who leads
    // both the first and the second department is told once, with the first one's name and
    // priority.
    for (const tag of [...department.lead_tags, ...(department.notify_policy === 'all' ? department.members : [])]) {
      const person = world.people.get(tag)
      // Tags without a person, people who can't sign in and those who may not see the channel are
      // passed over, so a notice doesn't reveal a closed channel's text.
      const mayRead = person !== undefined && canSignIn(person) && canSeeChannel(channel, person)
      if (mayRead && !sentBy(message, tag) && !recipients.has(tag)) recipients.set(tag, department)
    }
  }
  return recipients
}

/** Tells the departments that a channel's message concerns, unless in `shadow`, and logs what came of it. */
export async function routeMessage(world: World, message: Message, channel: Channel, shadow: boolean): Promise<void> {
  const { departments, log } = await routingOf(world)
  // Spreading the text splits it by code points, so the cut after 120 can't halve an emoji's
  // surrogate pair. Other message types leave the excerpt empty.
  const excerpt = message.msgType === 'standard' ? [...message.body].slice(0, longestExcerpt).join('') : ''
  function record(outcome: Partial<LogEntry>): void {
    const entry = { _id: message.id, channel_slug: channel.slug, shadow, text_excerpt: excerpt }
    // `outcome` is spread last and so overrides the defaults, which describe a skipped message.
    log.unshift({ ...entry, status: 'skipped', method: 'none', notified_count: 0, matches: [], ...outcome })
    // Removes everything from index 200 on, so the log holds at most 200 entries.
    log.splice(entriesKept)
  }

  const skipReason = reasonToSkip(message)
  if (skipReason) return record({ skip_reason: skipReason })
  const { method, matches } = await classify(world, message.body, channel.slug)
  // Concerns only channels that no department watches. A message that was classified without a
  // match is logged as analyzed, with an empty list.
  if (method === 'none') return record({ skip_reason: 'no_department' })

  const concerned = matches.flatMap(({ department_slug }) => departments.get(department_slug) ?? [])
  const recipients = recipientsOf(world, concerned, message, channel)
  // Logged before the shadow check, so that both modes leave the same kind of entry.
  record({ status: 'analyzed', method, matches, notified_count: recipients.size })
  if (shadow) return
  for (const [tag, { name, priority }] of recipients) {
    const title = `[${name}] #${channel.name}`
    postMessage(world, { from: router, channel: null, to: [tag], priority, title, body: `${nameOf(world, message.from.id)}: ${excerpt}` })
  }
}

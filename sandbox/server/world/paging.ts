import type { Message } from '../../people/types'
import { fieldsOf, limitOf, timeOf } from '../request-fields'

/**
 * The part of a list, given oldest first, that a query asks for, newest first: the newest messages, those nearest before
 * `before`, or those nearest after `after`. Neither time is part of the answer.
 */
export function pageOf(messages: Message[], query: unknown, usualLimit = 200): Message[] {
  const fields = fieldsOf(query)
  const limit = limitOf(fields.limit, usualLimit)
  const before = timeOf(fields.before)
  const after = timeOf(fields.after)
  if (before !== undefined) return newestFirst(messages.filter((message) => message.createdAt < before).slice(-limit))
  if (after !== undefined) return newestFirst(messages.filter((message) => message.createdAt > after).slice(0, limit))
  return newestFirst(messages.slice(-limit))
}

function newestFirst(messages: Message[]): Message[] {
  return messages.toReversed()
}

import type { MessageRecord } from '~/platform/bridge/records'
import { followMessageChanges, type MessageChange } from './message-changes'

type BringUpToDate = (messages: MessageRecord[]) => MessageRecord[]

/**
 * An answer may be older than the events that overtook it. Gives the answer of `read` and a function that applies to its
 * messages whatever happened while it was on its way.
 */
export async function readWithChanges<Answer>(read: () => Promise<Answer>, mayRepeat = true): Promise<[Answer, BringUpToDate]> {
  const changes: MessageChange[] = []
  let lostReply = false
  const subscriptions = [
    followMessageChanges((change) => changes.push(change)),
    api.onMessageUpdate?.(({ reply_count_delta = 0 }) => {
      lostReply ||= reply_count_delta < 0
    }),
  ]
  const answer = await read().finally(() => {
    for (const unsubscribe of subscriptions) unsubscribe?.()
  })
  // Nothing in a page tells whether a deleted reply is still in its count.
  if (lostReply && mayRepeat) return readWithChanges(read, false)
  return [answer, (messages) => messages.map((message) => changes.reduce((changed, change) => change(changed), message))]
}

/** A list of messages as they are when it arrives. */
export async function currentMessages(read: () => Promise<MessageRecord[]>): Promise<MessageRecord[]> {
  const [messages, bringUpToDate] = await readWithChanges(read)
  return bringUpToDate(messages)
}

/** The same for an answer that holds its messages in `page`. */
export async function currentPage<Answer extends { page: MessageRecord[] }>(read: () => Promise<Answer>): Promise<Answer> {
  const [answer, bringUpToDate] = await readWithChanges(read)
  return { ...answer, page: bringUpToDate(answer.page) }
}

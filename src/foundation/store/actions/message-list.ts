import { conversationKeyOf, isInConversation } from '~/foundation/conversations/conversation-keys'
import type { MessageRecord } from '~/platform/bridge/records'
import type { AppState } from '../state'

const messageCap = 2000

/** So long a message of mine may be missing from a server page that was read before it arrived. */
export const settlingMs = 120_000

const isUnsent = (row: MessageRecord) => Boolean(row.pending || row.error)

/**
 * Whether a message may be the one whose sending failed here, or which waits in the host's queue. Only a message from about
 * the same time counts: yesterday's "네" says nothing about today's. What waits was written without a connection, so the
 * server can have it only since then.
 */
export function couldBe(message: MessageRecord, unsent: MessageRecord): boolean {
  const me = unsent.sender?.id
  return (
    message.sender?.id === me &&
    message.body === unsent.body &&
    message.attachments[0]?.url === unsent.attachments[0]?.url &&
    conversationKeyOf(message, me) === conversationKeyOf(unsent, me) &&
    message.received_at >= (unsent.queued ? unsent.received_at : unsent.received_at - settlingMs)
  )
}

/** The rows to keep: those that are unsent, and those with the same words, which would else pass for them when they come again. */
export function neededIn(list: MessageRecord[]): (row: MessageRecord) => boolean {
  const unsent = list.filter(isUnsent)
  return (row) => isUnsent(row) || unsent.some((one) => couldBe(row, one))
}

/** Lists are held newest first, so the cap drops from the end: rows of other conversations first, and never one that is needed. */
export function capMessages(list: MessageRecord[], { currentChannel, settings }: AppState): MessageRecord[] {
  const excess = list.length - messageCap
  if (excess <= 0) return list
  const isElsewhere = (row: MessageRecord) => !currentChannel || !isInConversation(currentChannel, row, settings?.user_tag)
  const isNeeded = neededIn(list)
  const sent = list.filter((row) => !isNeeded(row))
  const dropped = new Set(sent.filter(isElsewhere).slice(-excess))
  for (const row of sent.reverse()) {
    if (dropped.size === excess) break
    dropped.add(row)
  }
  return list.filter((row) => !dropped.has(row))
}

type Change = (message: MessageRecord) => MessageRecord

function changeIn(list: MessageRecord[], matches: (message: MessageRecord) => boolean, change: Change): MessageRecord[] {
  return list.some(matches) ? list.map((message) => (matches(message) ? change(message) : message)) : list
}

/** Changes the matching rows in the message list and in every thread; lists without a match keep their identity. */
export function changeEverywhere(
  state: AppState,
  matches: (message: MessageRecord) => boolean,
  change: Change,
): Pick<AppState, 'messages' | 'threadReplies'> {
  const changedThreads = Object.entries(state.threadReplies).flatMap(([parent, replies]) => {
    const changed = changeIn(replies, matches, change)
    return changed === replies ? [] : [[parent, changed] as const]
  })
  return {
    messages: changeIn(state.messages, matches, change),
    threadReplies: changedThreads.length ? { ...state.threadReplies, ...Object.fromEntries(changedThreads) } : state.threadReplies,
  }
}

export function changeInList(state: AppState, id: string, change: Change): Pick<AppState, 'messages'> {
  return { messages: changeIn(state.messages, (message) => message.id === id, change) }
}

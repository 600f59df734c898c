import { isInConversation } from '~/foundation/conversations/conversation-keys'
import type { MessageRecord } from '~/platform/bridge/records'
import type { AppState } from '../state'

const messageCap = 2000

const isUnsent = (row: MessageRecord) => Boolean(row.pending || row.error)

/** Lists are held newest first, so the cap drops from the end: rows of other conversations first, and never one that is unsent. */
export function capMessages(list: MessageRecord[], { currentChannel, settings }: AppState): MessageRecord[] {
  const excess = list.length - messageCap
  if (excess <= 0) return list
  const isElsewhere = (row: MessageRecord) => !currentChannel || !isInConversation(currentChannel, row, settings?.user_tag)
  const sent = list.filter((row) => !isUnsent(row))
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

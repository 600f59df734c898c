/*
 * Shows a conversation's pinned messages as a bar that unfolds into a list. Each conversation gets
 * its own store, which loads the list and follows server events while the bar is mounted; the bar
 * redraws from that store's state. Presses in a row come back here: unpinning goes to the store,
 * while jumping and opening threads go to the parent or the app store.
 */
import { ChevronDown, ChevronUp, Pin } from 'lucide-react'
import { useEffect, useId, useState, useSyncExternalStore } from 'react'
import { classes } from '~/foundation/kit/classes'
import { useDelayedUnmount } from '~/foundation/kit/layers/presence'
import { CountPill } from '~/foundation/kit/marks/CountPill'
import { ErrorStrip } from '~/foundation/kit/states/ErrorState'
import { RowBoundary } from '~/foundation/kit/states/RowBoundary'
import { useAppStore } from '~/foundation/store/app-store'
import { renderInline } from '~/foundation/text/markdown'
import type { MessageRecord } from '~/platform/bridge/records'
import { PinnedMessageRow } from './PinnedMessageRow'
import { createPinnedMessages } from './pinned-messages'
import { messagePreviewLine } from './preview'

interface PinnedMessagesBarProps {
  conversationKey: string
  self_user_tag: string | null
  onJump(message: MessageRecord): void
}

/** The conversation's pinned messages, folded into one line. */
export function PinnedMessagesBar(props: PinnedMessagesBarProps) {
  // The key remounts the bar when the conversation changes. The store below is created once per
  // mount, so without it the bar would go on showing the previous conversation's pins.
  return <ConversationPins key={props.conversationKey} {...props} />
}

/**
 * Matches the 180ms transition in the list's classes. Change both together: a shorter time here
 * would remove the list before it has finished folding.
 */
const foldMs = 180

/** A pinned reply belongs to the thread that it stands in. A message may lie beyond what is loaded, where its thread misses it. */
function openThreadOf(message: MessageRecord): void {
  const { messages, upsertMessage, openThread } = useAppStore.getState()
  // A reply opens its parent's thread, so only a message that starts a thread is added, and only
  // when the loaded list lacks it.
  if (!message.reply_to_id && !messages.some(({ id }) => id === message.id)) upsertMessage(message)
  openThread(message.reply_to_id || message.id)
}

function ConversationPins({ conversationKey, self_user_tag, onJump }: PinnedMessagesBarProps) {
  // The initialiser runs once per mount, so renders share one store and its subscriptions stay
  // valid.
  const [pins] = useState(() => createPinnedMessages(conversationKey))
  const { messages, error } = useSyncExternalStore(pins.subscribe, pins.getState)
  // follow returns its unsubscribe function, which the effect hands to React as the cleanup.
  useEffect(() => pins.follow(), [pins])
  const [isExpanded, setExpanded] = useState(false)
  // Stays true for the fold time after closing, so the list can animate out. It is inert
  // meanwhile.
  const isListShown = useDelayedUnmount(isExpanded, foldMs)
  const listId = useId()

  const jumpTo = (message: MessageRecord) => {
    setExpanded(false)
    // A message outside a thread is the parent's to scroll to. A reply is shown in its thread
    // instead, and its id is left in the app store as the pending scroll target.
    if (!message.reply_to_id) return onJump(message)
    openThreadOf(message)
    useAppStore.getState().setPendingScrollReplyId(message.id)
  }

  // Nothing is drawn before the first answer or for an empty list. An empty list with an error
  // keeps the bar, with a 0, so that unfolding it shows the reason.
  if (!messages || (messages.length === 0 && !error)) return null
  const [first] = messages
  const Chevron = isExpanded ? ChevronUp : ChevronDown
  return (
    <section aria-label="고정된 메시지" className="shrink-0 border-line border-b">
      <button
        type="button"
        aria-expanded={isExpanded}
        aria-controls={isListShown ? listId : undefined}
        onClick={() => setExpanded(!isExpanded)}
        className="flex h-9 w-full items-center gap-2 px-5 text-left transition-colors hover:bg-hover focus-visible:-outline-offset-2 narrow:h-11 narrow:px-4"
      >
        <Pin size={14} strokeWidth={2} className="text-faint" />
        <span className="shrink-0 font-medium text-small text-soft">고정된 메시지</span>
        {messages.length > 0 ? <CountPill count={messages.length} tone="neutral" /> : <span className="text-muted text-small">0</span>}
        {!isExpanded && first && (
          // Its links are for the open list: here a press anywhere opens that.
          <span inert className="min-w-0 flex-1 truncate text-muted text-small">
            · {renderInline(messagePreviewLine(first))}
          </span>
        )}
        <Chevron size={16} className="ml-auto text-faint" />
      </button>
      {isListShown && (
        <div
          id={listId}
          inert={!isExpanded}
          className={classes(
            'grid transition-[grid-template-rows,opacity] duration-[180ms] starting:grid-rows-[0fr] starting:opacity-0',
            isExpanded ? 'grid-rows-[1fr]' : 'grid-rows-[0fr] opacity-0',
          )}
        >
          <div className="overflow-hidden">
            <div className="max-h-vh-45 overflow-y-auto pb-1.5">
              {error && (
                <div className="px-5 py-1 narrow:px-4">
                  <ErrorStrip text={`불러오기 실패: ${error}`} />
                </div>
              )}
              {messages.map((message) => (
                <RowBoundary key={message.id} record={message}>
                  <PinnedMessageRow
                    message={message}
                    self_user_tag={self_user_tag}
                    onJump={() => jumpTo(message)}
                    onUnpin={() => void pins.unpin(message)}
                    onOpenThread={() => openThreadOf(message)}
                  />
                </RowBoundary>
              ))}
            </div>
          </div>
        </div>
      )}
    </section>
  )
}

/*
 * Draws what stands below a message: the chip that opens its thread, its reactions, and for a
 * failed message the error beside a retry button. The row decides which of these parts are
 * mounted. Opening a thread goes straight to the app store, while a retry is left to the caller,
 * who gets the whole message back.
 */
import { MessageSquareText, RotateCw } from 'lucide-react'
import { useT } from '~/foundation/i18n/provider'
import { Button } from '~/foundation/kit/buttons/Button'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { useAppStore } from '~/foundation/store/app-store'
import { MessageReactions } from '~/messaging/reactions/MessageReactions'
import type { MessageRecord } from '~/platform/bridge/records'

/** The way into the message's thread, and its reactions. */
export function ThreadAndReactions({ message }: { message: MessageRecord }) {
  // Null as long as the store holds no settings.
  const selfTag = useAppStore((state) => state.settings?.user_tag ?? null)
  return (
    <div className="mt-1 flex flex-wrap items-center gap-x-3 gap-y-1">
      {Boolean(message.reply_count) && <ThreadChip message={message} />}
      <MessageReactions message={message} selfTag={selfTag} />
    </div>
  )
}

/**
 * The store is read at the click and not subscribed to, so its changes do not draw the chip again.
 * The last replier is left out when no display name is known.
 */
function ThreadChip({ message }: { message: MessageRecord }) {
  const lastReplier = message.last_reply_by?.display_name
  return (
    <button
      type="button"
      {...tooltip('스레드 열기')}
      onClick={() => useAppStore.getState().openThread(message.id)}
      className="group/thread inline-flex min-w-0 items-center gap-1.5 text-muted text-small"
    >
      <MessageSquareText size={14} aria-hidden className="text-accent-ink" />
      <span className="shrink-0 font-semibold text-accent-ink group-hover/thread:underline">{message.reply_count}개 답글</span>
      {lastReplier && <span className="-ml-0.5 truncate">· 마지막 {lastReplier}</span>}
    </button>
  )
}

interface FailedSendProps {
  message: MessageRecord
  /** It has failed just now, and is spoken. */
  isNews: boolean
  onRetry(message: MessageRecord): void
}

/**
 * The alert role makes screen readers speak the text, so an old failure goes without it and is not
 * repeated when its row is mounted again. The line is cut off when too long; the tooltip holds the
 * full error.
 */
export function FailedSend({ message, isNews, onRetry }: FailedSendProps) {
  const t = useT()
  return (
    <div className="mt-1 flex min-w-0 items-center gap-2.5">
      <Button size="small" onClick={() => onRetry(message)}>
        <RotateCw size={14} aria-hidden />
        {t('common.retry')}
      </Button>
      <span role={isNews ? 'alert' : undefined} className="truncate text-rose-700 text-small" {...tooltip(message.error ?? undefined)}>
        {message.error}
      </span>
    </div>
  )
}

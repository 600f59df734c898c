/*
 * Draws one inbox thread as a row: what it is about, how many replies it has, who replied last,
 * and a mute switch. It holds no thread state of its own; pressing the row or the switch goes to
 * the callbacks of the list around it.
 */
import { Bell, BellOff, CornerDownRight, Trash2 } from 'lucide-react'
import { formatTimeAgo } from '~/foundation/format/time'
import { useTimeText } from '~/foundation/format/use-time-text'
import { useT } from '~/foundation/i18n/provider'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { classes } from '~/foundation/kit/classes'
import { CountPill } from '~/foundation/kit/marks/CountPill'
import type { ThreadInboxItem } from '~/platform/bridge/namespaces/threads'

interface ThreadInboxRowProps {
  item: ThreadInboxItem
  onOpen(): void
  /**
   * Gets the state to change to, so a muted thread calls it with `false`.
   */
  onMute(muted: boolean): void
}

export function ThreadInboxRow({ item, onOpen, onMute }: ThreadInboxRowProps) {
  const t = useT()
  const { parent, muted = false, unread_count, last_reply_by, last_reply_at } = item
  // A muted thread with five unread replies shows neither the count nor the bold text and accent
  // border.
  const isWaiting = unread_count > 0 && !muted
  // Takes the first text that is not blank: title, preview, then a note that the message is
  // deleted or has no content. `||` is needed because trimming can leave an empty string, which
  // `??` would accept.
  const text = parent?.title?.trim() || parent?.body_preview?.trim() || (parent?.deleted ? t('threadInbox.parentDeleted') : '(내용 없음)')
  // Falls back to the id when the display name is missing or empty. The last reply is mentioned
  // only if both this and the time have text.
  const replier = last_reply_by?.display_name || last_reply_by?.id
  const repliedAt = useTimeText(() => formatTimeAgo(last_reply_at ?? ''))
  // The button's `after` layer stretches over the nearest positioned ancestor. That must be this
  // `li`, hence `relative`; without it the pressable area would spill beyond the row.
  return (
    <li
      className={classes(
        'has-row-controls relative flex items-center gap-2 rounded-8 border py-2 pr-2 pl-3 transition-colors hover:bg-hover',
        isWaiting ? 'border-accent-line' : 'border-transparent',
      )}
    >
      {/* The whole row is pressed, but not the switch that lies on it. */}
      <button
        type="button"
        onClick={onOpen}
        className={classes('min-w-0 flex-1 text-left after:absolute after:inset-0 after:rounded-8', muted && 'opacity-60')}
      >
        <span
          className={classes(
            'flex items-center gap-1.5 narrow:text-[15px]',
            parent?.deleted && 'italic',
            isWaiting ? 'font-semibold text-ink' : 'text-soft',
          )}
        >
          {parent?.deleted && <Trash2 size={14} aria-hidden />}
          <span className="truncate">{text}</span>
        </span>
        <span className="mt-0.5 flex items-center gap-1.5 text-muted text-small">
          <CornerDownRight size={14} aria-hidden className="text-faint" />
          <span className="shrink-0">{t('threadInbox.replyCount', { n: item.reply_count ?? 0 })}</span>
          {replier && repliedAt && <span className="truncate">· {t('threadInbox.lastReply', { who: replier, when: repliedAt })}</span>}
        </span>
      </button>
      {isWaiting && <CountPill count={unread_count} tone="mention" />}
      <IconButton
        size="small"
        label={t(muted ? 'threadInbox.unmute' : 'threadInbox.mute')}
        onClick={() => onMute(!muted)}
        className={classes(!muted && 'row-control')}
      >
        {muted ? <BellOff /> : <Bell />}
      </IconButton>
    </li>
  )
}

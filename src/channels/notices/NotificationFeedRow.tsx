/*
 * Draws one notice as a button that opens it: a tile and label for its kind, the sender, its age,
 * a dot if it is new, and up to two lines of text. The kind and the preview text come from the
 * helpers in feed-item, while this component decides which parts are left out for services and
 * deleted messages.
 */
import { formatDateTimeLong, formatRelativeTime } from '~/foundation/format/time'
import { useTimeText } from '~/foundation/format/use-time-text'
import { classes } from '~/foundation/kit/classes'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { useDisplayName } from '~/foundation/people/names'
import type { MessageRecord } from '~/platform/bridge/records'
import { messagePreviewText, notificationKindBadge } from './feed-item'
import { openFeedItem } from './open-item'

interface NotificationFeedRowProps {
  item: MessageRecord
  me: string
  nameOfChannel(slug: string): string
  isUnseen: boolean
}

export function NotificationFeedRow({ item, me, nameOfChannel, isUnseen }: NotificationFeedRowProps) {
  const { sender, title, deleted_at, received_at } = item
  const { Icon, tint, label } = notificationKindBadge(item, me, nameOfChannel)
  const isService = sender?.type === 'service'
  // Hooks must run at every render, so for a service this one gets null as id instead of being
  // skipped; the name is not rendered then.
  const name = useDisplayName(isService ? null : sender?.id, sender?.display_name)
  const age = useTimeText(() => formatRelativeTime(received_at))
  // A deleted message must not show its title beside the text that stands in for it.
  const boldTitle = isService || deleted_at ? null : title
  // For a message with nothing but a title the preview falls back to that title. With the title
  // "점검" and an empty body both are "점검", and the comparison below keeps it from appearing twice.
  const preview = messagePreviewText(item)
  return (
    <button
      type="button"
      onClick={() => openFeedItem(item)}
      className={classes(
        'flex w-full items-start gap-3 px-5 py-2 text-left transition-colors narrow:px-4 narrow:py-2.5',
        isUnseen ? 'bg-accent-row hover:bg-accent-tint' : 'hover:bg-sunken active:bg-hover',
      )}
    >
      <span className={classes('grid size-8 shrink-0 place-items-center rounded-6', tint)}>
        <Icon size={16} aria-hidden />
      </span>
      <span className="min-w-0 flex-1">
        <span className="flex items-baseline gap-2">
          <span className="min-w-0 shrink truncate font-semibold text-ink">{label}</span>
          {!isService && <span className="min-w-0 shrink-[2] truncate text-small text-soft">{name}</span>}
          <time className="shrink-0 text-muted text-small" {...tooltip(formatDateTimeLong(received_at))}>
            {age}
          </time>
          {isUnseen && <span role="img" aria-label="새 알림" className="ml-auto size-2 shrink-0 self-center rounded-full bg-accent" />}
        </span>
        <span className={classes('line-clamp-2 break-words text-body', deleted_at && 'text-muted italic')}>
          {boldTitle && <b className="font-semibold text-ink">{boldTitle} </b>}
          {preview !== boldTitle && preview}
        </span>
      </span>
    </button>
  )
}

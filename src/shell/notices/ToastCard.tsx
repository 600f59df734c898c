/*
 * Draws one message notice as a large button with a smaller close button laid over its corner. The
 * card holds no state and hands both clicks to its owner; deckSize decides whether its labels
 * speak of spreading out and closing all, or of going to the channel and closing this one. Empty
 * parts of the notice, such as channel, text or picture, leave no gap.
 */
import { X } from 'lucide-react'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { classes } from '~/foundation/kit/classes'
import { CountPill } from '~/foundation/kit/marks/CountPill'
import { RepeatPill } from '~/foundation/kit/marks/RepeatPill'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import type { NotificationBanner } from '~/platform/notices/notice-list'
import { toastAvatar } from './toast-avatar'

interface ToastCardProps {
  notice: NotificationBanner
  /** How many notices wait, when the card lies on top of their deck. */
  deckSize?: number
  /**
   * What a choice does is up to the owner: ToastDeck spreads the pile, while ToastStack passes on
   * the notice of this card.
   */
  onChoose(): void
  /**
   * The close button stands beside the large button and not inside it, so closing does not also
   * choose the card.
   */
  onClose(): void
}

/** One message notice. On a deck it stands for all that wait; in the list for itself. */
export function ToastCard({ notice, deckSize = 0, onChoose, onClose }: ToastCardProps) {
  // A deck size of 1 already gives the labels and shadow of a deck, but the count shows only from
  // 2.
  const isDeck = deckSize > 0
  const { initial, color } = toastAvatar(notice.title)
  return (
    <div
      className={classes(
        'group relative shrink-0 animate-notice-in select-none rounded-12 bg-sheet transition hover:bg-accent-row narrow:rounded-[14px]',
        isDeck ? 'shadow-3 hover:shadow-4' : 'shadow-2 hover:shadow-3',
      )}
    >
      <button
        type="button"
        {...tooltip(isDeck ? '펼치기' : '채널로 이동')}
        onClick={onChoose}
        className="flex w-full items-start gap-3 rounded-[inherit] py-3 pr-11 pl-3.5 text-left narrow:gap-2.75 narrow:pr-13"
      >
        <span
          aria-hidden
          className="grid size-9 shrink-0 place-items-center rounded-full font-semibold text-white"
          style={{ backgroundColor: color }}
        >
          {initial}
        </span>
        <span className="min-w-0 flex-1">
          {notice.channel_name && <span className="block truncate text-muted text-small">#{notice.channel_name}</span>}
          <span className="flex items-center gap-2">
            <span className="truncate font-semibold text-ink">{notice.title}</span>
            <RepeatPill count={notice.count} />
            {deckSize > 1 && <CountPill count={deckSize} />}
          </span>
          {notice.body && <span className="line-clamp-2 text-soft">{notice.body}</span>}
          {notice.image && <NoticePicture key={notice.image} address={notice.image} />}
        </span>
      </button>
      <IconButton
        label={isDeck ? '모두 닫기' : '닫기'}
        size="small"
        onClick={onClose}
        className="absolute! top-2.5 right-2.5 opacity-50 focus-visible:opacity-100 group-hover:opacity-100"
      >
        <X />
      </IconButton>
    </div>
  )
}

/**
 * The card keys this by its address, so a new picture gets a new element. Otherwise one that
 * failed before would stay hidden after the address changes.
 */
function NoticePicture({ address }: { address: string }) {
  // Sets the property on the element itself, without state. React is given no hidden property
  // here, so a later render of the same picture does not bring it back.
  const hide = (picture: HTMLImageElement) => {
    picture.hidden = true
  }
  return (
    <img
      src={address}
      alt=""
      draggable={false}
      onError={(event) => hide(event.currentTarget)}
      className="mt-2 max-h-37.5 max-w-full rounded-8"
    />
  )
}

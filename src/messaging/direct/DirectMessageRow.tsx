/*
 * Draws one direct conversation as a button: the peer's picture and name, the age and a preview of
 * the last message, and the number of unread ones. It keeps no state of its own; the list above
 * decides which row is current, which tag goes with the name and what a press does.
 */
import { formatRelativeTime } from '~/foundation/format/time'
import { useTimeText } from '~/foundation/format/use-time-text'
import { classes } from '~/foundation/kit/classes'
import { CountPill } from '~/foundation/kit/marks/CountPill'
import { useDisplayName } from '~/foundation/people/names'
import { ProfileAvatar } from '~/foundation/people/ProfileAvatar'
import type { DirectConversation } from '~/foundation/store/state'
import { keyedName } from '~/foundation/text/keyed-name'
import { dmPreviewText } from './direct-list'

interface DirectMessageRowProps {
  conversation: DirectConversation
  /** The other person's, where somebody else in the list has that name, too. */
  tag: string
  /**
   * The user's own tag, which the preview text is made with.
   */
  me: string
  /**
   * Tints the row and sets aria-current, which is left out altogether on the other rows.
   */
  isCurrent: boolean
  onOpen(): void
}

export function DirectMessageRow({ conversation, tag, me, isCurrent, onOpen }: DirectMessageRowProps) {
  const { peer_tag, display_name, last_message, last_at, unread } = conversation
  const name = useDisplayName(peer_tag, display_name)
  // The hook gets a function instead of a finished string, so that it can work the text out
  // itself.
  const age = useTimeText(() => formatRelativeTime(last_at))
  // For the name's colour, unread goes before current: a current row with unread messages keeps
  // its tint but has the name in the ink colour, not the accent one. Either state makes the name
  // semibold.
  const isUnread = unread > 0
  return (
    <button
      type="button"
      aria-current={isCurrent || undefined}
      onClick={onOpen}
      className={classes(
        'mx-1.5 flex min-h-14 w-[calc(100%-12px)] items-center gap-2.5 rounded-6 px-2.5 py-1.5 text-left transition-colors narrow:min-h-16',
        isCurrent ? 'bg-accent-tint' : 'hover:bg-hover active:bg-press',
      )}
    >
      <ProfileAvatar tag={peer_tag} display={name} clickable={false} />
      <span className="min-w-0 flex-1">
        <span className="flex items-baseline gap-2">
          <span
            className={classes(
              'min-w-0 flex-1 truncate narrow:text-[15px]',
              isUnread ? 'font-semibold text-ink' : isCurrent ? 'font-semibold text-accent-ink' : 'text-soft',
            )}
          >
            {keyedName(name, tag)}
          </span>
          <span className="shrink-0 text-muted text-small">{age}</span>
        </span>
        <span className="flex items-center gap-2">
          <span className={classes('min-w-0 flex-1 truncate text-small narrow:text-base', isUnread ? 'text-body' : 'text-muted')}>
            {dmPreviewText(last_message, me)}
          </span>
          <CountPill count={unread} tone="mention" />
        </span>
      </span>
    </button>
  )
}

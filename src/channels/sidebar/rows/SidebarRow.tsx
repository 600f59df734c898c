/*
 * Draws a row of the sidebar as one button: icon, label and badges, then a counter and the
 * caller's own element at the right end. SidebarRow works out whether the row counts as unread,
 * which sets the look of its label and the number handed to Counter. Counter then shows at most
 * one mark, the first that applies of mentions, unread messages and total.
 */
import { BellOff } from 'lucide-react'
import type { MouseEvent, ReactNode } from 'react'
import { classes } from '~/foundation/kit/classes'
import { CountPill } from '~/foundation/kit/marks/CountPill'
import { BetaBadge, NewBadge } from '~/foundation/kit/marks/StageBadges'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'

interface RowCounts {
  unread?: number
  mentions?: number
  /** Shown while there is nothing new. */
  total?: number
}

interface SidebarRowProps extends RowCounts {
  icon: ReactNode
  label: string
  /** Unread messages appear as a dot instead of their number. */
  unreadAsDot?: boolean
  active?: boolean
  /**
   * Silences unread messages but not mentions, whose pill a muted row still shows.
   */
  muted?: boolean
  /** Cannot be used here. */
  pale?: boolean
  beta?: boolean
  isNew?: boolean
  onClick(): void
  /**
   * Set after the drag attributes are spread, as onClick is, so it replaces a handler of the same
   * name among them.
   */
  onMouseDown?(event: MouseEvent): void
  onContextMenu?(event: MouseEvent): void
  /** Attributes by which the row is dragged. */
  dragHandle?: object
  /** After the counter. */
  endElement?: ReactNode
  scenarioTarget?: string
}

export function SidebarRow(row: SidebarRowProps) {
  const { icon, label, active = false, muted = false, beta, isNew, dragHandle, endElement } = row
  const { unread = 0, mentions = 0, total = 0 } = row
  // A muted row with 3 unread of 1500 gets false here, so Counter receives 0 unread and falls
  // through to the total, '999+'.
  const isUnread = unread > 0 && !muted
  return (
    <button
      type="button"
      aria-current={active || undefined}
      data-scenario-target={row.scenarioTarget}
      onContextMenu={row.onContextMenu}
      {...dragHandle}
      onMouseDown={row.onMouseDown}
      onClick={row.onClick}
      className={classes(
        // What scrolls to it doesn't leave it beneath its zone's heading.
        'relative flex h-7.5 w-full scroll-mt-8 items-center gap-2 rounded-6 px-2 text-left narrow:h-11 narrow:gap-2.75 narrow:text-title',
        dragHandle && 'cursor-grab select-none [-webkit-touch-callout:none]',
        active ? 'bg-accent-tint font-semibold text-accent-ink' : 'hover:bg-hover hover:transition-colors active:bg-press',
        !active && (isUnread ? 'font-medium text-ink' : classes(muted || row.pale ? 'text-muted' : 'text-soft', 'narrow:font-normal')),
      )}
    >
      <span
        className={classes(
          'grid w-4 shrink-0 place-items-center narrow:w-5 *:[svg]:size-4 narrow:*:[svg]:size-5',
          active ? 'text-accent-ink' : 'text-faint',
        )}
      >
        {icon}
      </span>
      <span className="truncate-clip" title={label}>
        {label}
      </span>
      {beta && <BetaBadge size="sm" />}
      {isNew && <NewBadge size="sm" />}
      {muted && <BellOff size={13} className="text-faint" aria-label="알림 꺼짐" />}
      <span className="ml-auto flex shrink-0 items-center gap-1.5">
        <Counter unread={isUnread ? unread : 0} mentions={mentions} total={total} asDot={row.unreadAsDot} active={active} />
        {endElement}
      </span>
    </button>
  )
}

/** One count, the one that matters most. */
function Counter({ unread, mentions, total, asDot, active }: Required<RowCounts> & { asDot?: boolean; active: boolean }) {
  // Wins over the other counts: 150 mentions beside 200 unread show the mentions alone.
  if (mentions > 0)
    return (
      <span {...tooltip(`나를 멘션 ${mentions}건`)} className="flex">
        <CountPill count={mentions} tone="mention" />
      </span>
    )
  // The dot has no text, so its number lives in the accessible name and the tooltip.
  if (unread > 0 && asDot) {
    const label = `미읽음 ${unread}건`
    return (
      <span
        role="img"
        aria-label={label}
        {...tooltip(label)}
        className={classes('mx-1.5 block size-1.75 rounded-full', active ? 'bg-accent' : 'bg-soft')}
      />
    )
  }
  if (unread > 0) return <CountPill count={unread} />
  // Reached only without mentions or unread messages. A total of 0 gives false, which React draws
  // as nothing; 999 is still written out and 1000 becomes '999+'.
  return total > 0 && <span className="font-normal text-caption text-muted narrow:text-small">{total > 999 ? '999+' : total}</span>
}

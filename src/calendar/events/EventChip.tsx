import type { CSSProperties, ReactNode } from 'react'
import { classes } from '~/foundation/kit/classes'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import type { CalendarEvent } from '~/platform/bridge/tool-records/calendar'
import { RepeatMark } from './marks'

interface EventChipProps {
  event: CalendarEvent
  /** The tooltip. */
  hint: string
  /** Before the title: the start, or a dot. */
  lead?: ReactNode
  className?: string
  /** Its colours, and its place where a grid prescribes one. */
  style: CSSProperties
  onClick(event: CalendarEvent): void
}

/**
 * An event on one line of a grid. Its click is its own: the cell or row beneath hears nothing of it. What overflows is
 * clipped, not hidden, which would make two scroll containers of each of the staff view's hundreds of chips.
 */
export function EventChip({ event, hint, lead, className, style, onClick }: EventChipProps) {
  return (
    <button
      type="button"
      {...tooltip(hint)}
      style={style}
      onClick={(click) => {
        click.stopPropagation()
        onClick(event)
      }}
      className={classes(
        'flex h-5 min-w-0 items-center gap-0.75 overflow-clip rounded-4 px-1.5 text-left text-caption -outline-offset-2 hover:bg-linear-to-b hover:from-hover hover:to-hover narrow:gap-0.5 narrow:px-1',
        className,
      )}
    >
      {lead}
      <RepeatMark event={event} />
      {/* A narrow cell has no room for an ellipsis: the title wraps out of sight, so that no letter is cut in half. */}
      <span className="h-4 min-w-0 overflow-clip text-ellipsis whitespace-nowrap narrow:whitespace-normal narrow:break-all @max-2xl/month:whitespace-normal @max-2xl/month:break-all">
        {event.title}
      </span>
    </button>
  )
}

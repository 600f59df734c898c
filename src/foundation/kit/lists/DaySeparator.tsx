import { formatDayLabel } from '~/foundation/format/time'
import { useTimeText } from '~/foundation/format/use-time-text'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'

interface DaySeparatorProps {
  /** The full date. */
  label: string
  /** A moment of that day. */
  time: number
}

export function DaySeparator({ label, time }: DaySeparatorProps) {
  const day = useTimeText(() => formatDayLabel(time))
  return (
    // The browser must anchor to a row, since older ones come in between the two.
    <div data-no-anchor className="flex items-center gap-3 px-5 py-2.5 text-muted text-small narrow:px-4">
      <span className="h-px flex-1 bg-line" />
      <time dateTime={new Date(time).toISOString()} {...tooltip(label)}>
        {day}
      </time>
      <span className="h-px flex-1 bg-line" />
    </div>
  )
}

import { hourMs, minuteMs } from '~/foundation/dates/durations'
import { formatElapsed } from '~/foundation/format/time'
import { useTimeText } from '~/foundation/format/use-time-text'
import { classes } from '~/foundation/kit/classes'

function ageOf(time: number): string {
  const age = Date.now() - time
  if (age < minuteMs) return 'font-medium text-emerald-700'
  return age < hourMs ? 'text-soft' : 'text-muted'
}

/** How long ago something was, as "5분 전". It pales with age where that matters. */
export function TimeAgo({ time, paling = false }: { time: number; paling?: boolean }) {
  const text = useTimeText(() => formatElapsed(time))
  const look = useTimeText(() => ageOf(time))
  return <time className={classes(paling && look)}>{text}</time>
}

import { clamp } from '~/foundation/geometry/clamp'
import { classes } from '../classes'
import { toneFills } from '../marks/StatusDot'
import type { TagTone } from '../marks/Tag'

/** The tracks are see-through, so that they also show on a hovered or selected row. */
const sizes = {
  /** Along the lower edge of the positioned box around it, without a track. */
  edge: 'absolute inset-x-0 bottom-0 h-0.5',
  normal: 'h-1.5 rounded-full bg-press',
}

interface ProgressBarProps {
  /** What is progressing, for those who don't see it. */
  label: string
  /** From 0 to `max`; null while nobody knows how far it is. */
  value: number | null
  max?: number
  /** The accent, unless the bar tells a state. */
  tone?: TagTone
  /** Classes for the bar in place of a tone's, for colours that come from elsewhere. */
  fill?: string
  size?: keyof typeof sizes
  className?: string
}

/** How much is done or used. The figure beside it is the caller's. */
export function ProgressBar({ label, value, max = 100, tone, fill, size = 'normal', className }: ProgressBarProps) {
  const percent = value === null ? undefined : clamp(max > 0 ? (value / max) * 100 || 0 : 0, 0, 100)
  return (
    <span
      role="progressbar"
      aria-label={label}
      aria-valuenow={percent && Math.round(percent)}
      className={classes('block min-w-0 overflow-hidden', sizes[size], className)}
    >
      <span
        className={classes(
          'block h-full rounded-[inherit] transition-[width] motion-reduce:transition-none',
          fill ?? (tone ? toneFills[tone] : 'bg-accent'),
          percent === undefined && 'animate-pulse opacity-60',
        )}
        style={{ width: `${percent ?? 100}%` }}
      />
    </span>
  )
}

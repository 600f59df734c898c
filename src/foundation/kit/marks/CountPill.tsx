import { classes } from '../classes'

const tones = {
  neutral: 'bg-well text-soft',
  accent: 'bg-indigo-100 text-indigo-700',
  /** On a selected row, whose tint would swallow the accent's. */
  filled: 'bg-accent text-white',
  /** Something is meant for the reader. */
  mention: 'bg-rose-600 text-white',
}

interface CountPillProps {
  count: number
  tone?: keyof typeof tones
  /** Small, over the upper right corner of the icon button around it. */
  onIcon?: boolean
}

/** Counts above 99 read "99+"; without anything to count there is no pill. */
export function CountPill({ count, tone = 'accent', onIcon = false }: CountPillProps) {
  if (!(count > 0)) return null
  return (
    <span
      className={classes(
        'inline-grid shrink-0 place-items-center whitespace-nowrap rounded-full',
        onIcon ? 'absolute -top-1 left-1/2 h-4 min-w-4 px-1 text-micro' : 'h-4.5 min-w-4.5 px-1.5 font-semibold text-caption',
        tones[tone],
      )}
    >
      {formatCount(count)}
    </span>
  )
}

export function formatCount(count: number): string {
  return count > 99 ? '99+' : String(count)
}

import { classes } from '../classes'
import { tooltip } from '../popups/tooltip-layer'
import type { TagTone } from './Tag'

/** The solid shade of each family, for dots and bars. */
export const toneFills: Record<TagTone, string> = {
  indigo: 'bg-indigo-500',
  emerald: 'bg-emerald-500',
  amber: 'bg-amber-500',
  rose: 'bg-rose-500',
  sky: 'bg-sky-500',
  violet: 'bg-violet-500',
  slate: 'bg-slate-400',
}

const emphases = { pulsing: 'motion-safe:animate-pulse', pale: 'opacity-40' }

interface StatusDotProps {
  tone: TagTone
  /** Tooltip and accessible name. Leave it out only where the word stands beside the dot. */
  label?: string
  /** "pulsing" for what is going on, "pale" for what hardly counts. */
  emphasis?: 'pulsing' | 'pale'
}

/** A state in the room of one letter. */
export function StatusDot({ tone, label, emphasis }: StatusDotProps) {
  const name = label ? { role: 'img', 'aria-label': label, ...tooltip(label) } : undefined
  return (
    <span {...name} className={classes('inline-block size-2 shrink-0 rounded-full', toneFills[tone], emphasis && emphases[emphasis])} />
  )
}

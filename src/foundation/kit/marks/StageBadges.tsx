/*
 * Small tinted words for a beta stage and for new entries, each with a tooltip; both share one
 * box, and `size` picks padding and type.
 */
import { useKitTexts } from '~/foundation/i18n/kit-texts'
import { classes } from '../classes'
import { tooltip } from '../popups/tooltip-layer'

interface StageBadgeProps {
  /** "sm" for rows, "md" beside a title. */
  size?: 'sm' | 'md'
}

const sizes = { sm: 'px-1 text-micro', md: 'px-1.5 font-semibold text-caption' }
const shape = 'inline-block shrink-0 rounded-4'

export function BetaBadge({ size = 'md' }: StageBadgeProps) {
  const texts = useKitTexts()
  return (
    <span {...tooltip(texts.betaHint)} className={classes(shape, sizes[size], 'bg-amber-100 text-amber-800')}>
      BETA
    </span>
  )
}

const newHint = '마지막으로 본 뒤 새로 등록된 항목이 있습니다'

/**
 * A caller's `hint` replaces only the tooltip. The accessible name stays, as `role="img"` hides
 * the letters from screen readers.
 */
export function NewBadge({ size = 'md', hint = newHint }: StageBadgeProps & { hint?: string }) {
  return (
    <span role="img" aria-label="새 항목" {...tooltip(hint)} className={classes(shape, sizes[size], 'bg-emerald-100 text-emerald-800')}>
      NEW
    </span>
  )
}

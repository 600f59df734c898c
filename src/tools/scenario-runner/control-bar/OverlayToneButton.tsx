/*
 * Draws the small buttons of the control bar, in a look chosen by tone. The hint serves as
 * tooltip, and also as accessible name where the content is not plain text.
 */
import type { ReactNode } from 'react'
import { classes } from '~/foundation/kit/classes'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import type { OverlayTone } from './prompt'

/**
 * The Record type makes a new tone without a look a type error.
 */
const looks: Record<OverlayTone, string> = {
  ok: 'bg-emerald-700 text-white hover:bg-emerald-600',
  bad: 'bg-white/10 text-rose-200 hover:bg-white/20',
  plain: 'bg-white/10 text-slate-200 hover:bg-white/20',
}

interface OverlayToneButtonProps {
  tone?: OverlayTone
  /** Its tooltip, and the name of a button that shows only an icon. */
  hint?: string
  onClick(): void
  children: ReactNode
}

/**
 * Text content names the button itself, so the hint then stays a tooltip only. A button with just
 * an icon needs a hint, or it has no name.
 */
export function OverlayToneButton({ tone = 'plain', hint, onClick, children }: OverlayToneButtonProps) {
  return (
    <button
      type="button"
      aria-label={typeof children === 'string' ? undefined : hint}
      {...tooltip(hint)}
      onClick={onClick}
      className={classes(
        'inline-flex h-6.5 shrink-0 items-center rounded-6 px-2 font-semibold text-small transition-colors narrow:h-9 narrow:px-3',
        looks[tone],
      )}
    >
      {children}
    </button>
  )
}

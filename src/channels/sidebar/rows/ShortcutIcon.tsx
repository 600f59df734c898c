/*
 * Draws one button of the shortcut bar: an icon with a count pill laid over it and no visible
 * text. The label therefore goes to the accessible name and the tooltip instead. The button keeps
 * no state, so the caller says whether it is the active one and what a click does.
 */
import type { ReactNode } from 'react'
import { classes } from '~/foundation/kit/classes'
import { CountPill } from '~/foundation/kit/marks/CountPill'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'

interface ShortcutIconProps {
  icon: ReactNode
  label: string
  /**
   * Joins the tooltip only above zero: 3 gives `label · 3`, while 0 leaves the bare label.
   */
  count: number
  active: boolean
  onClick(): void
  scenarioTarget?: string
}

/** The look that every button of the shortcut bar has. */
export const shortcutLook =
  'relative grid h-8 min-w-0 flex-1 place-items-center rounded-6 transition-colors narrow:h-10 **:[svg]:size-4.5 narrow:**:[svg]:size-5'

export function ShortcutIcon({ icon, label, count, active, onClick, scenarioTarget }: ShortcutIconProps) {
  return (
    <button
      type="button"
      aria-label={label}
      aria-current={active ? 'page' : undefined}
      {...tooltip(count > 0 ? `${label} · ${count}` : label)}
      data-scenario-target={scenarioTarget}
      onClick={onClick}
      className={classes(
        shortcutLook,
        active ? 'bg-accent-tint text-accent-ink' : 'text-soft hover:bg-hover hover:text-ink active:bg-press',
      )}
    >
      <span className="relative grid size-6 place-items-center">
        {icon}
        <CountPill count={count} onIcon />
      </span>
    </button>
  )
}

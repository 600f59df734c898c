/*
 * Draws a row of equally wide tab buttons from the items it is given. It keeps no state: the
 * caller decides which tab is active and what a tap does. The active tab is marked with
 * aria-current as well as by colour and weight, so that screen readers learn of it too.
 */
import type { ReactNode } from 'react'
import { classes } from '~/foundation/kit/classes'
import { CountPill } from '~/foundation/kit/marks/CountPill'

interface MobileTabItem {
  /**
   * Also the React key, so it must be unique within the bar.
   */
  key: string
  label: string
  icon: ReactNode
  active: boolean
  onClick(): void
  /**
   * Counts as 0 when left out.
   */
  badge?: number
}

/** The phone's way between the top-level views. */
export function MobileTabBar({ items }: { items: MobileTabItem[] }) {
  return (
    <nav aria-label="주요 화면" className="flex shrink-0 border-line border-t bg-sheet pb-safe-bottom">
      {items.map(({ key, label, icon, active, onClick, badge = 0 }) => (
        <button
          key={key}
          type="button"
          aria-current={active ? 'page' : undefined}
          onClick={onClick}
          className={classes(
            'flex h-13 min-w-0 flex-1 flex-col items-center justify-center text-caption',
            active ? 'font-semibold text-accent-ink' : 'text-soft',
          )}
        >
          <span className="relative grid size-7 place-items-center *:[svg]:size-5">
            {icon}
            <CountPill count={badge} tone="mention" onIcon />
          </span>
          {label}
        </button>
      ))}
    </nav>
  )
}

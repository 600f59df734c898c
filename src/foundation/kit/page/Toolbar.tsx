import type { ReactNode } from 'react'
import { classes } from '../classes'

interface ToolbarProps {
  /** A `SearchField`; the toolbar gives it its width. */
  search?: ReactNode
  /** `FilterSelect`s, `SegmentedTabs`, date fields. */
  children?: ReactNode
  /** How much the list holds, with its unit: "66건". */
  count?: string
  /** Icon buttons at the right end, such as `RefreshButton`. */
  actions?: ReactNode
  className?: string
}

/** The row above a list or table. It wraps where the room runs out. */
export function Toolbar({ search, children, count, actions, className }: ToolbarProps) {
  return (
    <div className={classes('@container flex shrink-0 flex-wrap items-center gap-2', className)}>
      {search && <div className="@lg:max-w-47 min-w-0 grow basis-36 narrow:@max-lg:basis-full">{search}</div>}
      {children}
      {(count || actions) && (
        <div className="ml-auto flex shrink-0 items-center gap-1.5">
          {count && (
            <span role="status" className="text-muted text-small">
              {count}
            </span>
          )}
          {actions}
        </div>
      )}
    </div>
  )
}

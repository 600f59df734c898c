import type { ReactNode } from 'react'
import { classes } from '../classes'

/**
 * A row's small `IconButton`s: shown while the pointer or the focus is in the row or one of their menus is open, and always to
 * fingers. The row needs the class `has-row-controls`, which a `Table`'s rows have. A lone button can take the class `row-control`.
 */
export function RowControls({ className, children }: { className?: string; children: ReactNode }) {
  return <div className={classes('row-control flex shrink-0 items-center gap-0.5', className)}>{children}</div>
}

import type { ReactNode } from 'react'
import { classes } from '../classes'

/** The frame of a tool or built-in page. It fills its place and holds, from the top: `PageHeader`, `PageTabs`, `PageBody`. */
export function Page({ children }: { children: ReactNode }) {
  return <div className="flex h-full min-h-0 min-w-0 flex-col bg-sheet">{children}</div>
}

interface PageBodyProps {
  /** False for what fills the area to its edges and scrolls by itself: `ListDetail`, `LongList`, a canvas. */
  padded?: boolean
  className?: string
  children: ReactNode
}

/** The rest of the page: a scrolling column with the sheet's margins and 12 px between its children. */
export function PageBody({ padded = true, className, children }: PageBodyProps) {
  if (!padded) return <div className={classes('relative min-h-0 flex-1', className)}>{children}</div>
  return (
    <div
      className={classes(
        '@container relative flex min-h-0 flex-1 flex-col gap-3 overflow-y-auto px-5 *:shrink-0 narrow:px-4',
        // Spacers instead of padding, which a table's sticky head would keep its distance from.
        'before:h-1 before:shrink-0 after:h-1 after:shrink-0',
        className,
      )}
    >
      {children}
    </div>
  )
}

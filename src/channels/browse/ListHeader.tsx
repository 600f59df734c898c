import type { ReactNode } from 'react'
import { classes } from '~/foundation/kit/classes'

interface ListHeaderProps {
  icon: ReactNode
  title: string
  /** How many channels there are. */
  count?: string
  /** Above a column beside the content, whose rows begin further left. */
  inColumn?: boolean
  children?: ReactNode
}

/** The head of a page with channels. The desktop host's window can be moved by it. */
export function ListHeader({ icon, title, count, inColumn = false, children }: ListHeaderProps) {
  return (
    <header
      className={classes(
        'flex h-11 shrink-0 items-center gap-2 pr-4 [-webkit-app-region:drag] narrow:h-12 narrow:pl-4',
        inColumn ? 'pl-3.5' : 'pl-5',
      )}
    >
      <div className="flex min-w-0 flex-1 items-center gap-2">
        <div className="flex min-w-0 items-center gap-2 [-webkit-app-region:no-drag]">
          <span className="text-soft *:[svg]:size-4.5">{icon}</span>
          <h1 className="truncate text-ink text-title">{title}</h1>
          {count && <span className="shrink-0 text-muted">{count}</span>}
        </div>
      </div>
      <div className="shrink-0 [-webkit-app-region:no-drag]">{children}</div>
    </header>
  )
}

import type { ReactNode } from 'react'
import { UnderlinedTabs, type UnderlinedTabsProps } from '../tabs/UnderlinedTabs'

interface PageTabsProps<Key extends string> extends Omit<UnderlinedTabsProps<Key>, 'className'> {
  /** What stands at the right end: icon buttons, and last the page's one primary `Button`. */
  children?: ReactNode
}

/** The row of a tool's pages, below its header. */
export function PageTabs<Key extends string>({ children, ...tabs }: PageTabsProps<Key>) {
  return (
    <div className="flex shrink-0 items-end gap-3 px-5 shadow-[inset_0_-1px_var(--color-line)] narrow:px-4">
      <UnderlinedTabs {...tabs} className="flex-1" />
      {children && <div className="flex min-h-9.5 shrink-0 items-center gap-1.5 pb-1.5 narrow:min-h-11 narrow:pb-1">{children}</div>}
    </div>
  )
}

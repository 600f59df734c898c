import type { ReactNode } from 'react'
import { classes } from '~/foundation/kit/classes'

interface SideColumnProps {
  label: string
  /** A strip above the content, in place of a column beside it. */
  isStrip: boolean
  /** What is chosen from: the weeks, the teams. */
  choices: ReactNode
  children: ReactNode
}

/** The layout of both tabs. */
export function SideColumn({ label, isStrip, choices, children }: SideColumnProps) {
  return (
    <div className={classes('flex h-full', isStrip && 'flex-col')}>
      <nav
        aria-label={label}
        className={classes(
          'flex shrink-0 gap-0.5 border-line py-2 *:shrink-0',
          isStrip
            ? 'narrow:scrollbar-none items-center overflow-x-auto border-b px-2 *:mx-0 *:w-auto'
            : 'w-53 flex-col overflow-y-auto border-r',
        )}
      >
        {choices}
      </nav>
      <div className="flex min-h-0 min-w-0 flex-1 flex-col">{children}</div>
    </div>
  )
}

import type { ReactNode } from 'react'

/** The page's scrolling main column. */
export function BoardColumn({ children }: { children: ReactNode }) {
  return <div className="relative h-full space-y-3 overflow-y-auto px-5 py-4 narrow:px-3">{children}</div>
}

/** Balanced columns, more of them in a wider window; fewer where the app's zoom would leave a card under 200 px. */
export function CardColumns({ children }: { children: ReactNode }) {
  return (
    <div className="gap-3 [column-count:1] [column-width:200px] *:mb-3 *:break-inside-avoid sm:[column-count:2] lg:[column-count:3] 2xl:[column-count:4]">
      {children}
    </div>
  )
}

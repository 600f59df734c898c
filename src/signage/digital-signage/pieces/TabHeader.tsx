import type { ReactNode } from 'react'

interface TabHeaderProps {
  title: string
  /** A count or a word on what the tab is for. */
  note?: string
  /** Icon buttons, and last the tab's one primary `Button`. */
  children: ReactNode
}

export function TabHeader({ title, note, children }: TabHeaderProps) {
  return (
    <div className="flex shrink-0 flex-wrap items-center gap-x-2 gap-y-1.5 px-5 pt-3 pb-2 narrow:px-4">
      <h2 className="text-ink text-title">{title}</h2>
      {note && <p className="min-w-0 truncate text-muted text-small">{note}</p>}
      <div className="ml-auto flex flex-wrap items-center gap-1.5">{children}</div>
    </div>
  )
}

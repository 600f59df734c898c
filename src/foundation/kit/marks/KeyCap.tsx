import type { ReactNode } from 'react'

/** A key to press, within a line of text. */
export function KeyCap({ children }: { children: ReactNode }) {
  return <kbd className="rounded-4 border border-line-strong bg-sunken px-1 py-px font-sans text-caption text-soft">{children}</kbd>
}

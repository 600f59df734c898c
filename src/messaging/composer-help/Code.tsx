import type { ReactNode } from 'react'

/** A sample of what can be typed. */
export function Code({ children }: { children: ReactNode }) {
  return <code className="rounded-4 bg-well px-1 py-px font-mono text-[0.92em] text-ink">{children}</code>
}

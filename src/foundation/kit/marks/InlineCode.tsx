import type { ReactNode } from 'react'

/** Code, or a sample of what can be typed, within a line of text. */
export function InlineCode({ children }: { children: ReactNode }) {
  return <code className="rounded-4 bg-well px-1 py-px font-mono text-[0.92em] text-ink">{children}</code>
}

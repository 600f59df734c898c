/*
 * Sets a chart under a heading of one row, in which the title keeps its full width and a subtitle
 * that is too long gets cut off.
 */
import type { ReactNode } from 'react'

interface SectionCardProps {
  title: string
  subtitle?: string
  children: ReactNode
}

/** Frames one chart of a dashboard. */
export function SectionCard({ title, subtitle, children }: SectionCardProps) {
  return (
    <section className="min-w-0 rounded-8 border border-line bg-sheet p-3">
      <header className="mb-3 flex min-w-0 items-baseline gap-2">
        <h3 className="shrink-0 font-semibold text-ink">{title}</h3>
        {subtitle && <span className="truncate text-muted text-small">{subtitle}</span>}
      </header>
      {children}
    </section>
  )
}

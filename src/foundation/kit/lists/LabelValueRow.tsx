import type { ReactNode } from 'react'

/** One fact in a side panel or card, inside a `dl`: its name in a narrow column, what it is beside it. */
export function LabelValueRow({ label, children }: { label: ReactNode; children: ReactNode }) {
  return (
    <div className="flex gap-3 py-1">
      <dt className="w-18 shrink-0 text-muted">{label}</dt>
      <dd className="min-w-0 flex-1 text-ink">{children}</dd>
    </div>
  )
}

import type { ReactNode } from 'react'

/** One section of a bottom sheet, below a line. */
export function SheetSection({ title, children }: { title: string; children: ReactNode }) {
  return (
    <section className="border-line border-t px-4 py-3">
      <h3 className="mb-2 font-semibold text-caption text-muted uppercase tracking-[0.06em]">{title}</h3>
      {children}
    </section>
  )
}

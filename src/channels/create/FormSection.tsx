/*
 * Lays out one titled block of the create form; the title may hold icons besides text.
 */
import type { ReactNode } from 'react'

export function FormSection({ title, children }: { title: ReactNode; children: ReactNode }) {
  return (
    <section className="flex flex-col gap-3">
      <h3 className="flex items-center gap-1.5 font-semibold text-caption text-muted uppercase tracking-[0.06em]">{title}</h3>
      {children}
    </section>
  )
}

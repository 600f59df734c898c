import type { ReactNode } from 'react'

/** Rows that belong together, with a line between them. */
export function SettingsSection({ title, children }: { title?: ReactNode; children: ReactNode }) {
  return (
    <section>
      {title && <h4 className="mb-1 font-semibold text-caption text-muted uppercase tracking-[0.06em]">{title}</h4>}
      <div className="divide-y divide-line *:first:pt-1.5 *:last:pb-1">{children}</div>
    </section>
  )
}

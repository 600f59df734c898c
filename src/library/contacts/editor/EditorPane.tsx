/*
 * Frames a form with a title bar, using the title as both heading and section label. Without
 * onBack there is no back button. The content below must do its own scrolling.
 */
import type { ReactNode } from 'react'
import { BackButton } from '../detail/BackButton'

export function EditorPane({ title, onBack, children }: { title: string; onBack?(): void; children: ReactNode }) {
  return (
    <section aria-label={title} className="flex min-h-0 flex-1 flex-col">
      <div className="flex h-11 shrink-0 items-center gap-1 border-line border-b px-5 narrow:px-4">
        {onBack && <BackButton onClick={onBack} />}
        <h2 className="font-semibold text-ink">{title}</h2>
      </div>
      {children}
    </section>
  )
}

import type { ReactNode } from 'react'

interface ReviewSectionProps {
  title: string
  /** Behind the title. */
  note?: ReactNode
  /** Small buttons at the right end. */
  actions?: ReactNode
  children: ReactNode
}

/** One part of a review, below a line. */
export function ReviewSection({ title, note, actions, children }: ReviewSectionProps) {
  return (
    <fieldset aria-label={title} className="min-w-0 border-line border-t pt-2">
      <div className="mb-2 flex min-h-6.5 flex-wrap items-center gap-x-2">
        <h4 className="font-semibold text-ink">{title}</h4>
        {note}
        <div className="ml-auto flex gap-1">{actions}</div>
      </div>
      {children}
    </fieldset>
  )
}

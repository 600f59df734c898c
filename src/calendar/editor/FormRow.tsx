/*
 * Lays out one labelled row; the fieldset carries the label as its accessible name, so the visible
 * text is hidden from screen readers, which could otherwise announce it twice.
 */
import type { ReactNode } from 'react'

/** A label, and beside it its controls, which wrap. */
export function FormRow({ label, children }: { label: string; children: ReactNode }) {
  return (
    <fieldset aria-label={label} className="flex min-w-0 gap-2">
      <span
        aria-hidden="true"
        className="flex h-8 w-13 shrink-0 items-center whitespace-nowrap font-medium text-small text-soft narrow:h-11"
      >
        {label}
      </span>
      <div className="flex min-w-0 flex-1 flex-wrap items-center gap-1.5">{children}</div>
    </fieldset>
  )
}

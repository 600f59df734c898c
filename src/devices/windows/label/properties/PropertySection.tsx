/*
 * The titled frame that the property sections share, and the props they take.
 */
import type { ReactNode } from 'react'
import type { LabelElement } from '../../../labels/scene/label-scene'

/** What the section of a kind gets. */
export interface SectionProps<Element extends LabelElement> {
  element: Element
  /**
   * Takes the whole element, not just the changed fields, so callers spread the current one first.
   */
  onChange(element: Element): void
}

export function PropertySection({ title, children }: { title: string; children: ReactNode }) {
  return (
    <div className="space-y-2.5 px-4 py-3">
      <h3 className="font-semibold text-caption text-muted">{title}</h3>
      {children}
    </div>
  )
}

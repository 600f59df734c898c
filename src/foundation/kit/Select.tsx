/*
 * Wraps a native select in `Field`, which supplies the label, the error and the attributes that
 * tie them together. The arrow is an overlay that lets presses through to the select.
 */
import { ChevronDown } from 'lucide-react'
import type { ComponentProps } from 'react'
import { Field, type FieldLabels } from './Field'

/** A drop-down list; its options are its children. */
export function Select({ label, error, className, id, ...select }: FieldLabels & ComponentProps<'select'>) {
  // `className` goes to the field's outer box. `attributes` is spread last, so the field's id and
  // error attributes win over the caller's.
  return (
    <Field label={label} error={error} id={id} className={className}>
      {(attributes) => (
        <div className="relative">
          <select {...select} {...attributes} className="field w-full cursor-pointer appearance-none pr-8" />
          <ChevronDown size={16} className="pointer-events-none absolute top-1/2 right-2.5 -translate-y-1/2 text-muted" />
        </div>
      )}
    </Field>
  )
}

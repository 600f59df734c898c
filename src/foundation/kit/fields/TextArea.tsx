import type { ComponentProps } from 'react'
import { Field, type FieldLabels } from './Field'

/** Several lines of text; `rows` gives the height. */
export function TextArea({ label, hint, error, className, id, rows = 4, ...input }: FieldLabels & ComponentProps<'textarea'>) {
  return (
    <Field label={label} hint={hint} error={error} id={id} className={className}>
      {(attributes) => <textarea {...input} {...attributes} rows={rows} className="field field-tall" />}
    </Field>
  )
}

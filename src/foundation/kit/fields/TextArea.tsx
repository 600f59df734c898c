import type { ComponentProps } from 'react'
import { Field, type FieldLabels } from './Field'
import { focusAtEnd } from './focus-at-end'

/** Several lines of text; `rows` gives the height. With `autoFocus` a text that is kept is written on at its end. */
export function TextArea({ label, hint, error, className, id, rows = 4, ...input }: FieldLabels & ComponentProps<'textarea'>) {
  return (
    <Field label={label} hint={hint} error={error} id={id} className={className}>
      {(attributes) => (
        <textarea ref={input.autoFocus ? focusAtEnd : undefined} {...input} {...attributes} rows={rows} className="field field-tall" />
      )}
    </Field>
  )
}

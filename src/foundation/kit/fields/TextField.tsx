import type { ComponentProps, ReactNode } from 'react'
import { classes } from '../classes'
import { Field, type FieldLabels } from './Field'

interface TextFieldProps extends FieldLabels, ComponentProps<'input'> {
  /** An icon before the text. */
  startElement?: ReactNode
  /** An icon or button after the text. */
  endElement?: ReactNode
  /** On the tinted frame a field is filled instead of edged. */
  onFrame?: boolean
}

/** One line of text. `className` styles the whole piece, label included. */
export function TextField({ label, hint, error, startElement, endElement, onFrame = false, className, id, ...input }: TextFieldProps) {
  return (
    <Field label={label} hint={hint} error={error} id={id} className={className}>
      {(attributes) => (
        <div className={classes('field', onFrame && 'field-on-frame')}>
          {startElement && <span className="shrink-0 text-muted">{startElement}</span>}
          <input {...input} {...attributes} className="h-full min-w-0 flex-1 bg-transparent outline-none" />
          {endElement && <span className="-mr-1 flex shrink-0 items-center text-muted">{endElement}</span>}
        </div>
      )}
    </Field>
  )
}

import { type ComponentProps, type ReactNode, useId } from 'react'
import { classes } from './classes'

interface TextFieldProps extends ComponentProps<'input'> {
  /** Stands above the field. A field without one needs `aria-label`. */
  label?: string
  /** The reason why the content won't do, shown below. */
  error?: string
  /** An icon before the text. */
  startElement?: ReactNode
  /** An icon or button after the text. */
  endElement?: ReactNode
  /** On the tinted frame a field is filled instead of edged. */
  onFrame?: boolean
}

/** One line of text. `className` styles the whole piece, label included. */
export function TextField({ label, error, startElement, endElement, onFrame = false, className, id, ...input }: TextFieldProps) {
  const ownId = useId()
  const inputId = id ?? ownId
  return (
    <div className={classes('min-w-0', className)}>
      {label && (
        <label htmlFor={inputId} className="mb-1 block font-medium text-small text-soft">
          {label}
        </label>
      )}
      <div className={classes('field', onFrame && 'field-on-frame')} data-invalid={error ? '' : undefined}>
        {startElement && <span className="shrink-0 text-muted">{startElement}</span>}
        <input
          {...input}
          id={inputId}
          aria-invalid={error ? true : undefined}
          aria-describedby={error ? `${inputId}-error` : undefined}
          className="h-full min-w-0 flex-1 bg-transparent outline-none"
        />
        {endElement}
      </div>
      {error && (
        <p id={`${inputId}-error`} className="mt-1 text-rose-700 text-small">
          {error}
        </p>
      )}
    </div>
  )
}

import { type ReactNode, useId } from 'react'
import { classes } from '../classes'

export interface FieldLabels {
  /** Stands above the field. A field without one needs `aria-label`. */
  label?: ReactNode
  /** What the content is for, shown below. */
  hint?: string
  /** The reason why the content won't do, shown in place of the hint. */
  error?: string
}

interface FieldProps extends FieldLabels {
  id?: string
  className?: string
  /** The input's attributes that tie it to label and reason. */
  children(attributes: { id: string; 'aria-invalid'?: true; 'aria-describedby'?: string }): ReactNode
}

/** In the page's own face also where the field itself is monospaced. */
const labelLook = 'mb-1 block font-medium font-sans text-small text-soft'

/** Label above, hint or reason below: what every kind of field shares. */
export function Field({ label, hint, error, id, className, children }: FieldProps) {
  const ownId = useId()
  const inputId = id ?? ownId
  const noteId = `${inputId}-note`
  const note = error || hint
  return (
    <div className={classes('min-w-0', className)}>
      {label && (
        <label htmlFor={inputId} className={labelLook}>
          {label}
        </label>
      )}
      {children({ id: inputId, ...(error && { 'aria-invalid': true }), ...(note && { 'aria-describedby': noteId }) })}
      {note && (
        <p id={noteId} className={classes('mt-1 text-small', error ? 'text-rose-700' : 'text-muted')}>
          {note}
        </p>
      )}
    </div>
  )
}

/** The label of a form's field that is no single input: a picker, a row of choices. */
export function FieldGroup({ label, className, children }: { label: ReactNode; className?: string; children: ReactNode }) {
  return (
    <fieldset className={classes('min-w-0', className)}>
      <legend className={labelLook}>{label}</legend>
      {children}
    </fieldset>
  )
}

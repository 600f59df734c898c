import { type ReactNode, useId } from 'react'
import { classes } from './classes'

export interface FieldLabels {
  /** Stands above the field. A field without one needs `aria-label`. */
  label?: string
  /** The reason why the content won't do, shown below. */
  error?: string
}

interface FieldProps extends FieldLabels {
  id?: string
  className?: string
  /** The input's attributes that tie it to label and reason. */
  children(attributes: { id: string; 'aria-invalid'?: true; 'aria-describedby'?: string }): ReactNode
}

/** Label above, reason below: what every kind of field shares. */
export function Field({ label, error, id, className, children }: FieldProps) {
  const ownId = useId()
  const inputId = id ?? ownId
  const reasonId = `${inputId}-error`
  return (
    <div className={classes('min-w-0', className)}>
      {label && (
        <label htmlFor={inputId} className="mb-1 block font-medium text-small text-soft">
          {label}
        </label>
      )}
      {children(error ? { id: inputId, 'aria-invalid': true, 'aria-describedby': reasonId } : { id: inputId })}
      {error && (
        <p id={reasonId} className="mt-1 text-rose-700 text-small">
          {error}
        </p>
      )}
    </div>
  )
}

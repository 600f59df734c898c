import { type ReactNode, useId } from 'react'
import { classes } from '../classes'

interface RadioGroupProps<Value extends string> {
  /** Stands above the choices. A group without one needs `aria-label`. */
  label?: string
  'aria-label'?: string
  options: readonly { value: Value; label: ReactNode; hint?: string }[]
  /** Null while nothing is chosen. */
  value: Value | null
  onChange(value: NoInfer<Value>): void
  /** Side by side instead of one below the other. */
  inline?: boolean
}

/** One of a few choices in a form. Many take a `SelectField`, a filter takes `SegmentedTabs`. */
export function RadioGroup<Value extends string>({ label, options, value, onChange, inline = false, ...group }: RadioGroupProps<Value>) {
  const name = useId()
  return (
    <fieldset {...group} className="min-w-0">
      {label && <legend className="mb-1 font-medium text-small text-soft">{label}</legend>}
      <div className={classes('flex', inline ? 'flex-wrap gap-x-4' : 'flex-col')}>
        {options.map((option) => (
          <label key={option.value} className="flex cursor-pointer gap-2 py-1.5 narrow:py-3">
            <input
              type="radio"
              name={name}
              checked={option.value === value}
              onChange={() => onChange(option.value)}
              className="radio mt-0.5"
            />
            <span className="min-w-0 grow">
              {option.label}
              {option.hint && <span className="block text-muted text-small">{option.hint}</span>}
            </span>
          </label>
        ))}
      </div>
    </fieldset>
  )
}

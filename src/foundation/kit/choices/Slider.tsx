import type { ComponentProps, CSSProperties } from 'react'
import { Field, type FieldLabels } from '../fields/Field'

interface SliderProps extends FieldLabels, Omit<ComponentProps<'input'>, 'value' | 'onChange' | 'type' | 'min' | 'max' | 'step'> {
  value: number
  /** Called all along a drag. */
  onChange(value: number): void
  min?: number
  max?: number
  step?: number
  /** The value as it is to be read, shown at the right: "80%". */
  valueText?: string
}

/** A value on a range, where the feel matters more than the figure. */
export function Slider(props: SliderProps) {
  const { value, onChange, min = 0, max = 100, valueText, label, hint, error, id, className, ...input } = props
  const style: CSSProperties & { '--filled': string } = { '--filled': `${max > min ? ((value - min) / (max - min)) * 100 : 0}%` }
  return (
    <Field label={label} hint={hint} error={error} id={id} className={className}>
      {(attributes) => (
        <div className="flex items-center gap-2">
          <input
            {...input}
            {...attributes}
            type="range"
            min={min}
            max={max}
            value={value}
            aria-valuetext={valueText}
            onChange={(event) => onChange(event.target.valueAsNumber)}
            className="slider"
            style={style}
          />
          {valueText && <span className="min-w-9 shrink-0 text-right text-small text-soft">{valueText}</span>}
        </div>
      )}
    </Field>
  )
}

import { NumberField } from '~/foundation/kit/fields/NumberField'

interface ClampedNumberFieldProps {
  label: string
  value: number
  min: number
  max: number
  step: number
  onChange(value: number): void
}

/** A number that applies while it is typed. An emptied field stands for the least. */
export function ClampedNumberField({ value, min, onChange, step, ...field }: ClampedNumberFieldProps) {
  // A drag leaves long fractions, of which nobody reads more than this.
  const shown = Number((Number.isFinite(value) ? value : 0).toFixed(2))
  return (
    <NumberField
      {...field}
      actsAtOnce
      min={min}
      step={step}
      decimals={step < 1 ? 2 : 0}
      value={shown}
      onChange={(typed) => onChange(typed ?? min)}
    />
  )
}

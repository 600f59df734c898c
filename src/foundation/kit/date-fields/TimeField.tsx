import { Clock } from 'lucide-react'
import { TextField } from '../fields/TextField'
import type { TypedFieldProps } from '../fields/typed-value'
import { PickerButton } from './PickerButton'
import { TimePicker } from './TimePicker'
import { isWithin, type Limits, minutesOfTime, readTime, timeOfMinutes, typedWithin } from './typed-dates'
import { useTypedDate } from './use-typed-date'

interface TimeFieldProps extends TypedFieldProps, Limits {
  /** "15:30" (`formatHm`), or empty for none. `min` and `max` have the same form. */
  value: string
  /** Gets a real time within the limits, or "" when the field is emptied. */
  onChange(time: string): void
  /** Between the times of the list, and for the arrow keys. Any minute can be typed. */
  stepMinutes?: number
}

/** A 24-hour time, typed ("930", "오후 3시") or picked from a list. In a row give it `className="w-24"`. */
export function TimeField({ value, onChange, min, max, stepMinutes = 30, onBlur, onKeyDown, ...field }: TimeFieldProps) {
  const isOffered = (time: string) => isWithin(time, { min, max })
  const { field: input, pick } = useTypedDate({
    value,
    onChange,
    onBlur,
    onKeyDown,
    format: (time) => time,
    parse: typedWithin({ min, max }, 4, readTime),
    step: (from, direction) => {
      const next = from ? timeOfMinutes(minutesOfTime(from) + direction * stepMinutes) : min || '09:00'
      return isOffered(next) ? next : from
    },
  })
  return (
    <TextField
      placeholder="HH:MM"
      inputMode="numeric"
      {...field}
      {...input}
      endElement={
        <PickerButton label="목록에서 고르기" icon={<Clock />} disabled={field.disabled || field.readOnly}>
          {(close) => (
            <TimePicker
              takesFocus
              value={value}
              stepMinutes={stepMinutes}
              isOffered={isOffered}
              className="max-h-66"
              onPick={(time) => {
                pick(time)
                close()
              }}
            />
          )}
        </PickerButton>
      }
    />
  )
}

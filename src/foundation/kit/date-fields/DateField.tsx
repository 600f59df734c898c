import { addDays, toYmd } from '~/foundation/dates/local-days'
import { TextField } from '../fields/TextField'
import { type TypedFieldProps, useTypedText } from '../fields/typed-value'
import { DayPicker } from './DayPicker'
import { PickerButton } from './PickerButton'
import { dayOf, isWithin, type Limits, readDay, typedWithin } from './typed-dates'

interface DateFieldProps extends TypedFieldProps, Limits {
  /** "2026-03-12" (`toYmd`), or empty for none. `min` and `max` have the same form. */
  value: string
  /** Gets a real day within the limits, or "" when the field is emptied; never a half-typed text. */
  onChange(day: string): void
  /** For days that have passed, as of receipts and in filters: a day without a year is the last such day. */
  looksBack?: boolean
  /** A day without a year is the first such day from this one on. At the end of a period, give it the beginning. */
  since?: string
}

/** A day, typed ("20260312", "3/12", "내일") or picked from a month. In a toolbar give it `className="w-36"`. */
export function DateField({ value, onChange, min, max, looksBack, since, onBlur, onKeyDown, ...field }: DateFieldProps) {
  const { input, pick } = useTypedText({
    value,
    onChange,
    onBlur,
    onKeyDown,
    unreadAs: '날짜나 시각을',
    format: (day) => day,
    parse: typedWithin({ min, max }, 8, (text) => readDay(text, { day: value, looksBack, since })),
    step: (from, direction) => {
      const next = toYmd(from ? addDays(dayOf(from), direction) : new Date())
      return isWithin(next, { min, max }) ? next : from
    },
  })
  return (
    <TextField
      placeholder="YYYY-MM-DD"
      inputMode="numeric"
      {...field}
      {...input}
      endElement={
        <PickerButton disabled={field.disabled || field.readOnly}>
          {(close) => (
            <DayPicker
              value={value}
              min={min}
              max={max}
              onPick={(day) => {
                pick(day)
                close()
              }}
            />
          )}
        </PickerButton>
      }
    />
  )
}

import { toYmd } from '~/foundation/dates/local-days'
import { TextField } from '../fields/TextField'
import { type TypedFieldProps, useTypedText } from '../fields/typed-value'
import { DayPicker } from './DayPicker'
import { PickerButton } from './PickerButton'
import { TimePicker } from './TimePicker'
import { isWithin, type Limits, readDayAndTime, typedWithin } from './typed-dates'

interface DateTimeFieldProps extends TypedFieldProps, Limits {
  /** Local time as "2026-03-12T15:00" (`toDatetimeLocal`; `new Date` reads it), or empty for none. `min` and `max` have the same form. */
  value: string
  /** Gets a real moment within the limits, or "" when the field is emptied. */
  onChange(moment: string): void
  /** The time of a day that is given without one while the field is empty. */
  defaultTime?: string
}

/** A day with its time, shown as "2026-03-12 15:00"; typed ("내일 오후 3시", or "14:30" on the same day) or picked. */
export function DateTimeField(props: DateTimeFieldProps) {
  const { value, onChange, min, max, defaultTime = '09:00', onBlur, onKeyDown, ...field } = props
  const day = value.slice(0, 10)
  const time = value.slice(11, 16)
  const usualTime = time || defaultTime
  const { input, pick } = useTypedText({
    value,
    onChange,
    onBlur,
    onKeyDown,
    unreadAs: '날짜나 시각을',
    format: (moment) => moment.replace('T', ' '),
    parse: typedWithin({ min, max }, 12, (text) => readDayAndTime(text, usualTime, { day })),
  })
  const at = (picked: string) => `${day || toYmd(new Date())}T${picked}`
  const pickDay = (picked: string) => {
    const moment = `${picked}T${usualTime}`
    if (min && moment < min) pick(min)
    else pick(max && moment > max ? max : moment)
  }
  return (
    <TextField
      placeholder="YYYY-MM-DD HH:MM"
      {...field}
      {...input}
      endElement={
        <PickerButton disabled={field.disabled || field.readOnly}>
          {(close) => (
            <div className="flex">
              <DayPicker value={day} min={min?.slice(0, 10)} max={max?.slice(0, 10)} onPick={pickDay} />
              <TimePicker
                value={time}
                isOffered={(picked) => isWithin(at(picked), { min, max })}
                className="max-h-66 shrink-0 border-line border-l narrow:max-h-86"
                onPick={(picked) => {
                  pick(at(picked))
                  close()
                }}
              />
            </div>
          )}
        </PickerButton>
      }
    />
  )
}

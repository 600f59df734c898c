/*
 * Draws the inputs for a repeating event: frequency, interval, weekdays and ending. They hold no
 * state of their own: each shows a part of the `RecurrenceForm` it is given and answers a change
 * with a whole new form, which the parent has to pass back in. Values that the current choice
 * doesn't use stay in the form, and `ruleOfForm` leaves them out when the rule is made.
 */
import { weekdayLabels } from '~/foundation/dates/labels'
import { toggled } from '~/foundation/kit/choices/toggled'
import { classes } from '~/foundation/kit/classes'
import { DateField } from '~/foundation/kit/date-fields/DateField'
import { NumberField } from '~/foundation/kit/fields/NumberField'
import { optionsOf } from '~/foundation/kit/fields/options'
import { SelectField } from '~/foundation/kit/fields/SelectField'
import { oneOf } from '~/platform/bridge/json-fields'
import { recurrenceFrequencies } from '~/platform/bridge/tool-records/calendar'
import { mostOccurrences, type RecurrenceEnding, type RecurrenceForm, recurrenceEndings } from './recurrence-form'
import { recurrenceFreqLabels, recurrenceUnitLabels } from './summary'

/** The fields of a rule. The event editor and the cards under messages lay them out, and word them, each in their own way. */
interface RecurrenceFieldProps {
  form: RecurrenceForm
  onChange(form: RecurrenceForm): void
  disabled?: boolean
}

/**
 * The empty option stands for no repetition. Its value is none of the frequencies, so it ends up
 * as the empty `freq` for which `ruleOfForm` gives null. Interval, weekdays and ending are carried
 * over, so choosing a frequency again brings them back.
 */
export function FrequencyField({ form, onChange, disabled, noneLabel }: RecurrenceFieldProps & { noneLabel: string }) {
  return (
    <SelectField
      aria-label="반복"
      value={form.freq}
      disabled={disabled}
      onChange={(event) => onChange({ ...form, freq: oneOf(recurrenceFrequencies)(event.target.value) ?? '' })}
    >
      <option value="">{noneLabel}</option>
      {optionsOf(recurrenceFrequencies.map((freq) => [freq, recurrenceFreqLabels[freq]]))}
    </SelectField>
  )
}

/**
 * Without a frequency there is nothing to count, so the field is disabled and has no unit. A field
 * without a number reports 1, which keeps `interval` a number at all times. The upper limit is the
 * caller's; `ruleOfForm` applies one only if it is given one as well.
 */
export function IntervalField({ form, onChange, disabled, max }: RecurrenceFieldProps & { max: number }) {
  return (
    <NumberField
      aria-label="반복 간격"
      className="w-28"
      value={form.interval}
      min={1}
      max={max}
      unit={form.freq ? `${recurrenceUnitLabels[form.freq]}마다` : undefined}
      disabled={disabled || !form.freq}
      onChange={(interval) => onChange({ ...form, interval: interval ?? 1 })}
    />
  )
}

/** Nothing unless the rule is weekly. */
export function WeekdayToggles({ form, onChange, disabled }: RecurrenceFieldProps) {
  // Only the buttons go: the chosen weekdays stay in the form and are there again when the rule
  // turns weekly.
  if (form.freq !== 'WEEKLY') return null
  return (
    <fieldset aria-label="반복 요일" disabled={disabled} className="flex min-w-0 gap-1 disabled:opacity-50">
      {weekdayLabels.map((letter, weekday) => {
        // The place in `weekdayLabels` is the weekday's number as `getDay` counts it, from 0 for
        // Sunday. A press also sets `startWeekday` to null, which stops `withStart` from moving
        // the weekdays. A form for a Monday start holds [1]; after Wednesday is pressed it holds 1
        // and 3, and moving the start to Tuesday no longer changes them. The last weekday can be
        // switched off too, and then `ruleOfForm` names none.
        const isChosen = form.weekdays.includes(weekday)
        return (
          <button
            key={letter}
            type="button"
            aria-pressed={isChosen}
            onClick={() => onChange({ ...form, weekdays: toggled(form.weekdays, weekday), startWeekday: null })}
            className={classes(
              'size-7 rounded-full font-medium text-small transition-colors narrow:size-9',
              isChosen ? 'bg-accent text-white' : 'bg-well text-soft enabled:hover:bg-line',
            )}
          >
            {letter}
          </button>
        )
      })}
    </fieldset>
  )
}

/** The choice of an ending, followed by its date or count. */
export function EndingFields({ form, onChange, disabled, labels }: RecurrenceFieldProps & { labels: Record<RecurrenceEnding, string> }) {
  // Switching the ending changes `ending` alone, so a date survives a detour through the count and
  // back. A value outside the known endings falls back to 'never', and a count without a number to
  // 1.
  return (
    <>
      <SelectField
        aria-label="반복 종료"
        value={form.ending}
        disabled={disabled}
        onChange={(event) => onChange({ ...form, ending: oneOf(recurrenceEndings)(event.target.value) ?? 'never' })}
      >
        {optionsOf(recurrenceEndings.map((ending) => [ending, labels[ending]]))}
      </SelectField>
      {form.ending === 'until' && (
        <DateField
          aria-label="반복 종료일"
          className="w-36 narrow:w-40"
          value={form.untilDate}
          disabled={disabled}
          onChange={(untilDate) => onChange({ ...form, untilDate })}
        />
      )}
      {form.ending === 'count' && (
        <NumberField
          aria-label="반복 횟수"
          className="w-22"
          value={form.count}
          min={1}
          max={mostOccurrences}
          unit="회"
          disabled={disabled}
          onChange={(count) => onChange({ ...form, count: count ?? 1 })}
        />
      )}
    </>
  )
}

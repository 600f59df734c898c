import { clamp } from '~/foundation/geometry/clamp'
import type { RecurrenceFrequency, RecurrenceRule } from '~/platform/bridge/tool-records/calendar'
import { dayPart, toFieldTime } from '../events/field-time'

export const recurrenceEndings = ['never', 'until', 'count'] as const
export type RecurrenceEnding = (typeof recurrenceEndings)[number]

/** The most occurrences that a form offers. */
export const mostOccurrences = 730

/** A rule as a form holds it: what the chosen frequency and ending don't use is kept, so that switching back loses nothing. */
export interface RecurrenceForm {
  /** Empty for an event that doesn't repeat. */
  freq: RecurrenceFrequency | ''
  interval: number
  weekdays: number[]
  ending: RecurrenceEnding
  /** "2026-12-31", or empty. */
  untilDate: string
  count: number
}

function endingOf(rule: RecurrenceRule | null | undefined): RecurrenceEnding {
  if (rule?.count) return 'count'
  return rule?.until ? 'until' : 'never'
}

export function recurrenceFormOf(rule: RecurrenceRule | null | undefined, defaultWeekdays: number[] = []): RecurrenceForm {
  return {
    freq: rule?.freq ?? '',
    interval: rule?.interval || 1,
    weekdays: rule?.byweekday ?? defaultWeekdays,
    ending: endingOf(rule),
    untilDate: dayPart(toFieldTime(rule?.until)),
    count: rule?.count || 10,
  }
}

const wholeUpTo = (value: number, most: number) => clamp(Math.trunc(value) || 1, 1, most)

/** Without limits, numbers beyond what the fields offer stay as they are: a rule made elsewhere may have them. */
export function ruleOfForm(form: RecurrenceForm, most = { interval: Infinity, count: Infinity }): RecurrenceRule | null {
  if (!form.freq) return null
  const namesWeekdays = form.freq === 'WEEKLY' && form.weekdays.length > 0
  return {
    freq: form.freq,
    interval: wholeUpTo(form.interval, most.interval),
    ...(namesWeekdays && { byweekday: form.weekdays.toSorted((a, b) => a - b) }),
    count: form.ending === 'count' ? wholeUpTo(form.count, most.count) : null,
    until: form.ending === 'until' && form.untilDate ? new Date(`${form.untilDate}T23:59:59`).toISOString() : null,
  }
}

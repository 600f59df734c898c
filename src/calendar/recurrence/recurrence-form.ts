import { clamp } from '~/foundation/geometry/clamp'
import type { RecurrenceFrequency, RecurrenceRule } from '~/platform/bridge/tool-records/calendar'
import { dayPart, toFieldTime } from '../events/field-time'
import { ruleOnDevice } from './korean-weekdays'

export const recurrenceEndings = ['never', 'until', 'count'] as const
export type RecurrenceEnding = (typeof recurrenceEndings)[number]

/** The most occurrences that a form offers. */
export const mostOccurrences = 730

/** A rule as a form holds it: what the chosen frequency and ending don't use is kept, so that switching back loses nothing. */
export interface RecurrenceForm {
  /** Empty for an event that doesn't repeat. */
  freq: RecurrenceFrequency | ''
  interval: number
  /** Those of this device. */
  weekdays: number[]
  /** The weekday of the start that they were set for; null once the user has chosen them. */
  startWeekday: number | null
  ending: RecurrenceEnding
  /** "2026-12-31", or empty. */
  untilDate: string
  /** The exact end that the date was loaded from. */
  until: string | null
  count: number
}

function endingOf(rule: RecurrenceRule | null): RecurrenceEnding {
  if (rule?.count) return 'count'
  return rule?.until ? 'until' : 'never'
}

/** Null while the start can't be read. */
function weekdayOf(start: string | null): number | null {
  const weekday = new Date(start ?? Number.NaN).getDay()
  return Number.isNaN(weekday) ? null : weekday
}

export function recurrenceFormOf(rule: RecurrenceRule | null, start: string | null, stored?: string): RecurrenceForm {
  const startWeekday = weekdayOf(start)
  return {
    freq: rule?.freq ?? '',
    interval: rule?.interval || 1,
    weekdays: ruleOnDevice(rule, start, stored)?.byweekday ?? (startWeekday === null ? [] : [startWeekday]),
    startWeekday,
    ending: endingOf(rule),
    untilDate: dayPart(toFieldTime(rule?.until)),
    until: rule?.until ?? null,
    count: rule?.count || 10,
  }
}

/** Until the user chooses weekdays, that of the start moves along with it. */
export function withStart(form: RecurrenceForm, start: string): RecurrenceForm {
  const before = form.startWeekday
  const now = weekdayOf(start)
  if (before === null || now === null || now === before) return form
  return { ...form, startWeekday: now, weekdays: [...new Set(form.weekdays.map((weekday) => (weekday === before ? now : weekday)))] }
}

const wholeUpTo = (value: number, most: number) => clamp(Math.trunc(value) || 1, 1, most)

/** The end of the chosen day here. A date that nobody has changed keeps its exact end, which may have been set elsewhere. */
function untilOf({ ending, untilDate, until }: RecurrenceForm): string | null {
  if (ending !== 'until' || !untilDate) return null
  return until && dayPart(toFieldTime(until)) === untilDate ? until : new Date(`${untilDate}T23:59:59`).toISOString()
}

/**
 * The rule with the weekdays of this device; `ruleOnServer` makes it fit to be sent. Without limits, numbers beyond what the
 * fields offer stay as they are: a rule made elsewhere may have them.
 */
export function ruleOfForm(form: RecurrenceForm, most = { interval: Infinity, count: Infinity }): RecurrenceRule | null {
  if (!form.freq) return null
  const namesWeekdays = form.freq === 'WEEKLY' && form.weekdays.length > 0
  return {
    freq: form.freq,
    interval: wholeUpTo(form.interval, most.interval),
    ...(namesWeekdays && { byweekday: form.weekdays.toSorted((a, b) => a - b) }),
    count: form.ending === 'count' ? wholeUpTo(form.count, most.count) : null,
    until: untilOf(form),
  }
}

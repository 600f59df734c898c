/*
 * Turns an event and its repeat rule into concrete start times. The rule is written as RRULE text
 * anchored at the event's start in Seoul and handed to an RRuleTemporal, which is kept per event
 * object and expanded on demand. Deleted days are not part of that text; they are filtered out
 * after the expansion. An event without a rule bypasses the expander and has its own start as its
 * one occurrence.
 */
import { RRuleTemporal } from 'rrule-temporal'
import type { RecurrenceRule } from '~/platform/bridge/tool-records/calendar'
import { dayMs, seoulDateTime, seoulDay, seoulMidnight } from '../../../company/seoul-time'
import type { Series } from './records'

const weekdayCodes = ['SU', 'MO', 'TU', 'WE', 'TH', 'FR', 'SA']

const withoutSeparators = (text: string) => text.replaceAll(/[-:]/g, '')

/** "20260305T153000", in Seoul. */
export const localStamp = (time: number) => withoutSeparators(seoulDateTime(time))
export const dateStamp = (time: number) => withoutSeparators(seoulDay(time))
export const utcStamp = (time: number) => `${withoutSeparators(new Date(time).toISOString().slice(0, 19))}Z`

/** The rule as the value of an RRULE; `stamp` writes its end. */
export function ruleText({ freq, interval, byweekday, bymonthday, count, until }: RecurrenceRule, stamp = utcStamp): string {
  const parts = [
    `FREQ=${freq}`,
    `INTERVAL=${interval}`,
    'WKST=SU',
    byweekday && `BYDAY=${byweekday.map((day) => weekdayCodes[day]).join(',')}`,
    bymonthday && `BYMONTHDAY=${bymonthday.join(',')}`,
    count && `COUNT=${count}`,
    until && `UNTIL=${stamp(Date.parse(until))}`,
  ]
  // Parts that are null or undefined drop out here, so a rule with neither count nor until has no
  // end.
  return parts.filter(Boolean).join(';')
}

/**
 * Keyed by the event object itself, so a replaced event gets a new expander and the old one can be
 * collected. Changing the start or rule of an event in place would leave a stale expander here.
 */
const expanders = new WeakMap<Series, RRuleTemporal>()

function expanderOf(series: Series, rule: RecurrenceRule): RRuleTemporal {
  const expander =
    expanders.get(series) ??
    new RRuleTemporal({ rruleString: `DTSTART;TZID=Asia/Seoul:${localStamp(series.start)}\nRRULE:${ruleText(rule)}` })
  expanders.set(series, expander)
  return expander
}

const isSkipped = (series: Series, start: number) => series.skippedDays.includes(seoulDay(start))

/** The starts of the occurrences that reach into the period, which does not include `to`. */
export function startsBetween(series: Series, from: number, to: number): number[] {
  const length = series.end - series.start
  // An occurrence from 9:00 to 10:00 does not reach into a period from 10:00, but one from 9:30 to
  // 10:30 does. The first comparison also admits an event of no length that starts exactly at
  // `from`.
  const reachesIn = (start: number) => start < to && (start >= from || start + length > from)
  if (!series.rule) return [series.start].filter(reachesIn)
  if (series.start >= to) return []
  // The search begins one event length early to catch occurrences already running at `from`. It
  // includes its bounds, so reachesIn has to remove a start at `to` or one that ends exactly at
  // `from`.
  return expanderOf(series, series.rule)
    .between(new Date(Math.max(from - length, series.start)), new Date(to), true)
    .map((start) => start.epochMilliseconds)
    .filter((start) => reachesIn(start) && !isSkipped(series, start))
}

/** The first start later than `after`; without it, the first of all. */
export function nextStart(series: Series, after = series.start - 1): number | undefined {
  if (!series.rule) return series.start > after ? series.start : undefined
  const start = expanderOf(series, series.rule).next(new Date(after))?.epochMilliseconds
  // A deleted occurrence becomes the new `after`, so the search moves on until it finds a day that
  // was kept or the rule ends.
  return start !== undefined && isSkipped(series, start) ? nextStart(series, start) : start
}

/** When the occurrence of that day ("2026-03-05") starts, if there is one. */
export function startOnDay(series: Series, day: string): number | undefined {
  const time = Date.parse(day)
  if (Number.isNaN(time)) return undefined
  // A bare date parses as midnight UTC, which is 9:00 in Seoul on the same day, so this yields the
  // right Seoul midnight.
  const midnight = seoulMidnight(time)
  // An occurrence that began the evening before also reaches into this day, so the start's own day
  // is compared.
  return startsBetween(series, midnight, midnight + dayMs).find((start) => seoulDay(start) === day)
}

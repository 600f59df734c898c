import { hourMs } from '~/foundation/dates/durations'
import type { RecurrenceRule } from '~/platform/bridge/tool-records/calendar'

/*
 * The server repeats events in Korean time, and so counts the weekdays of a rule. Abroad they can be others: what is on
 * Monday evening in New York is on Tuesday in Seoul. Whole days have the same dates everywhere, so their start here can be
 * another than the one that is `stored`.
 */

const koreanWeekday = (time: Date) => new Date(time.getTime() + 9 * hourMs).getUTCDay()

function moveWeekdays(rule: RecurrenceRule | null, direction: 1 | -1, start: string | null, stored = start): RecurrenceRule | null {
  const daysAhead = koreanWeekday(new Date(stored ?? Number.NaN)) - new Date(start ?? Number.NaN).getDay()
  if (!rule?.byweekday || !daysAhead) return rule
  return { ...rule, byweekday: rule.byweekday.map((weekday) => (weekday + direction * daysAhead + 7) % 7) }
}

/** A rule of the server for an event that starts then, with the weekdays that it falls on here. */
export const ruleOnDevice = (rule: RecurrenceRule | null, start: string | null, stored?: string) => moveWeekdays(rule, -1, start, stored)

/** A rule with the weekdays of this device, as the server has to get it. */
export const ruleOnServer = (rule: RecurrenceRule | null, start: string | null, stored?: string) => moveWeekdays(rule, 1, start, stored)

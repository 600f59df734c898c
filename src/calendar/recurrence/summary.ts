/*
 * Words a recurrence rule as one short Korean line: the pace, the days if the rule names some, and
 * the ending. Rules can come from elsewhere, so numbers out of range and unreadable dates are left
 * out rather than shown.
 */
import { weekdayLabels } from '~/foundation/dates/labels'
import { toYmd } from '~/foundation/dates/local-days'
import type { RecurrenceFrequency, RecurrenceRule } from '~/platform/bridge/tool-records/calendar'

export const recurrenceFreqLabels: Record<RecurrenceFrequency, string> = { DAILY: '매일', WEEKLY: '매주', MONTHLY: '매월', YEARLY: '매년' }
export const recurrenceUnitLabels: Record<RecurrenceFrequency, string> = { DAILY: '일', WEEKLY: '주', MONTHLY: '개월', YEARLY: '년' }

export const isRecurring = (rule: RecurrenceRule | null | undefined): rule is RecurrenceRule => Boolean(rule?.freq)

/** "2026. 12. 31까지" */
function formatUntilDate(until: string): string {
  const date = new Date(until)
  return Number.isNaN(date.getTime()) ? '' : `${toYmd(date).replaceAll('-', '. ')}까지`
}

/**
 * Also keeps the lookup in `weekdayLabels` within its seven entries. It gives a new array, so
 * sorting the result leaves the rule's own list as it was.
 */
const wholeNumbersWithin = (values: number[] | null | undefined, least: number, most: number) =>
  (values ?? []).filter((value) => Number.isInteger(value) && value >= least && value <= most)

function formatDays({ freq, byweekday, bymonthday }: RecurrenceRule): string {
  if (freq === 'WEEKLY') {
    const weekdays = wholeNumbersWithin(byweekday, 0, 6).sort((a, b) => a - b)
    return weekdays.map((weekday) => weekdayLabels[weekday]).join(',')
  }
  const monthDays = freq === 'MONTHLY' ? wholeNumbersWithin(bymonthday, 1, 31) : []
  return monthDays.length > 0 ? `${monthDays.join(',')}일` : ''
}

/**
 * The count goes first: with both set, the end date isn't mentioned. A count of 0 falls through to
 * the date.
 */
function formatEnding({ count, until }: RecurrenceRule): string {
  if (count) return `${count}회`
  return until ? formatUntilDate(until) : '계속'
}

/** "매주 월,수 · 계속", "2 일마다 · 10회"; empty without a rule. */
export function formatRecurrence(rule: RecurrenceRule | null | undefined): string {
  if (!rule) return ''
  // An interval of 2.9 reads as 2; 1, 0 and less read as the plain "매주".
  const interval = Math.trunc(rule.interval)
  const pace = interval > 1 ? `${interval} ${recurrenceUnitLabels[rule.freq]}마다` : recurrenceFreqLabels[rule.freq]
  // Dropping empty parts avoids a double space where no days are named.
  return [pace, formatDays(rule), '·', formatEnding(rule)].filter(Boolean).join(' ')
}

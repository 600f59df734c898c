/*
 * Checks both ways out of a recurrence rule: the summary that people read, and the trip through
 * the editing form and back. The table cases start from one plain weekly rule and name only what
 * differs from it.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import type { RecurrenceRule } from '~/platform/bridge/tool-records/calendar'
import { type RecurrenceForm, recurrenceFormOf, ruleOfForm } from './recurrence-form'
import { formatRecurrence } from './summary'

const weekly: RecurrenceRule = { freq: 'WEEKLY', interval: 1, count: null, until: null }
/**
 * Built from local time, as `untilOf` does it, so the expectations hold in whatever time zone the
 * tests run.
 */
const lastOfYear = new Date('2026-12-31T23:59:59').toISOString()

// Weekday 9 and month day 32 don't exist and are dropped. Weekdays get sorted, month days keep
// their order. A count wins over an end date, but a count of 0 is none.
test.each<[Partial<RecurrenceRule>, string]>([
  [{ byweekday: [3, 9, 1] }, '매주 월,수 · 계속'],
  [{ freq: 'DAILY', interval: 2, count: 10, until: lastOfYear }, '2 일마다 · 10회'],
  [{ freq: 'MONTHLY', bymonthday: [15, 1, 32] }, '매월 15,1일 · 계속'],
  [{ freq: 'YEARLY', interval: 0, count: 0, until: lastOfYear }, '매년 · 2026. 12. 31까지'],
])('%j reads "%s"', (rule, summary) => expect(formatRecurrence({ ...weekly, ...rule })).toBe(summary))

// The strict comparison also fails on a `byweekday` that is present but undefined.
test.each<[string, Partial<RecurrenceForm>, Partial<RecurrenceRule>]>([
  ['weekdays are sorted', { weekdays: [5, 1] }, { byweekday: [1, 5] }],
  ['only a weekly rule names weekdays', { freq: 'DAILY', weekdays: [1] }, { freq: 'DAILY' }],
  ['an end date counts to its last second', { ending: 'until', untilDate: '2026-12-31' }, { until: lastOfYear }],
  ['without its date the rule has no end', { ending: 'until' }, {}],
  ['zero counts as one', { ending: 'count', count: 0, interval: 0, untilDate: '2026-12-31' }, { count: 1 }],
])('%s', (_, form, rule) => expect(ruleOfForm({ ...recurrenceFormOf(weekly, null), ...form })).toStrictEqual({ ...weekly, ...rule }))

test('a rule that runs to the end of the year 9999 in UTC can be opened and saved in Seoul', () => {
  // In Seoul this moment is already in the year 10000. The untouched date has to give back the
  // stored text instead of being parsed again.
  vi.stubEnv('TZ', 'Asia/Seoul')
  onTestFinished(() => void vi.unstubAllEnvs())
  const until = '9999-12-31T23:59:59Z'
  expect(ruleOfForm(recurrenceFormOf({ ...weekly, until }, null))?.until).toBe(until)
})

/*
 * Checks the report model's pure functions: week arithmetic, deadline wording, the message text
 * and the reading of stored data. Weeks are compared with an independent calendar implementation,
 * the rest with literal results. Dates for the deadline are built in local time, so those cases
 * hold in any time zone without a daylight saving change near that date.
 */
import { Temporal } from 'temporal-polyfill'
import { expect, test } from 'vitest'
import { sampleReport } from '../testing/samples'
import { reportDeadline, shortDeadlineLabel } from './deadline'
import { reportToMessage } from './message'
import { readWeeklyReport } from './report'
import { isoWeekId, parseIsoWeek, weekRangeLabel } from './weeks'

test('weeks agree with Temporal on every day from 2020 to 2040', () => {
  const ours: string[] = []
  const theirs: string[] = []
  for (let day = Temporal.PlainDate.from('2020-01-01'); day.year <= 2040; day = day.add({ days: 1 })) {
    const monday = day.subtract({ days: day.dayOfWeek - 1 })
    theirs.push(
      `${day.yearOfWeek}-W${`${day.weekOfYear}`.padStart(2, '0')} ${monday}T00:00:00.000Z ${monday.add({ days: 6 })}T23:59:59.999Z`,
    )
    // The hour alternates between 0 and 23, so that both ends of the local day are tried; a mix-up
    // of local and UTC dates would shift one of them to a neighbouring day.
    const { period, start, end } = parseIsoWeek(isoWeekId(new Date(day.year, day.month - 1, day.day, day.day % 2 ? 0 : 23)))
    ours.push(`${period} ${start.toISOString()} ${end.toISOString()}`)
  }
  expect(ours).toEqual(theirs)
}, 30_000)

// Week 00 counts back one week from W01 and is still labelled. `2026-W1` lacks the second digit,
// does not parse, and comes back unchanged.
test.each([
  ['2026-W01', '12월 29일 ~ 1월 4일'],
  ['2026-W10', '3월 2일 ~ 8일'],
  ['2026-W00', '12월 22일 ~ 28일'],
  ['2026-W1', '2026-W1'],
])('%s reads %s', (period, label) => expect(weekRangeLabel(period)).toBe(label))

// The rows sit on the limits. Exactly 24 hours is not less than a day, so it is still `normal`.
// 0.99 hours is 59.4 minutes, rounded up to 60. 30 hours is rounded up to two days, before the
// deadline as well as after it.
test.each([
  [30, 'D-2 · 18:00', 'D-2', 'normal'],
  [24, '내일 18:00', '내일', 'normal'],
  [19, '내일 18:00', '내일', 'soon'],
  [2, '오늘 18:00', '오늘', 'soon'],
  [0.99, '60분 남음 · 18:00', '60분', 'soon'],
  [-10, '마감 지남', '지남', 'overdue'],
  [-30, '2일 지남', '지남', 'overdue'],
])('%d hours before Wednesday evening the deadline reads %s', (hours, display, short, level) => {
  // 4 March 2026 is the Wednesday of W10; months count from 0, so 2 is March.
  const deadline = reportDeadline('2026-W10', 2, 18, new Date(new Date(2026, 2, 4, 18).getTime() - hours * 3_600_000))
  expect([deadline.display, shortDeadlineLabel(deadline), deadline.level]).toEqual([display, short, level])
})

test('the message carries statuses, sources, links and mentions', () => {
  const report = { ...sampleReport('a', '2026-W10', '개발', { done: [' 배포 ', ' '], notes: [' '] }), aggregated_from: ['b'] }
  const imported_from = { user_tag: 'b', display_name: '비', period: '2026-W10' }
  report.sections.plans = [
    { id: '1', text: '점검', source: 'imported', status: 'done', ref: 'https://a.example', imported_from },
    { id: '2', text: '이전', source: 'manual', status: 'cancelled' },
  ]
  expect(reportToMessage(report, [' c', '@d', ''])).toEqual({
    title: '[주간보고] a 님 · 2026-W10 · 팀 1명 취합',
    body:
      '📅 **2026-W10** · 3월 2일 ~ 8일\n팀: 개발\n\n### ✅ 이번 주 한 일\n- 배포\n\n' +
      '### 🎯 다음 주 계획\n- [x] 점검 _[비]_ ([link](https://a.example))\n- [~] 이전\n\n### 📝 메모\n\n\ncc: @c @d',
  })
})

test('of a malformed report the readable rest is kept, with ids that differ', () => {
  // Covers a repeated id, a missing id, a text that is not a string and an entry that is no
  // object. The last two are dropped; the second `a` gets a suffix.
  const done = [{ id: 'a', text: '하나' }, { id: 'a', text: '둘' }, { text: '셋' }, { text: 4 }, null]
  const report = readWeeklyReport({ period: '2026-W10', user_tag: 'a', team: {}, sections: { done, plans: 'x' } })
  expect(report?.team).toBeUndefined()
  expect(report?.sections).toMatchObject({ done: [{ text: '하나' }, { text: '둘' }, { text: '셋' }], plans: [] })
  expect(new Set(report?.sections.done.map(({ id }) => id)).size).toBe(3)
  // Malformed items cost only themselves, but without a readable `sections` the whole report is
  // rejected.
  expect(readWeeklyReport({ period: '2026-W10', user_tag: 'a', sections: null })).toBeUndefined()
})

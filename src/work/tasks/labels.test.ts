/*
 * Pins down how due times and comment ages read, and which day a preset lands on, all measured
 * from fixed local times.
 */
import { expect, test, vi } from 'vitest'
import { dueOfPreset, duePresets } from './due'
import { formatDueLabel, taskTimeAgo } from './labels'

/** Local time in March 2026; the 12th is a Thursday. */
const at = (day: number, hour: number, minute = 0) => new Date(2026, 2, day, hour, minute)
const now = at(12, 8)

// The 11th at 9:00 is 23 hours past and not yet a day late; at 6:00 it is 26 hours. The same time
// on a finished task is not overdue.
test.each([
  [at(12, 7, 30), 'todo', '지남 (오늘 일찍)', 'overdue'],
  [at(11, 9), 'todo', '지남 (오늘 일찍)', 'overdue'],
  [at(11, 6), 'in_progress', '1일 지남', 'overdue'],
  [at(5, 8), 'todo', '3. 5.', 'overdue'],
  [at(12, 9, 5), 'todo', '오늘 9:05', 'today'],
  [at(13, 0), 'todo', '금', 'soon'],
  [at(19, 8), 'todo', '3. 19.', 'later'],
  [at(11, 6), 'done', '3. 11.', 'later'],
] as const)('a due of %s in the state %s reads "%s"', (due, status, text, tone) => {
  expect(formatDueLabel({ due_at: due.toISOString(), status }, now.getTime())).toEqual({ text, tone })
})

test.each([
  [at(12, 8, 1), '방금'],
  [at(12, 6, 30), '1시간 전'],
  [at(4, 8), '3. 4.'],
])('a comment of %s reads "%s"', (time, text) => {
  // Unlike formatDueLabel, taskTimeAgo takes no current time, so the clock itself is fixed.
  vi.spyOn(Date, 'now').mockReturnValue(now.getTime())
  expect(taskTimeAgo(time.toISOString())).toBe(text)
})

// Day 32 of March rolls over to 1 April, which covers the month's end.
test.each([
  ['오는 금', at(12, 8), at(13, 18)],
  ['오는 금', at(13, 8), at(20, 18)],
  ['오는 금', at(14, 8), at(20, 18)],
  ['내일 9AM', at(31, 23, 59), at(32, 9)],
])('"%s" on %s is %s', (label, today, due) => {
  expect(duePresets.filter((preset) => preset.label === label).map((preset) => dueOfPreset(preset, today))).toEqual([due.toISOString()])
})

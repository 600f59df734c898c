/*
 * Checks how a model's answer is read into an event draft: finding the JSON among other text,
 * repairing its times, cleaning names and place, and reading repetitions. The last test covers the
 * choice of a calendar. Expected times are written as local ones and converted, so the tests hold
 * in whatever time zone they run.
 */
import { expect, test } from 'vitest'
import type { CalendarInfo } from '~/platform/bridge/tool-records/calendar'
import { normalizeRecurrence, parseCalendarDraft, pickAssistantCalendar } from './calendar-draft'

/**
 * Without a zone this is local time. An event without a start falls on the next full hour, here
 * 15:00.
 */
const now = new Date('2026-03-05T14:20:30')
const local = (time: string) => new Date(time).toISOString()

// Each row gives the fields of the answer, then the local start and end expected of them. A timed
// event without a usable end lasts one hour. For whole days an end at 00:00 on the 9th still means
// the 8th, and only a real true counts, not the word.
test.each([
  ['an end before its start', { start_at: '2026-03-06T15:00', end_at: '2026-03-06T15:00' }, '2026-03-06T15:00', '2026-03-06T16:00'],
  ['no times', {}, '2026-03-05T15:00', '2026-03-05T16:00'],
  ['a date without a time', { start_at: '2026-03-06' }, '2026-03-06T00:00', '2026-03-06T01:00'],
  ['whole days', { start_at: '2026-03-06T15:00', end_at: '2026-03-08T16:00', all_day: true }, '2026-03-06T00:00', '2026-03-08T23:59:59'],
  [
    'whole days up to a midnight',
    { start_at: '2026-03-06', end_at: '2026-03-09T00:00', all_day: true },
    '2026-03-06T00:00',
    '2026-03-08T23:59:59',
  ],
  ['whole days without times', { start_at: '2026-03-06', end_at: '2026-03-08', all_day: true }, '2026-03-06T00:00', '2026-03-08T23:59:59'],
  [
    'a whole day that ends before it begins',
    { start_at: '2026-03-06', end_at: '2026-03-05', all_day: true },
    '2026-03-06T00:00',
    '2026-03-06T23:59:59',
  ],
  ['a whole day without an end', { start_at: '2026-03-06T15:00', all_day: true }, '2026-03-06T00:00', '2026-03-06T23:59:59'],
  ['a whole day in words', { start_at: '2026-03-06T15:00', all_day: 'true' }, '2026-03-06T15:00', '2026-03-06T16:00'],
])('an answer with %s becomes an event', (_, times, start, end) => {
  // The braces before and after the block are decoys: the reader has to pass over them and take
  // the object in between.
  const answer = `3/6 회의 {등록할까요?}\n\`\`\`JSON\n${JSON.stringify({ title: ' 회의 ', ...times })}\n\`\`\`\n더 필요하면 말씀하세요. {}`
  expect(parseCalendarDraft(answer, now)).toMatchObject({ title: '회의', start_at: local(start), end_at: local(end) })
})

test('people and place are cleaned', () => {
  // The empty string and null drop out, which leaves 26 names, and the list is cut to 20.
  const attendees = [' 박하린 ', '', null, ...Array.from({ length: 25 }, (_, place) => `동료 ${place}`)]
  const draft = parseCalendarDraft(`등록합니다 ${JSON.stringify({ title: '회의', attendees, location: ' 회의실A ' })}`, now)
  expect(draft).toMatchObject({ location: '회의실A', recurrence: null })
  expect([draft?.attendeeNames[0], draft?.attendeeNames.length]).toEqual(['박하린', 20])
})

// No text, no JSON, an unclosed object, a blank title, braces the wrong way round, and a list
// instead of an object.
test.each(['', '내일은 어떠세요?', '{"title": "회의"', '{"title": " "}', '} {', '[1]'])('there is no event in "%s"', (answer) => {
  expect(parseCalendarDraft(answer, now)).toBeUndefined()
})

/**
 * The plainest rule; the rows below state only how they differ from it.
 */
const daily = { freq: 'DAILY', interval: 1, byweekday: null, count: null, until: null }

// Unusable parts fall back one by one, while an unknown frequency drops the whole rule. An
// interval of 2.7 becomes 2, and weekday 9 is left out. An end that already has a time becomes
// invalid once 23:59:59 is appended, so it is read as null.
test.each([
  [{ freq: 'daily' }, null],
  ['DAILY', null],
  [{ freq: 'DAILY', interval: 0, count: 0 }, daily],
  [
    { freq: 'DAILY', interval: 2.7, count: '3' },
    { ...daily, interval: 2, count: 3 },
  ],
  [
    { freq: 'WEEKLY', byweekday: [2, 9, 4, 'x'] },
    { ...daily, freq: 'WEEKLY', byweekday: [2, 4] },
  ],
  [
    { freq: 'DAILY', until: '2026-04-01' },
    { ...daily, until: local('2026-04-01T23:59:59') },
  ],
  [{ freq: 'DAILY', until: '2026-04-01T10:00' }, daily],
])('the repetition %o is read as %o', (value, rule) => {
  expect(normalizeRecurrence(value)).toEqual(rule)
})

test('an event goes into the default calendar, else into one that can be written to, else into any', () => {
  const calendar = (id: string, more: Partial<CalendarInfo> = {}): CalendarInfo => ({
    id,
    name: id,
    color: '#14b8a6',
    visibility: 'private',
    can_edit: false,
    can_manage: false,
    is_default: false,
    ...more,
  })
  const [any, editable, usual] = [calendar('any'), calendar('editable', { can_edit: true }), calendar('usual', { is_default: true })]
  // Each list lacks the calendar that the one before it chose, so the next preference has to step
  // in.
  const lists = [[any, editable, usual], [any, editable], [any], []]
  expect(lists.map(pickAssistantCalendar)).toEqual(['usual', 'editable', 'any', ''])
})

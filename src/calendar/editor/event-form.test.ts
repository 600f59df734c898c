/*
 * Checks the way from an event to the form and back to the patch that is sent, with most of the
 * weight on what a patch must leave out or take from others. Days are written relative to
 * Thursday, 5 March 2026. Weekdays count from 0 for Sunday, and the server's are those in Seoul,
 * so several tests set another time zone and compare both sides. The last ones cover attendees and
 * the shared text.
 */
import { afterEach, beforeEach, describe, expect, onTestFinished, test, vi } from 'vitest'
import { unconfirmedSendText } from '~/foundation/conversations/send-outcome'
import { dayMs } from '~/foundation/dates/durations'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import type { EventPatch, RecurrenceRule } from '~/platform/bridge/tool-records/calendar'
import { colleagueAttendee, withAttendees } from '../attendees/attendee'
import { titleWithRule } from '../events/display'
import { eventAt, march } from '../events/test-events'
import { recurrenceFormOf } from '../recurrence/recurrence-form'
import { contentOfForm, type EventForm, formProblem, keptItsDay, loadEventForm, patchOfForm } from './event-form'
import { shareText, shareToChannel } from './share'

const iso = (time: string) => march(time).toISOString()
const weekly: RecurrenceRule = { freq: 'WEEKLY', interval: 1, byweekday: [4], count: null, until: iso('31 23:59:59') }
const meeting = eventAt('회의', '14:00', '15:00', { location: '라운지', recurring: true, recurrence: weekly })
/**
 * The form as it is loaded for the meeting, with the user's changes laid over it.
 */
const formWith = (change: Partial<EventForm>) => ({ ...loadEventForm({ event: meeting }), ...change })

test.each([
  ['a day', march('00:00'), '09:00', '10:00'],
  ['a slot', march('14:30'), '14:30', '15:30'],
  ['nothing, at 10:20', undefined, '11:00', '12:00'],
])('a new event opened for %s', (_, defaultDate, start, end) => {
  // Midnight stands for a day without a time and becomes 09:00, a slot keeps its time, and with
  // neither the next full hour is taken. Each lasts an hour, and the weekday is ready although
  // nothing repeats yet.
  expect(loadEventForm({ defaultDate }, march('10:20'))).toMatchObject({
    start: `2026-03-05T${start}`,
    end: `2026-03-05T${end}`,
    recurrence: { freq: '', weekdays: [4] },
  })
})

test('a draft fills the form, even when one of its times is unreadable', () => {
  // The unreadable end becomes an empty field, which the check before saving then asks for. The
  // doubled attendee is listed once, and the draft's own list displaces the default attendees.
  const draft = { ...meeting, end_at: 'soon', attendees: ['lee', 'lee'] }
  expect(loadEventForm({ draft, defaultAttendees: ['kim'] })).toMatchObject({
    title: '회의',
    start: '2026-03-05T14:00',
    end: '',
    attendees: [{ user_tag: 'lee', kind: 'internal' }],
  })
})

test.each<[Partial<EventForm>, string | undefined]>([
  [{ title: ' ' }, '제목을 입력하세요'],
  [{ start: '', allDay: true }, '시작 일시를 입력하세요'],
  [{ end: '' }, '종료 일시를 입력하세요'],
  [{ end: '2026-03-05T13:59' }, '종료가 시작보다 빠릅니다'],
  [{ end: '2026-03-05T14:00' }, undefined],
])('%j: %s', (change, problem) => expect(formProblem(formWith(change))).toBe(problem))

/**
 * What is sent for an occurrence in which nothing was changed: all but start_at and end_at. The
 * cases below add those only when the times change or the repetition ends.
 */
const wholeMeeting: EventPatch = {
  title: '회의',
  location: '라운지',
  all_day: false,
  busy: true,
  attendees: [],
  reminders: [],
  recurrence: weekly,
}

test.each<[string, Partial<EventForm>, EventPatch]>([
  ['without its times', { title: ' 점검 ' }, { title: '점검' }],
  ['with null for a text that was emptied', { location: ' ' }, { location: null }],
  ['with a new start and its end', { start: '2026-03-05T13:00' }, { start_at: iso('13:00'), end_at: iso('15:00') }],
  ['with whole days', { allDay: true }, { start_at: iso('00:00'), end_at: iso('23:59:59'), all_day: true }],
  [
    'with the day that was open, once it stops repeating',
    { recurrence: { ...recurrenceFormOf(weekly, meeting.start_at), freq: '' } },
    { recurrence: null, start_at: meeting.start_at, end_at: meeting.end_at },
  ],
])('an occurrence is sent whole, %s', (_, change, patch) => {
  expect(patchOfForm(formWith(change), meeting)).toEqual({ ...wholeMeeting, ...patch })
})

test('what colleagues have changed meanwhile stays, as it is stored', () => {
  const kim = colleagueAttendee({ user_tag: 'kim' })
  const lee = colleagueAttendee({ user_tag: 'lee' })
  const park = colleagueAttendee({ user_tag: 'park' })
  const event = eventAt('회의', '14:00', '15:00', { attendees: [kim, lee], reminders: [{ minutes_before: 10 }] })
  // Against the event as it was opened, the user has removed kim, added a reminder at 0 minutes
  // and typed a place.
  const form = { ...loadEventForm({ event }), location: '3층', attendees: [lee], reminders: [10, 0] }
  const newest = eventAt('월간 회의', '16:00:30', '17:00:30', {
    description: '안건 셋',
    attendees: [{ ...kim, status: 'accepted' }, lee, park],
    reminders: [{ minutes_before: 60 }],
  })
  const { title, description, start_at, end_at } = newest
  // Only the user's own steps are repeated on the newest event. kim stays removed despite the new
  // status, and park, added meanwhile, is kept. The reminder at 10 is still in the form but was
  // not the user's doing, so its removal by others holds: 0 and 60 remain. The times keep their 30
  // seconds, which the form's minutes could not give back.
  expect(patchOfForm(form, event, newest)).toEqual({
    ...wholeMeeting,
    ...{ title, description, start_at, end_at, recurrence: null },
    location: '3층',
    attendees: [lee, park],
    reminders: [{ minutes_before: 0 }, { minutes_before: 60 }],
  })
})

test('a rule that nobody here can read is not taken away', () => {
  const event = { ...meeting, recurrence: null }
  // It has to be undefined, as null is what ends the repetition.
  expect(patchOfForm(loadEventForm({ event }), event).recurrence).toBeUndefined()
})

describe('in New York', () => {
  // Dates made while the file loads are still in the former zone, so those that depend on New York
  // have to be made inside a test or a function such as series.
  beforeEach(() => void vi.stubEnv('TZ', 'America/New_York'))
  afterEach(() => void vi.unstubAllEnvs())

  /** Every Friday, all day, until the end of March, as it is stored in Seoul. There it begins on what is Thursday morning here. */
  const series = () =>
    eventAt('휴무', '05 10:00', '06 09:59:59', { all_day: true, recurrence: { ...weekly, byweekday: [5], until: '2026-03-31T14:59:59Z' } })

  test('whole days are sent only once they are changed: not with a corrected title, nor with another pace, which keeps the exact end', () => {
    const form = loadEventForm({ event: series() })
    const { recurrence } = series()
    const corrected = patchOfForm({ ...form, title: '휴업' }, series())
    const slower = patchOfForm({ ...form, recurrence: { ...form.recurrence, interval: 2 } }, series())
    expect([corrected, slower]).toMatchObject([
      { title: '휴업', recurrence },
      { title: '휴무', recurrence: { ...recurrence, interval: 2 } },
    ])
    // The start shows as a Thursday morning here, so sending it back as a whole local day would
    // shift the day off in Seoul.
    for (const patch of [corrected, slower]) expect(patch).not.toHaveProperty(['start_at'])
    const longer = { start_at: iso('05 10:00'), end_at: iso('07 09:59:59') }
    // The 7th in the form means the 7th in Seoul, which ends at 09:59:59 here. The start stays at
    // Seoul's midnight, 10:00 here on the 5th, so one day has become two.
    expect(patchOfForm({ ...form, end: '2026-03-07T23:59' }, series())).toMatchObject(longer)
  })

  test("the form has this place's weekdays, the server gets those in Seoul", () => {
    const evening = loadEventForm({ defaultDate: march('20:00') })
    const form = { ...evening, recurrence: { ...evening.recurrence, freq: 'WEEKLY' as const } }
    // Thursday 20:00 here is already Friday 10:00 in Seoul, so the 4 in the form goes out as 5.
    expect([form.recurrence.weekdays, contentOfForm(form).recurrence?.byweekday]).toEqual([[4], [5]])
    const saved = eventAt('회의', '20:00', '21:00', { recurrence: { ...weekly, byweekday: [5] } })
    expect(loadEventForm({ event: saved }).recurrence.weekdays).toEqual([4])
    expect(titleWithRule(saved)).toContain('매주 목')
    // By an hour the day in Seoul is another.
    const earlier = { ...loadEventForm({ event: saved }), start: '2026-03-05T08:00', end: '2026-03-05T09:00' }
    // 08:00 here is 22:00 on the same Thursday in Seoul, so this time 4 goes out unshifted.
    expect(patchOfForm(earlier, saved).recurrence?.byweekday).toEqual([4])
  })
})

// Midnight in Seoul is 02:00 in Sydney, the same Friday, so the stored weekday is 5. Midnight in
// Sydney is 22:00 on Thursday in Seoul, so there Friday is stored as 4 and Monday as 0.
test.each([
  ['Seoul', 'Australia/Sydney', '2026-03-05T15:00:00.000Z', 5, 1],
  ['Sydney', 'Asia/Seoul', '2026-03-05T13:00:00.000Z', 4, 0],
])('every Friday off in %s is a Friday in %s, too, and moves to Monday or grows by a day for both', (_, zone, start, friday, monday) => {
  vi.stubEnv('TZ', zone)
  onTestFinished(() => void vi.unstubAllEnvs())
  // Ends a second before the next day begins: one day from 15:00:00 runs until 14:59:59.
  const lastsDays = (days: number) => ({ start_at: start, end_at: new Date(Date.parse(start) + days * dayMs - 1000).toISOString() })
  const rule = { ...weekly, byweekday: [friday] }
  const event = eventAt('휴무', '14:00', '15:00', { ...lastsDays(1), all_day: true, recurring: true, recurrence: rule })
  expect(titleWithRule(event)).toContain('매주 금')
  const form = loadEventForm({ event })
  const onMondays = patchOfForm({ ...form, recurrence: { ...form.recurrence, weekdays: [1] } }, event)
  expect(onMondays).toMatchObject({ recurrence: { byweekday: [monday] } })
  // A change of weekdays alone leaves the start out of the patch.
  expect(onMondays).not.toHaveProperty('start_at')
  const longer = patchOfForm({ ...form, end: '2026-03-07T23:59' }, event)
  expect(longer).toMatchObject({ ...lastsDays(2), recurrence: rule })
  // The patch names a start, but the same one as before, so no move was asked for that could have
  // been ignored.
  expect(keptItsDay(event, event, longer)).toBe(false)
})

test.each([
  ['Asia/Seoul', { start_at: '2026-03-05T15:00:00.000Z', end_at: '2026-03-06T14:59:59.000Z' }],
  ['Asia/Singapore', {}],
])('the corrected title of a day off in Seoul, saved in %s, goes with the times %j', (zone, times) => {
  vi.stubEnv('TZ', zone)
  onTestFinished(() => void vi.unstubAllEnvs())
  const stored = { start_at: '2026-03-06T00:00:00+09:00', end_at: '2026-03-06T23:59:59+09:00' }
  const event = eventAt('휴무', '14:00', '15:00', { ...stored, all_day: true })
  const { start_at, end_at } = patchOfForm({ ...loadEventForm({ event }), title: '휴업' }, event)
  // In Seoul the bounds are whole local days and go along, rewritten in UTC. In Singapore the day
  // begins at 23:00 the evening before, and both are left undefined, which toEqual treats like
  // missing fields.
  expect({ start_at, end_at }).toEqual(times)
})

test('the weekday of the start moves along with it, until the user chooses weekdays', () => {
  const series = { ...meeting, recurrence: { ...weekly, byweekday: [1, 4] } }
  const moved = { ...loadEventForm({ event: series }), start: '2026-03-06T14:00', end: '2026-03-06T15:00' }
  // The start went from Thursday to Friday, so 4 becomes 5 while Monday stays.
  expect(patchOfForm(moved, series).recurrence?.byweekday).toEqual([1, 5])
  // A null startWeekday marks weekdays chosen by hand: nothing follows the start any more, and 1
  // and 4 are sent although it now falls on a Friday.
  const chosen = { ...moved, recurrence: { ...moved.recurrence, startWeekday: null } }
  expect(patchOfForm(chosen, series).recurrence).toEqual(series.recurrence)
})

test.each([
  ['MONTHLY', '07 14:00', '05 14:00', true],
  ['MONTHLY', '07 14:00', '07 14:00', false],
  ['YEARLY', '07 14:00', '05 14:00', true],
  ['WEEKLY', '12 14:00', '05 14:00', true],
  ['WEEKLY', '06 14:00', '06 14:00', false],
  ['MONTHLY', '05 16:00', '05 16:00', false],
] as const)('%s, moved from the 5th to %s and answered as %s: kept its day %s', (freq, wanted, answered, isKept) => {
  const saved = eventAt('회의', answered, answered, { recurrence: { ...weekly, freq } })
  // True only if another day was asked for and the answer still has the old one. Dates count, not
  // weekdays: the 12th is a Thursday like the 5th. A mere change of hour, as in the last case, is
  // no move.
  expect(keptItsDay(saved, meeting, { start_at: iso(wanted) })).toBe(isKept)
})

test('an outside address is one attendee in any letter case', () => {
  const guest = { kind: 'external', email: 'Ko@jeju.example' } as const
  // Letter case and the trailing space are ignored, and the entry already in the list stays as it
  // was, without the newcomer's display name.
  expect(withAttendees([guest], [{ ...guest, email: 'ko@JEJU.example ', display_name: '고은비' }])).toEqual([guest])
})

test('a shared event names its time and place, and an answer that confirms nothing is a failure', async () => {
  expect(shareText({ ...meeting, description: '2안' })).toBe('📅 회의\n🕐 3월 5일 (목) 14:00–15:00\n📍 라운지\n\n2안')
  // An empty answer resolves without an error, so shareToChannel has to reject it itself; a queued
  // message counts as sent.
  standInApi({ sendMessage: async () => ({}) })
  await expect(shareToChannel('general', '회의')).rejects.toThrow(unconfirmedSendText)
  standInApi({ sendMessage: async () => ({ queued: true }) })
  await expect(shareToChannel('general', '회의')).resolves.toBeUndefined()
})

import { expect, test } from 'vitest'
import { unconfirmedSendText } from '~/foundation/conversations/send-outcome'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { withAttendees } from '../attendees/attendee'
import { eventAt, march } from '../events/test-events'
import { type EventForm, formProblem, loadEventForm, patchOfForm } from './event-form'
import { shareText, shareToChannel } from './share'

const meeting = eventAt('회의', '14:00', '15:00', { location: '라운지', recurring: true })
const formWith = (change: Partial<EventForm>) => ({ ...loadEventForm({ event: meeting }), ...change })

test.each([
  ['a day', march('00:00'), '09:00', '10:00'],
  ['a slot', march('14:30'), '14:30', '15:30'],
  ['nothing, at 10:20', undefined, '11:00', '12:00'],
])('a new event opened for %s', (_, defaultDate, start, end) => {
  expect(loadEventForm({ defaultDate }, march('10:20'))).toMatchObject({
    start: `2026-03-05T${start}`,
    end: `2026-03-05T${end}`,
    recurrence: { freq: '', weekdays: [4] },
  })
})

test('a draft fills the form, even when one of its times is unreadable', () => {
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

test("an occurrence's times are sent only when they were changed, and whole days from their first to their last second", () => {
  expect(patchOfForm(formWith({ title: '점검' }), meeting)).not.toHaveProperty('start_at')
  expect(patchOfForm(formWith({}), { ...meeting, recurring: false })).toHaveProperty('start_at', meeting.start_at)
  expect(patchOfForm(formWith({ start: '2026-03-05T13:00' }), meeting)).toHaveProperty('end_at', meeting.end_at)
  expect(patchOfForm(formWith({ allDay: true }), meeting)).toMatchObject({
    start_at: march('00:00').toISOString(),
    end_at: march('23:59:59').toISOString(),
  })
})

test('an emptied field is sent as null, one that was empty all along not at all', () => {
  const { location, description } = patchOfForm(formWith({ location: ' ' }), meeting)
  expect([location, description]).toEqual([null, undefined])
})

test('an outside address is one attendee in any letter case', () => {
  const guest = { kind: 'external', email: 'Ko@jeju.example' } as const
  expect(withAttendees([guest], [{ ...guest, email: 'ko@JEJU.example ', display_name: '고은비' }])).toEqual([guest])
})

test('a shared event names its time and place, and an answer that confirms nothing is a failure', async () => {
  expect(shareText({ ...meeting, description: '2안' })).toBe('📅 회의\n🕐 3월 5일 (목) 14:00–15:00\n📍 라운지\n\n2안')
  standInApi({ sendMessage: async () => ({}) })
  await expect(shareToChannel('general', '회의')).rejects.toThrow(unconfirmedSendText)
  standInApi({ sendMessage: async () => ({ queued: true }) })
  await expect(shareToChannel('general', '회의')).resolves.toBeUndefined()
})

/*
 * Checks the path from a message's text to an event. The parser is tried directly against a fixed
 * clock, then a running sandbox is asked over its API as three people with different views of one
 * message. The last test checks that the seeded phrases still match the texts of the company's
 * messages.
 */
import { expect, onTestFinished, test } from 'vitest'
import { createCompany } from '../../../../people/company'
import { seoulDateTime } from '../../../company/seoul-time'
import { controlSandbox } from '../../../control'
import { startSandbox } from '../../../start'
import { smallCompany } from '../../../testing/small-company'
import { worldOf } from '../../../testing/world'
import { readAppointment } from './quick-parser'
import { findingsOf } from './records'

/** Thursday in Seoul, Wednesday in UTC. */
const now = Date.parse('2026-03-05T08:00+09:00')
/**
 * Cut to minutes, so the end of a whole day, 23:59:59, reads 23:59.
 */
const inSeoul = (time: string | null) => seoulDateTime(Date.parse(time ?? '')).slice(0, 16)

// Counted from Thursday 5 March: Tuesday of next week is the 10th, the coming Monday is the 9th,
// and 4 March was yesterday and so means 2027.
test.each([
  ['내일 3시 회의', '회의', '2026-03-06T15:00', '2026-03-06T16:00'],
  ['수고하셨어요. 모레 오전 10시 반에 3층에서 견적 미팅!', '견적 미팅', '2026-03-07T10:30', '2026-03-07T11:30'],
  ['다음 주 화요일 15:30~17:00 면접', '면접', '2026-03-10T15:30', '2026-03-10T17:00'],
  ['매주 월요일 오후 2시부터 4시까지 점검', '점검', '2026-03-09T14:00', '2026-03-09T16:00'],
  ['3월 4일 워크숍', '워크숍', '2027-03-04T00:00', '2027-03-04T23:59'],
])('the quick parser reads "%s"', (text, title, start, end) => {
  const draft = readAppointment(text, now)?.draft
  expect(draft && [draft.title, inSeoul(draft.start_at), inSeoul(draft.end_at)]).toEqual([title, start, end])
  expect(draft?.recurrence?.byweekday).toEqual(text.includes('매주') ? [1] : undefined)
})

// Each has just one sign of an appointment left: a day alone, a word beside a duration, a word
// beside a date that does not exist, and a day beside an impossible time.
test.each(['내일 봐요', '회의가 3시간 걸렸어요', '2월 30일 회의', '오늘 27:90'])('"%s" is no appointment', (text) => {
  expect(readAppointment(text, now)).toBeUndefined()
})

test('whoever sees the message sees its candidate, and registering makes one event', async () => {
  const sandbox = await startSandbox({ port: 0, company: smallCompany })
  // Registered before any expectation, so the server also stops when the test fails.
  onTestFinished(sandbox.stop)
  const control = controlSandbox(sandbox.address)
  await control.setClock(now)
  const [ara, bom, dan] = await Promise.all([control.actAs('ara'), control.actAs('bom'), control.actAs('dan')])
  const base = '/message-calendar-candidates'
  const id = (await ara.ask('POST', '/messages', { channel: 'closed', body: '내일 3시 회의' })).body.notification_id
  const { candidate } = (await ara.ask('POST', `${base}/detect/${id}`, {})).body
  const save = `${base}/${candidate.id}/save`

  expect((await bom.ask('GET', `${base}/by-message/${id}`)).body.candidates).toEqual([candidate])
  expect((await dan.ask('GET', `${base}/by-message/${id}`)).status).toBe(404)
  expect((await dan.ask('POST', save, {})).status).toBe(404)
  // Two saves at once by the same person must both settle on one event; the list below would show
  // a second one.
  await Promise.all([bom.ask('POST', save, {}), bom.ask('POST', save, {})])
  // Ara sees the message too, but Bom has already registered its candidate.
  expect((await ara.ask('POST', save, {})).status).toBe(409)
  const { events } = (await bom.ask('GET', '/calendar/events?start=2026-03-01&end=2026-04-01')).body
  expect(events).toMatchObject([{ title: '회의', calendar_id: 'default-bom' }])
})

test('the seeded candidates still find their messages', async () => {
  // The order is that of the seeded phrases, the last of which is registered during seeding.
  const { world } = await worldOf(createCompany(now), now)
  expect([...(await findingsOf(world)).values()].map(({ candidate }) => candidate.status)).toEqual(['pending', 'pending', 'saved'])
})

/*
 * Drives the calendar routes as several colleagues of a sandbox that each test starts for itself.
 * Most tests go through `office`, which sets the clock to noon on 1 March 2026, before the events
 * they create, and hands out helpers that ask as one person. Results are read back through the API
 * or from collected push frames. The export is checked by letting ical.js expand it and comparing
 * that with the served occurrences.
 */
import ICAL from 'ical.js'
import { expect, onTestFinished, test, vi } from 'vitest'
import { controlSandbox } from '../../../control'
import { startSandbox } from '../../../start'
import { framesOf } from '../../../testing/frames'
import { smallCompany } from '../../../testing/small-company'

interface Occurrence {
  id: string
  title: string
  start_at: string
  end_at: string
  all_day: boolean
}

/**
 * Takes a Seoul time without its year: `03-02T08:00` becomes 2026-03-01T23:00:00.000Z.
 */
const seoul = (time: string) => new Date(`2026-${time}+09:00`).toISOString()
/**
 * March to August is 184 days, within the 400 that the route allows.
 */
const period = `start=${seoul('03-01T00:00')}&end=${seoul('09-01T00:00')}`
/** Monday, when it is still Sunday in UTC. */
const early = { title: '조회', start_at: seoul('03-02T08:00'), end_at: seoul('03-02T08:30') }

async function office() {
  const sandbox = await startSandbox({ port: 0, company: smallCompany })
  onTestFinished(sandbox.stop)
  const control = controlSandbox(sandbox.address)
  // Set before anything is created, so reminders for events in March still lie ahead.
  await control.setClock(Date.parse(seoul('03-01T12:00')))
  async function colleague(tag: string) {
    const device = await control.actAs(tag)
    const ask = (method: string, path: string, body?: unknown) => device.ask(method, `/calendar${path}`, body)
    return {
      ask,
      token: device.token,
      events: async (): Promise<Occurrence[]> => (await ask('GET', `/events?${period}`)).body.events,
      /** Answers the path of the series. */
      create: async (event: object) => `/events/${(await ask('POST', '/events', event)).body.event.series_id}`,
    }
  }
  const [ara, bom, dan] = await Promise.all([colleague('ara'), colleague('bom'), colleague('dan')])
  return { address: sandbox.address, control, ara, bom, dan }
}

test('an invited colleague sees and answers a private event but cannot change it; others see a busy time', async () => {
  const { ara, bom, dan } = await office()
  const attendees = [{ user_tag: 'bom', kind: 'internal' }]
  const path = await ara.create({ ...early, location: '3층', attendees })

  // Bom can't see Ara's default calendar, so the event is placed under `invited`.
  expect(await bom.events()).toMatchObject([{ calendar_id: 'invited', attendees: [{ status: 'invited' }] }])
  expect((await bom.ask('GET', '/calendars')).body.calendars).toMatchObject([{ is_default: true }, { id: 'invited', can_edit: false }])
  expect((await bom.ask('POST', '/events', { ...early, calendar_id: 'invited' })).status).toBe(403)
  expect((await bom.ask('PATCH', path, { title: '내 것' })).status).toBe(403)
  await bom.ask('POST', `${path}/rsvp`, { status: 'tentative' })
  // The attendees are sent again without a status. Bom's tentative answer has to survive that,
  // while the null clears the location.
  await ara.ask('PATCH', path, { location: null, attendees })
  expect(await bom.events()).toMatchObject([{ title: '조회', location: null, attendees: [{ status: 'tentative' }] }])

  expect(await dan.events()).toEqual([])
  expect((await dan.ask('DELETE', path)).status).toBe(404)
  expect((await dan.ask('GET', '/calendars/default-ara/export.ics')).status).toBe(404)
  // Dan may learn when Bom is busy, but `toEqual` fails if a title or location comes along.
  expect((await dan.ask('GET', `/timeline?user_tags=bom&${period}`)).body.rows).toEqual({
    bom: { events: [], busy: [{ start: early.start_at, end: early.end_at, all_day: false }] },
  })
})

test("a deleted calendar's events go to their owners, and vanish for the others", async () => {
  const { address, ara, bom } = await office()
  const { calendar } = (await ara.ask('POST', '/calendars', { name: '모두', type: 'team', visibility: 'public' })).body
  await bom.create({ ...early, calendar_id: calendar.id })
  // Collecting starts before the deletion, so its push can't be missed.
  const frames = await framesOf(address, ara)

  // A public calendar lets Bom add an event, but not delete the calendar.
  expect((await bom.ask('DELETE', `/calendars/${calendar.id}`)).status).toBe(403)
  await ara.ask('DELETE', `/calendars/${calendar.id}`)
  expect(await bom.events()).toMatchObject([{ calendar_id: 'default-bom' }])
  // Ara saw the event only through the team calendar. Once it moves to Bom's default calendar she
  // loses sight of it, and the notice may arrive after the answer to the request.
  await vi.waitFor(() => expect(frames.map(({ type }) => type)).toContain('calendar.event_delete'))
})

test('new times for one occurrence move the whole series within its days, and month days outlast an update', async () => {
  const { ara } = await office()
  const path = await ara.create({ ...early, recurrence: { freq: 'MONTHLY', bymonthday: [2, 20], count: 3 } })
  // The 3 April sent here counts only for its time of day and length. The first date stays 2
  // March, and the rule sent without month days keeps 2 and 20, so three occurrences fall on 2
  // March, 20 March and 2 April.
  await ara.ask('PATCH', path, { start_at: seoul('04-03T15:00'), end_at: seoul('04-03T17:00'), recurrence: { freq: 'MONTHLY', count: 3 } })

  expect((await ara.events()).map(({ start_at, end_at }) => [start_at, end_at])).toEqual(
    ['03-02', '03-20', '04-02'].map((day) => [seoul(`${day}T15:00`), seoul(`${day}T17:00`)]),
  )
})

test('each occurrence is reminded of, but not a deleted one', async () => {
  const { address, control, ara, bom } = await office()
  const frames = await framesOf(address, bom)
  const reminded = () => frames.filter(({ type }) => type === 'calendar.reminder').map((frame) => frame.start_at)
  const more = { recurrence: { freq: 'DAILY' }, reminders: [{ minutes_before: 10 }], attendees: [{ user_tag: 'bom' }] }
  const path = await ara.create({ ...early, ...more })
  await ara.ask('DELETE', `${path}?scope=this&occurrence=2026-03-03`)

  // 07:50 is ten minutes before the start, just when a reminder is due. The clock goes day by day,
  // past the deleted 3 March as well.
  for (const day of ['02', '03', '04']) await control.setClock(Date.parse(seoul(`03-${day}T07:50`)))
  // The whole list is compared, so a reminder for 3 March would make this fail.
  await vi.waitFor(() => expect(reminded()).toEqual([seoul('03-02T08:00'), seoul('03-04T08:00')]))
})

/** Title, start and end of every occurrence before September. */
function expandFile(file: string): string[] {
  const calendar = new ICAL.Component(ICAL.parse(file))
  // All-day times have no zone in the file and are read as midnight in Seoul; `toUnixTime` gives
  // seconds, hence the factor.
  const instant = (time: ICAL.Time) => (time.isDate ? Date.parse(`${time}T00:00+09:00`) : time.toUnixTime() * 1000)
  return calendar.getAllSubcomponents('vevent').flatMap((component) => {
    const event = new ICAL.Event(component, { exceptions: [] })
    const starts = event.iterator()
    const found: string[] = []
    // A rule without count or end date would go on forever, so the loop stops where `period` ends.
    for (let start = starts.next(); start && instant(start) < Date.parse(seoul('09-01T00:00')); start = starts.next()) {
      found.push([event.summary, instant(start), instant(event.getOccurrenceDetails(start).endDate)].join(' '))
    }
    return found
  })
}

test('another reader expands the export to the occurrences that are served', async () => {
  const { address, ara } = await office()
  // Semicolon, comma and backslash test the escaping, and the long Korean text tests folding
  // between characters of several bytes.
  const title = `주간 회의; 안건, 결정\\보류 ${'아주 긴 제목 '.repeat(12)}끝`
  const wholeDays = { all_day: true, start_at: seoul('03-03T00:00'), end_at: seoul('03-04T23:59:59') }
  // The start is a Monday, but the rule names Sunday and Wednesday. The first occurrence is
  // therefore 4 March, and the export must not begin on the 2nd.
  const weekly = await ara.create({ ...early, title, recurrence: { freq: 'WEEKLY', interval: 2, byweekday: [0, 3], count: 7 } })
  const trips = await ara.create({ ...wholeDays, title: '출장', recurrence: { freq: 'WEEKLY', until: seoul('03-24T23:59:59') } })
  await ara.create({ title: '말일', start_at: seoul('03-31T08:00'), end_at: seoul('03-31T09:00'), recurrence: { freq: 'MONTHLY' } })
  await ara.create({ ...early, description: '첫 줄\n둘째 줄', attendees: [{ user_tag: 'bom' }], reminders: [{ minutes_before: 10 }] })
  await ara.ask('DELETE', `${weekly}?scope=this&occurrence=2026-03-15`)
  await ara.ask('DELETE', `${trips}?scope=this&occurrence=2026-03-10`)

  const answer = await fetch(`${address}/api/v1/calendar/calendars/default-ara/export.ics`, { headers: { 'x-client-token': ara.token } })
  const file = await answer.text()
  const served = await ara.events()
  // All-day events are served with an end at 23:59:59, while the file names the day after; one
  // second makes them equal.
  const endOf = ({ end_at, all_day }: Occurrence) => Date.parse(end_at) + (all_day ? 1000 : 0)

  // Seven meetings less one deleted, four trips less one, the 31st of March, May, July and August,
  // and one single event. Counting distinct ids also shows that no two occurrences share one.
  expect(new Set(served.map(({ id }) => id)).size).toBe(6 + 3 + 4 + 1)
  expect(expandFile(file).sort()).toEqual(served.map((event) => [event.title, Date.parse(event.start_at), endOf(event)].join(' ')).sort())
  // The limit is in bytes, not characters: a Korean syllable takes three in UTF-8.
  expect(Math.max(...file.split('\r\n').map((line) => Buffer.byteLength(line)))).toBeLessThanOrEqual(75)
})

test("the usual company's calendars are seeded around today", async () => {
  const sandbox = await startSandbox({ port: 0 })
  onTestFinished(sandbox.stop)
  const control = controlSandbox(sandbox.address)
  // Ten past midnight in Seoul is still 4 March in UTC, so seeding by the UTC date would be a day
  // off.
  await control.setClock(Date.parse(seoul('03-05T00:10')))
  const { ask } = await control.actAs('jiwoo.han')
  const { body } = await ask('GET', `/calendar/events?start=${seoul('03-07T14:45')}&end=${seoul('03-07T14:46')}`)
  expect(body.events.filter((event: Occurrence) => !event.all_day)).toHaveLength(5)
})

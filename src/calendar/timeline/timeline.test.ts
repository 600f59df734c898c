/*
 * Checks the reckoning behind the timeline without rendering it: the window of hours, the way from
 * time to x and back, lanes, sorting, and the dates an all-day item belongs to. Times are written
 * as short labels that the march helper turns into dates, with the day in front only where it
 * differs from the usual one.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { eventAt, march } from '../events/test-events'
import { fetchTimeline } from '../service'
import { hourWindow, timeAtX, xOfTime } from './axis'
import { countItems, displayedStaff } from './staff'
import { splitTimelineItems } from './timeline-items'

const dayStartMs = march('00:00').getTime()
const person = (user_tag: string, display_name: string) => ({ user_tag, display_name, email: null, avatar_url: null })
const busy = (start: string, end: string) => ({ start: march(start).toISOString(), end: march(end).toISOString(), all_day: false })

// An edge that falls on another day widens nothing. In the third case the end lies 25 hours after
// midnight and in the fourth the start at -1, so both are ignored and 7 to 21 remains.
test.each([
  ['06:30', '07:15', [6, 21]],
  ['22:00', '23:30', [7, 24]],
  ['23:00', '06 01:00', [7, 21]],
  ['04 23:00', '01:00', [7, 21]],
])('with %s to %s the hours shown are %j', (start, end, hours) => {
  expect(hourWindow([{ events: [], busy: [busy(start, end)] }], dayStartMs)).toEqual(hours)
})

test('times stay within the axis, and a click means the nearest half hour', () => {
  const axis = { dayStartMs, winStartHour: 7, winEndHour: 21, pxPerHour: 64 }
  // 08:30 is 1.5 hours after 7, so 96 px. The times outside are held at 0 and at the full width of
  // 896.
  expect(['05:00', '08:30', '23:00'].map((time) => xOfTime(march(time).getTime(), axis))).toEqual([0, 96, 14 * 64])
  // At 463 px the time is 14.23 hours, which rounds to 14:00. One pixel more makes exactly 14.25,
  // which rounds up to 14:30.
  expect([7 * 64 + 15, 7 * 64 + 16].map((x) => timeAtX(x, axis))).toEqual([march('14:00'), march('14:30')])
})

test.each(['03-08', '11-01'])("times meet their labels before and after New York's clocks change on %s", (day) => {
  vi.stubEnv('TZ', 'America/New_York')
  onTestFinished(() => void vi.unstubAllEnvs())
  const at = (time: string) => new Date(`2026-${day}T${time}`)
  // Makes sure that the stubbed zone is in force and the clocks do change between the two times;
  // without that, the rest would pass and prove nothing.
  expect(at('00:00').getTimezoneOffset()).not.toBe(at('10:00').getTimezoneOffset())
  const axis = { dayStartMs: at('00:00').getTime(), winStartHour: 0, winEndHour: 24, pxPerHour: 10 }
  // At 10 px an hour 10:00 has to stand at 100, although 9 or 11 hours have really passed since
  // midnight.
  expect([at('00:30'), at('10:00')].map((time) => xOfTime(time.getTime(), axis))).toEqual([5, 100])
  expect([5, 100].map((x) => timeAtX(x, axis))).toEqual([at('00:30'), at('10:00')])
})

test('touching items share a lane, and what lasts a day or more takes none', () => {
  const events = [eventAt('meeting', '10:30', '11:30'), eventAt('trip', '04 09:00', '15:00')]
  // The busy times are given in reverse to show that lanes go by start. busy-1 ends at 11:00, just
  // as busy-0 begins, so both use lane 0, while the meeting at 10:30 overlaps them and takes lane
  // 1.
  const { allDay, timed, laneCount } = splitTimelineItems(events, [busy('11:00', '12:00'), busy('10:00', '11:00')])
  expect(allDay.map(({ key }) => key)).toEqual(['trip'])
  expect(timed.map(({ item, lane }) => `${item.key} ${lane}`)).toEqual(['busy-1 0', 'meeting 1', 'busy-0 0'])
  expect(laneCount).toBe(2)
})

test.each([
  [{}, ['han', 'kang', 'lee']],
  [{ withEvents: true }, ['lee']],
  [{ pinnedOnly: true }, ['han']],
])('pinned people come first, the others by name; with %j', (filters, tags) => {
  // By name han would come last, so its first place can only be due to the pin. Its unknown day
  // also keeps it out of the withEvents case.
  const staff = [
    { user: person('lee', '이도윤'), row: { events: [], busy: [busy('10:00', '11:00')] } },
    { user: person('han', '한지우'), row: undefined },
    { user: person('kang', '강현우'), row: { events: [], busy: [] } },
  ]
  // A pinned tag without a staff member adds no row here; it is useStaff that adds such people.
  const shown = displayedStaff(staff, ['han', 'gone'], { withEvents: false, pinnedOnly: false, ...filters })
  expect(shown.map(({ user }) => user.user_tag)).toEqual(tags)
})

test('a day off in Seoul fills only its own date in London, though it also reaches into the day before', async () => {
  vi.stubEnv('TZ', 'Europe/London')
  onTestFinished(() => void vi.unstubAllEnvs())
  // This is 6 March from midnight to its last second in Seoul, nine hours ahead of UTC. London is
  // on UTC then, so there it begins at 15:00 on the 5th.
  const [start, end] = ['2026-03-05T15:00:00Z', '2026-03-06T14:59:59Z']
  const events = [{ id: 'off', series_id: 'off', all_day: true, start_at: start, end_at: end }]
  standInApi({ calendar: { timeline: async () => ({ ara: { events, busy: [{ start, end, all_day: true }] } }) } })
  const countOn = async (day: string, next: string) =>
    countItems(
      (await fetchTimeline(['ara'], { start: march(`${day} 00:00`).toISOString(), end: march(`${next} 00:00`).toISOString() })).get('ara'),
    )
  // The 2 on the 6th are the event and the busy time, each counted once.
  expect([await countOn('05', '06'), await countOn('06', '07')]).toEqual([0, 2])
})

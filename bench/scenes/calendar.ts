/*
 * Measures how fast the calendar paints once its data has arrived, by answering its requests with
 * generated events so that the time of a real server stays out. The calendar first opens on an
 * empty day, then goes through the views, each with an answer prepared before the switch. The
 * pushed changes rely on the week view being the last one shown, and the staff view gets its
 * people and rows from answers of its own. At the end the calendar is opened and left once more,
 * to see what goes on running.
 */
import { openCalendar, showView } from '../../e2e/calendar/calendar-page'
import { openChannel } from '../../e2e/support/locators'
import type { Scene } from '../scene'

const hourMs = 3_600_000
const eventsRoute = /\/calendar\/events\?/
const timelineRoute = /\/calendar\/timeline\?/
const times = <Item>(count: number, make: (n: number) => Item) => Array.from({ length: count }, (_, n) => make(n))

/** The nth of many events, spread over so many days from the first, within working hours. */
function event(kind: string, n: number, firstDay: number, days: number) {
  // Starts fall on half hours from 8:00 to 19:00, and each event lasts an hour. For n 5 over 7
  // days: day 5, and 55 % 23 is 9, so 8 + 4.5 gives 12:30.
  const start = firstDay + (n % days) * 24 * hourMs + (8 + ((n * 11) % 23) / 2) * hourMs
  const [start_at, end_at] = [start, start + hourMs].map((time) => new Date(time).toISOString())
  return {
    id: `${kind}-${n}`,
    series_id: `${kind}-${n}`,
    calendar_id: 'company',
    title: `${kind} ${n}`,
    location: '라운지',
    start_at,
    end_at,
  }
}

/** 3,000 events in each view's period, a burst of pushed changes, and a day of 80 busy people. */
export const scene: Scene = {
  async play({ control, signIn, answer, figure, screenshot }) {
    const { page, ...probes } = await signIn('한지우')
    // Midnight and weekday come from the page, so that the events fall on the days of the
    // browser's time zone and not on those of the Node process. On a Wednesday the weekday is 3
    // and the Sunday lies three days back.
    const { today, weekday } = await page.evaluate(() => ({ today: new Date().setHours(0, 0, 0, 0), weekday: new Date().getDay() }))
    const sunday = today - weekday * 24 * hourMs
    const leave = () => openChannel(page, /공지사항/)

    await answer(page, eventsRoute, { events: [] })
    await openCalendar(page)
    await showView(page, '일')

    const views = [
      { view: '월', name: 'month', from: sunday - 7 * 24 * hourMs, days: 21, selector: '[data-day] button', atMost: 100 },
      { view: '일정', name: 'agenda', from: today, days: 70, selector: '[aria-label="일정 목록"] button', atMost: 300 },
      { view: '주', name: 'week', from: sunday, days: 7, selector: '[data-day] button', atMost: 100 },
    ] as const
    for (const { view, name, from, days, selector, atMost } of views) {
      await answer(page, eventsRoute, { events: times(3000, (n) => event(name, n, from, days)) })
      const painted = await probes.paintAfterAnswer(eventsRoute, () => showView(page, view), { selector, text: name })
      figure(`${name} of 3,000 events after its answer, ms`, painted, { atMost })
      await screenshot(page, `calendar-${name}`)
    }

    const burst = await probes.smoothness(async () => {
      for (let n = 0; n < 100; n++) {
        // The ids week-0 to week-99 are those of events the week view already has, so the pushes
        // change events in place and do not add any.
        await control.push({ type: 'calendar.event_upsert', event: { ...event('week', n, sunday, 7), title: `changed ${n}` } })
      }
      // Being in the document is enough here: in a crowded day the event may be covered or out of
      // sight.
      await page.getByText('changed 92').first().waitFor({ state: 'attached' })
    })
    figure('longest task during 100 pushed changes, ms', burst.longestTaskMs, { atMost: 100 })

    const users = times(80, (n) => ({ user_tag: `staff-${n}`, display_name: `직원 ${n}` }))
    // Person 0 has events 0 to 9, person 1 has 1 to 10, so neighbours' days differ by a shift.
    // With a single day, n % 1 is 0 and all of them fall on today.
    const rows = users.map(({ user_tag }, person) => [user_tag, { events: times(10, (n) => event('staff', person + n, today, 1)) }])
    await answer(page, eventsRoute, { events: [] })
    await answer(page, /\/devices\/users\?/, { users })
    await answer(page, timelineRoute, { rows: Object.fromEntries(rows) })
    const bar = { selector: '[aria-label="직원 일정"] li button', text: 'staff' }
    figure('80 people after their answer, ms', await probes.paintAfterAnswer(timelineRoute, () => showView(page, '직원'), bar), {
      atMost: 200,
    })
    await screenshot(page, 'calendar-staff')

    await page.mouse.move(900, 500)
    const scrolling = await probes.smoothness(async () => {
      for (let turn = 0; turn < 40; turn++) await page.mouse.wheel(0, 100)
    })
    figure('frames dropped scrolling the staff, %', scrolling.droppedPercent, { atMost: 2 })

    // Left before the measured round, so that the round starts and ends in the same channel with
    // the calendar closed.
    await leave()
    const left = await probes.leftRunning(async () => {
      await openCalendar(page)
      await showView(page, '직원')
      await leave()
    })
    figure('timers and listeners left after closing', left.timers + left.listeners, { atMost: 0 })
  },
}

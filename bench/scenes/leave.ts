/*
 * Measures the year calendar with 4,000 requests of 300 people: the first paint, a drag over
 * several months, and what is left after closing. `largeYear` builds both answers from the same
 * `person`, so the tags in the requests match those in the balances. The answers have to be set
 * before the tool is opened, because opening it is the step that is timed.
 */
import { button, openChannel, openTool } from '../../e2e/support/locators'
import { leaveTypeLabels } from '../../sandbox/server/company/leave'
import { seoulDay } from '../../sandbox/server/company/seoul-time'
import { workingDaysBetween } from '../../sandbox/server/company/working-days'
import type { Scene } from '../scene'

const people = 300
const requestCount = 4000

function largeYear(year: string) {
  const days = workingDaysBetween(`${year}-01-01`, `${year}-12-31`)
  const types = Object.entries(leaveTypeLabels)
  const person = (n: number) => ({ user_tag: `person.${n % people}`, display_name: `직원 ${n % people}` })
  const requests = Array.from({ length: requestCount }, (_, n) => {
    // One to three working days in a row, starting at day `n % days.length`. The start lies within
    // the year, so there is at least one day, but a run near the end of December is cut short:
    // from the last day on it is one day even when three are wanted.
    const working_days = days.slice(n % days.length).slice(0, 1 + (n % 3))
    const [type, type_label] = types[n % types.length] ?? []
    // Counts the days after that cut, so the total agrees with the list.
    const period = { start_date: working_days[0], end_date: working_days.at(-1), working_days, total_days: working_days.length }
    // Requests 0, 7, 14 and so on are pending, the others approved.
    return { id: `leave-${n}`, ...person(n), type, type_label, status: n % 7 ? 'approved' : 'pending', ...period }
  })
  return { requests, rows: Array.from({ length: people }, (_, n) => ({ ...person(n), summary: {} })) }
}

/** The year calendar of a large company. */
export const scene: Scene = {
  async play({ signIn, answer, figure, screenshot }) {
    // The year as it is in Seoul, which around New Year can differ from that of the machine.
    const year = seoulDay(Date.now()).slice(0, 4)
    const { requests, rows } = largeYear(year)
    const { page, ...probes } = await signIn('한지우')
    await answer(page, /\/leave\/calendar/, { requests })
    await answer(page, /\/leave\/balances/, { rows })
    const open = () => openTool(page, '연차·휴가')
    const leave = () => openChannel(page, /공지사항/)

    const dayOff = { selector: '[data-day][aria-label*="휴가"]' }
    figure('year painted after its answer, ms', await probes.paintAfterAnswer(/\/leave\/calendar/, open, dayOff), { atMost: 300 })
    await screenshot(page, 'leave')

    // Measured before the press; the position holds for the drag only as long as the page does not
    // scroll in between.
    const last = await page.locator(`[data-day="${year}-08-20"]`).boundingBox()
    if (!last) throw new Error('August is not on the page.')
    await page.locator(`[data-day="${year}-01-08"]`).hover()
    await page.mouse.down()
    const drag = await probes.smoothness(() => page.mouse.move(last.x + 5, last.y + 5, { steps: 180 }))
    figure('frames dropped in a drag, %', drag.droppedPercent, { atMost: 5 })
    await page.mouse.up()
    await button(page, '취소').click()

    await leave()
    // Starts and ends with the calendar closed. Waiting for a day off in between makes sure that
    // the calendar was drawn before it is left.
    const left = await probes.leftRunning(async () => {
      await open()
      await page.locator(dayOff.selector).first().waitFor()
      await leave()
    })
    figure('timers and listeners left after closing', left.timers + left.listeners, { atMost: 0 })
  },
}

/*
 * Seeds leave for the same people at four moments around a turn of the year, then checks the
 * statuses by starting year and that no person has the same working day twice.
 */
import { expect, test } from 'vitest'
import { seoulDay } from '../../server/company/seoul-time'
import { createCompany } from '../company'
import { seedLeave } from './leave'

const { people } = createCompany(Date.now())

test.each(['2026-06-10T01:00Z', '2026-12-31T14:00Z', '2026-12-31T16:00Z', '2028-01-03T01:00Z'])(
  "at %s Seoul's year has leave that waits, the next has some too, and nobody is off twice",
  (time) => {
    const now = Date.parse(time)
    // The third time is 16:00 UTC on the last day of 2026, which is already 2027 in Seoul.
    const year = Number(seoulDay(now).slice(0, 4))
    const leave = seedLeave(people, now)
    const statusesIn = (year: number) => leave.filter(({ startDate }) => startDate.startsWith(`${year}`)).map(({ status }) => status)
    expect(statusesIn(year)).toContain('pending')
    expect(statusesIn(year + 1)).toContain('approved')
    const daysOff = leave.flatMap(({ tag, workingDays }) => workingDays.map((day) => `${tag} ${day}`))
    expect(new Set(daysOff).size).toBe(daysOff.length)
  },
)

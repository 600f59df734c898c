import { timeZoneCityName } from '~/foundation/clocks/time-zones'
import type { WorldClockEntry } from '../clock-list'
import { timeZoneFlag } from './catalogue'
import { calendarDateKey, localTimeZone, showsSameLocalTime, workHourCells } from './zone-time'

/** One of my hours: the zone works and so do I, only the zone works, or it does not. */
export type AvailabilityCell = 'both' | 'work' | ''

/** All clocks of one zone. */
export interface ZoneGroup {
  tz: string
  label: string
  emoji: string
  employees: WorldClockEntry[]
  /** Of its regions and employees alike. */
  memberIds: string[]
}

export interface ZoneLane {
  group: ZoneGroup
  /** By my own hour of the day. */
  cells: AvailabilityCell[]
}

export interface Lanes {
  myTz: string
  myCity: string
  myCells: AvailabilityCell[]
  /** Zones that show my own time have none. */
  lanes: ZoneLane[]
  countries: ZoneGroup[]
}

/** In the order in which the zones first occur. The last region of a zone names it. */
export function groupByZone(clocks: readonly WorldClockEntry[]): ZoneGroup[] {
  return [...new Set(clocks.map(({ timeZone }) => timeZone))].map((tz) => {
    const members = clocks.filter(({ timeZone }) => timeZone === tz)
    const regions = members.filter(({ userTag }) => !userTag)
    return {
      tz,
      label: regions.findLast(({ label }) => label)?.label ?? timeZoneCityName(tz),
      emoji: regions.findLast(({ emoji }) => emoji)?.emoji ?? timeZoneFlag(tz),
      employees: members.filter(({ userTag }) => userTag),
      memberIds: members.map(({ id }) => id),
    }
  })
}

function buildLanes(clocks: readonly WorldClockEntry[], myTz: string, now: number): Lanes {
  const myHours = workHourCells(myTz, now)
  const cellsOf = (zone: string) =>
    workHourCells(zone, now).map((works, hour): AvailabilityCell => {
      if (!works) return ''
      return myHours[hour] ? 'both' : 'work'
    })
  const countries = groupByZone(clocks).filter(({ tz }) => !showsSameLocalTime(tz, myTz, now))
  const lanes = countries.map((group) => ({ group, cells: cellsOf(group.tz) }))
  return { myTz, myCity: timeZoneCityName(myTz), myCells: cellsOf(myTz), lanes, countries }
}

const built = new WeakMap<readonly WorldClockEntry[], { day: string; lanes: Lanes }>()
/** Asked for once a minute, since that is dear and both boards want to know. */
let device = { now: Number.NaN, zone: '' }

/** Built once for a list, a day and the device's zone, which may change while the window is open. Widget and panel share them. */
export function useWorldClockLanes(clocks: readonly WorldClockEntry[], now: number): Lanes {
  if (device.now !== now) device = { now, zone: localTimeZone() }
  const [myTz, day] = [device.zone, calendarDateKey(now)]
  const known = built.get(clocks)
  if (known?.day === day && known.lanes.myTz === myTz) return known.lanes
  const lanes = buildLanes(clocks, myTz, now)
  built.set(clocks, { day, lanes })
  return lanes
}

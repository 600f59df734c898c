/*
 * Draws the clock board in its small form for the present minute, without any state or controls.
 */
import type { WorldClockEntry } from '../clock-list'
import { useWorldClockLanes } from '../zones/lanes'
import { HourAxis } from './ClockAvailabilityRow'
import { positionOf } from './day-axis'
import { LaneRows } from './LaneRows'

/** Small and only to be read. */
export function CompactClockBoard({ clocks, now }: { clocks: WorldClockEntry[]; now: number }) {
  const day = useWorldClockLanes(clocks, now)
  const position = positionOf(now)
  // Marker and present share one position. No onScrub is passed, so the rows draw bare bars and no
  // sliders.
  return (
    <>
      <HourAxis everyHours={6} caption="현재" compact />
      <LaneRows day={day} instant={now} nowPosition={position} markerPosition={position} compact />
    </>
  )
}

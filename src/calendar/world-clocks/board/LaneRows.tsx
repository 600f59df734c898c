/*
 * Stacks the board's rows, mine first and then one for each zone, and lays the time lines over
 * them all. The marker, scrub handler and compact flag pass through unchanged, while instant is
 * turned into each row's local time.
 */
import { clockFace } from '../zones/catalogue'
import type { Lanes, ZoneLane } from '../zones/lanes'
import { timeInZone } from '../zones/zone-time'
import { type BoardMarks, ClockAvailabilityRow, TimeLines } from './ClockAvailabilityRow'
import { EmployeeAvatars } from './EmployeeAvatars'

interface RowProps extends BoardMarks {
  /** Whose local times are shown. */
  instant: number
}

interface LaneRowsProps extends RowProps {
  day: Lanes
  nowPosition: number
}

/** My own row, and below it one for each zone. */
export function LaneRows({ day, instant, nowPosition, ...marks }: LaneRowsProps) {
  // TimeLines divides the block's height by rowCount, so rows must be equally high and nothing
  // else may take up space here. With three zones there are four rows of 25% each. The block is
  // relative because the lines are placed absolutely within it.
  return (
    <span className="relative block">
      <ClockAvailabilityRow name={`나 · ${day.myCity}`} cells={day.myCells} time={timeInZone(day.myTz, instant).time} {...marks} />
      {day.lanes.map((lane) => (
        <ZoneGroupRow key={lane.group.tz} {...lane} instant={instant} {...marks} />
      ))}
      <TimeLines rowCount={day.lanes.length + 1} nowPosition={nowPosition} markerPosition={marks.markerPosition} compact={marks.compact} />
    </span>
  )
}

function ZoneGroupRow({ group, cells, instant, ...marks }: RowProps & ZoneLane) {
  // Compact avatars are not clickable, as that board stands inside a button. An empty emoji also
  // falls back to the clock face.
  const icon =
    group.employees.length > 0 ? (
      <EmployeeAvatars
        employees={group.employees}
        most={3}
        showPresence={false}
        clickable={!marks.compact}
        sizeClass={marks.compact ? 'size-4' : 'size-5.5'}
        textClass={marks.compact ? 'text-[7px]' : 'text-[9px]'}
      />
    ) : (
      <span aria-hidden>{group.emoji || clockFace}</span>
    )
  return <ClockAvailabilityRow icon={icon} name={group.label} cells={cells} time={timeInZone(group.tz, instant).time} {...marks} />
}

/*
 * Shows the full clock board and below it the registered zones, each with its present local time
 * and a button to remove it. One minute clock feeds both parts, so they change together. Scrubbing
 * is held inside the board, which leaves the cards at the present. Removal is passed up, not done
 * here.
 */
import { MapPin, Trash2 } from 'lucide-react'
import { useCurrentMinute } from '~/foundation/clocks/clock-tick'
import { timeZoneCityName } from '~/foundation/clocks/time-zones'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { classes } from '~/foundation/kit/classes'
import type { WorldClockEntry } from '../clock-list'
import { clockFace } from '../zones/catalogue'
import { groupByZone, type ZoneGroup } from '../zones/lanes'
import { type DayPhase, timeInZone } from '../zones/zone-time'
import { ClockBoard } from './ClockBoard'
import { EmployeeAvatars } from './EmployeeAvatars'

/**
 * Typed as a Record, so a phase added to DayPhase does not compile until it has a label.
 */
const phaseLabels: Record<DayPhase, string> = { work: '근무 중', sleeping: '취침', morning: '이른 시간', evening: '늦은 시간' }

/** The full board, and below it a card for each zone. */
export function ZoneGroupList({ clocks, onRemove }: { clocks: WorldClockEntry[]; onRemove(ids: string[], label: string): void }) {
  const now = useCurrentMinute()
  // Clocks of one zone share a card, so there may be fewer cards than clocks. Each card's removal
  // passes all of the group's memberIds, which takes its employees along.
  const groups = groupByZone(clocks)
  return (
    <>
      <ClockBoard clocks={clocks} now={now} />
      {groups.length === 0 ? (
        <p className="py-6 text-center text-muted">아직 등록된 지역·직원이 없습니다</p>
      ) : (
        <ul aria-label="지역" className="divide-y divide-line border-line border-y">
          {groups.map((group) => (
            <ZoneGroupCard key={group.tz} group={group} now={now} onRemove={() => onRemove(group.memberIds, group.label)} />
          ))}
        </ul>
      )}
    </>
  )
}

function ZoneGroupCard({ group, now, onRemove }: { group: ZoneGroup; now: number; onRemove(): void }) {
  const { tz, label, emoji, employees } = group
  // dayOffset tells how far the zone's date is from mine: 1 is shown as +1, -1 brings its own
  // sign, and 0 shows nothing.
  const { time, dayOffset, offsetLabel, phase } = timeInZone(tz, now)
  // Without employees the last entry is false and is filtered out, so that neither 0명 nor a loose
  // separator appears.
  const facts = [timeZoneCityName(tz), offsetLabel, employees.length > 0 && `${employees.length}명`].filter(Boolean)
  // The time's box has a fixed width and takes its height from the row, as size containment
  // ignores its content. A new minute therefore cannot shift the rest of the card.
  return (
    <li className="flex h-14 items-center gap-3">
      <span aria-hidden className="w-7 shrink-0 text-center text-[22px]">
        {emoji || clockFace}
      </span>
      <div className="min-w-0 flex-1">
        <div className="flex items-center gap-2">
          <span title={label} className="truncate font-semibold text-ink">
            {label}
          </span>
          <EmployeeAvatars employees={employees} most={5} sizeClass="size-5.5" textClass="text-[9px]" />
        </div>
        <p className="flex items-center gap-1 text-muted text-small">
          <MapPin size={12} className="shrink-0 text-faint" />
          <span className="truncate">{facts.join(' · ')}</span>
        </p>
      </div>
      <div className="flex w-16 shrink-0 flex-col justify-center self-stretch text-right tabular-nums [contain:size_layout]">
        <p className={classes('text-title', phase === 'sleeping' ? 'text-muted' : 'text-ink')}>
          {time}
          {dayOffset !== 0 && <span className="ml-0.5 align-top text-micro text-muted">{dayOffset > 0 ? `+${dayOffset}` : dayOffset}</span>}
        </p>
        <p className={classes('text-caption', phase === 'work' ? 'text-emerald-700' : 'text-muted')}>{phaseLabels[phase]}</p>
      </div>
      <IconButton label="국가 삭제(직원 포함)" size="small" onClick={onRemove}>
        <Trash2 />
      </IconButton>
    </li>
  )
}

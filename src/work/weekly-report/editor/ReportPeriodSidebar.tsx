/*
 * Lists the weeks to choose from, the recent ones first and then older ones found in the status
 * map. Selection belongs to the parent: a click only reports the week, and the highlight follows
 * from `selected`.
 */
import { Plus } from 'lucide-react'
import { useClockTick } from '~/foundation/clocks/clock-tick'
import { Button } from '~/foundation/kit/buttons/Button'
import { ListRow } from '~/foundation/kit/lists/ListRow'
import { Tag } from '~/foundation/kit/marks/Tag'
import { recentIsoWeeks, weekRangeLabel } from '../model/weeks'
import { ReportStatusIcon } from '../ReportStatusIcon'
import type { WeekStatus } from '../session/state'

interface ReportPeriodSidebarProps {
  selected: string
  statusMap: ReadonlyMap<string, WeekStatus>
  onSelect(period: string): void
  onNew(): void
}

export function ReportPeriodSidebar({ selected, statusMap, onSelect, onNew }: ReportPeriodSidebarProps) {
  // Counted from the ticking clock, so a list left open moves on when a new week begins. The first
  // entry gets the tag for this week, which relies on the newest coming first.
  const recent = recentIsoWeeks(12, new Date(useClockTick(60_000)))
  // Of earlier weeks those that have a report.
  const earlier = [...statusMap.keys()].filter((week) => !recent.includes(week))
  // Sorted as text and then reversed, which gives newest first as long as the ids put the year
  // before a week number of fixed width.
  const weeks = [...recent, ...earlier.sort().reverse()]
  return (
    <>
      <div className="grid px-2 py-1">
        <Button icon={<Plus size={14} />} onClick={onNew}>
          이번 주 보고서
        </Button>
      </div>
      {weeks.map((week, place) => (
        <ListRow
          key={week}
          twoLines
          active={week === selected}
          aria-current={week === selected}
          startElement={<ReportStatusIcon status={statusMap.get(week) ?? 'none'} />}
          title={
            <span className="flex items-center gap-1.5">
              {week} {place === 0 && <Tag tone="indigo">이번주</Tag>}
            </span>
          }
          metaElements={[weekRangeLabel(week)]}
          onClick={() => onSelect(week)}
        />
      ))}
    </>
  )
}

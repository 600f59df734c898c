/*
 * Shows the controls above the staff rows: search, number of people, hours, scale and two filters.
 * It keeps no state of its own. Each control reports just the field it changes through onChange,
 * and the new look arrives with the next choices from the parent.
 */
import { CalendarCheck, Clock, Pin, Users } from 'lucide-react'
import { ToggleButton } from '~/foundation/kit/buttons/ToggleButton'
import { SearchField } from '~/foundation/kit/fields/SearchField'
import { Toolbar } from '~/foundation/kit/page/Toolbar'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { SegmentedTabs } from '~/foundation/kit/tabs/SegmentedTabs'
import type { StaffFilters } from './staff'

interface TimelineChoices extends StaffFilters {
  /**
   * Kept as typed; useStaff trims it before searching.
   */
  searchText: string
  /**
   * When false, the shown hours follow from the rows, starting from 7 to 21.
   */
  wholeDay: boolean
  pxPerHour: number
}

export const firstChoices: TimelineChoices = { searchText: '', withEvents: false, pinnedOnly: false, wholeDay: false, pxPerHour: 64 }

/**
 * The keys are strings for the tabs and are turned back into numbers on selection. The pxPerHour
 * in firstChoices must be among them, or no tab would match at the start.
 */
const densities = [
  { key: '48', label: '좁게' },
  { key: '64', label: '보통' },
  { key: '96', label: '넓게' },
].map((density) => ({ ...density, tooltip: `밀도 ${density.key}px/h` }))

interface TimelineToolbarProps {
  choices: TimelineChoices
  onChange(change: Partial<TimelineChoices>): void
  /**
   * Counts all stored pins, including people the present search does not list. At zero the button
   * shows no number.
   */
  pinnedCount: number
  /**
   * Text rather than a number, because a list that was cut off reads like '101명 이상'.
   */
  shownCount: string
}

export function TimelineToolbar({ choices, onChange, pinnedCount, shownCount }: TimelineToolbarProps) {
  const { searchText, withEvents, pinnedOnly, wholeDay, pxPerHour } = choices
  return (
    <Toolbar
      className="border-line border-b px-5 py-2 narrow:px-3"
      search={<SearchField placeholder="직원 검색" value={searchText} onSearch={(text) => onChange({ searchText: text })} />}
      actions={
        <>
          <span className="flex h-6 items-center gap-1 rounded-full bg-well px-2 text-caption text-soft">
            <Users size={12} />
            {shownCount}
          </span>
          <ToggleButton
            pressed={wholeDay}
            {...tooltip(wholeDay ? '업무시간만 보기' : '0–24시 전체 보기')}
            onClick={() => onChange({ wholeDay: !wholeDay })}
          >
            <Clock size={14} />
            {wholeDay ? '24h' : '업무시간'}
          </ToggleButton>
          <SegmentedTabs
            label="밀도"
            items={densities}
            selected={String(pxPerHour)}
            onSelect={(key) => onChange({ pxPerHour: Number(key) })}
          />
        </>
      }
    >
      <ToggleButton pressed={withEvents} onClick={() => onChange({ withEvents: !withEvents })}>
        <CalendarCheck size={14} />
        일정 있는 사람
      </ToggleButton>
      <ToggleButton pressed={pinnedOnly} onClick={() => onChange({ pinnedOnly: !pinnedOnly })}>
        <Pin size={14} />
        고정 {pinnedCount > 0 && pinnedCount}
      </ToggleButton>
    </Toolbar>
  )
}

/*
 * Puts a button in the header that sums up the calendars and opens a popover to show, hide,
 * export, delete or add them. Visibility belongs to the owner, while this component holds just
 * what is open. Creating and deleting both end in load.reload, which is how a changed list gets
 * back here through the props.
 */
import { ChevronDown, Plus } from 'lucide-react'
import { useState } from 'react'
import { LoadFailure } from '~/foundation/async/LoadFailure'
import type { Load } from '~/foundation/async/use-load'
import { Button } from '~/foundation/kit/buttons/Button'
import { Popover } from '~/foundation/kit/popups/Popover'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import type { CalendarInfo } from '~/platform/bridge/tool-records/calendar'
import { ColorDot } from '../events/marks'
import { CalendarListRow } from './CalendarListRow'
import { NewCalendarDialog } from './NewCalendarDialog'

interface CalendarManagerMenuProps {
  /**
   * Its value is never read here, hence unknown. It serves to reload, and to tell of a failure
   * when there are no calendars to list.
   */
  load: Load<unknown>
  calendars: readonly CalendarInfo[]
  isVisible(id: string): boolean
  onToggle(id: string): void
}

/**
 * Limits the dots, not the numbers. With six calendars of which five are visible, the button shows
 * the first four dots, hidden calendars included, and 5/6.
 */
const mostDots = 4

export function CalendarManagerMenu({ load, calendars, isVisible, onToggle }: CalendarManagerMenuProps) {
  // Both the open state and the element that the popover is placed against: null means closed. A
  // second click on the button sets it back to null.
  const [anchor, setAnchor] = useState<HTMLElement | null>(null)
  // Kept apart from the anchor, because the dialog stands outside the popover and stays mounted
  // while closed. That is what lets it remember its fields between openings.
  const [isAdding, setIsAdding] = useState(false)
  const visibleCount = calendars.filter(({ id }) => isVisible(id)).length
  return (
    <>
      <Button
        variant="plain"
        aria-label="캘린더 관리"
        aria-haspopup="dialog"
        aria-expanded={anchor !== null}
        {...tooltip('캘린더 관리')}
        className="gap-1.5! px-2! narrow:-ml-2 narrow:h-9! narrow:text-small!"
        onClick={(click) => setAnchor(anchor ? null : click.currentTarget)}
      >
        <span className="flex -space-x-0.5 *:ring-1 *:ring-sheet">
          {calendars.slice(0, mostDots).map(({ id, color }) => (
            <ColorDot key={id} color={color} />
          ))}
        </span>
        <span className="@3xl:inline hidden">캘린더</span>
        <span className="font-normal text-muted">
          {visibleCount}/{calendars.length}
        </span>
        <ChevronDown size={14} />
      </Button>
      {anchor && (
        <Popover anchor={anchor} placement="bottom-end" label="캘린더 관리" className="w-88" onClose={() => setAnchor(null)}>
          <header className="flex items-center gap-2 border-line border-b py-3 pr-3 pl-4">
            <div className="min-w-0 flex-1">
              <h2 className="font-semibold text-ink">캘린더 관리</h2>
              <p className="text-muted text-small">표시할 캘린더와 공유 범위를 관리합니다</p>
            </div>
            <Button
              size="small"
              icon={<Plus size={14} />}
              onClick={() => {
                // The popover goes as the dialog comes; both updates land in one render. The
                // dialog would vanish with it if it were rendered inside.
                setAnchor(null)
                setIsAdding(true)
              }}
            >
              새 캘린더
            </Button>
          </header>
          <div className="max-h-90 overflow-y-auto p-1.5">
            {calendars.length === 0 && <LoadFailure load={load} />}
            <ul>
              {calendars.map((calendar) => (
                <CalendarListRow
                  key={calendar.id}
                  calendar={calendar}
                  isVisible={isVisible(calendar.id)}
                  onToggle={() => onToggle(calendar.id)}
                  onDeleted={load.reload}
                />
              ))}
            </ul>
          </div>
        </Popover>
      )}
      <NewCalendarDialog open={isAdding} onClose={() => setIsAdding(false)} onCreated={load.reload} />
    </>
  )
}

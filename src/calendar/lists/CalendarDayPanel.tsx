/*
 * Renders the calendar's side column: the chosen day's events above a short list of upcoming ones,
 * each row drawn by CalendarEventListItem. The owner supplies both lists ready-made, and the panel
 * renders from a deferred copy of its props, so it may briefly show the former day while the rest
 * of the page is already up to date. When the month's more button was pressed, the ids behind it
 * mark their rows and change the first section's heading. What the panel doesn't use itself goes
 * on to the rows as `view`.
 */
import { Plus } from 'lucide-react'
import { useDeferredValue } from 'react'
import { formatMonthDayWeekday } from '~/foundation/dates/labels'
import { classes } from '~/foundation/kit/classes'
import { NoticeStrip } from '~/foundation/kit/states/NoticeStrip'
import type { CalendarEvent } from '~/platform/bridge/tool-records/calendar'
import type { EventViewProps } from '../events/display'
import { openByClick } from '../events/open-by-click'
import { CalendarEventListItem } from './CalendarEventListItem'

/** More than a screen holds. The rest of a crowded day follows after the grid is painted. */
const firstRows = 24

interface CalendarDayPanelProps extends EventViewProps {
  /**
   * Its time is the key of the scrolling box, so another date mounts a new box that starts at the
   * top instead of keeping the old scroll position.
   */
  selectedDate: Date
  selectedDayEvents: readonly CalendarEvent[]
  /**
   * May hold events that are in selectedDayEvents too. The lists are separate siblings, so the
   * same id as a key in both doesn't clash.
   */
  upcomingEvents: readonly CalendarEvent[]
  /** The events behind the month's more button, when that was pressed. */
  moreFocusEventIds: ReadonlySet<string> | undefined
  /**
   * Gets no date: the owner has to know which day is selected. Offered here just when that day is
   * empty.
   */
  onCreate(): void
}

/** Follows right after the grid, which is painted without waiting for it. */
export function CalendarDayPanel(props: CalendarDayPanelProps) {
  const { selectedDate, selectedDayEvents, upcomingEvents, moreFocusEventIds, onCreate, ...view } = useDeferredValue(props)
  // The deferred length starts at 0, so a day of 60 events first renders 24 rows and then all 60
  // in a later pass. With 3 events the limit stays 24 and the slice simply gives 3.
  const rowCount = Math.max(firstRows, useDeferredValue(selectedDayEvents.length, 0))
  // This is the size of the set, not the number of rows found in the list. Undefined and an empty
  // set both give 0, which leaves out the notice and the accent.
  const moreCount = moreFocusEventIds?.size ?? 0
  return (
    <aside aria-label="선택한 날짜" className="flex w-73 shrink-0 flex-col border-line border-l">
      <header className="flex shrink-0 items-end justify-between px-4 pt-3 pb-2">
        <div>
          <p className="text-caption text-muted">일정</p>
          <h2 className="text-heading text-ink">{formatMonthDayWeekday(selectedDate)}</h2>
        </div>
        <span className="font-medium text-heading text-muted">{selectedDayEvents.length}</span>
      </header>
      <div key={selectedDate.getTime()} className="min-h-0 flex-1 overflow-y-auto">
        <section aria-label="이 날의 일정" className="pb-3">
          <CalendarDayListHeader
            title="이 날의 일정"
            count={selectedDayEvents.length}
            meta={moreCount > 0 ? `더보기 ${moreCount}` : '선택일'}
            active={moreCount > 0}
          />
          {moreCount > 0 && <NoticeStrip className="mx-4 my-2">달력에서 누른 더보기 항목을 목록에서 표시했습니다.</NoticeStrip>}
          {selectedDayEvents.slice(0, rowCount).map((ev) => (
            <CalendarEventListItem key={ev.id} ev={ev} highlighted={moreFocusEventIds?.has(ev.id)} {...view} />
          ))}
          {selectedDayEvents.length === 0 && (
            <button
              type="button"
              {...openByClick(onCreate)}
              className="mx-4 mt-1 flex h-14 w-[calc(100%-32px)] items-center justify-center gap-1.5 rounded-8 border border-line-strong border-dashed text-muted text-small transition-colors hover:bg-hover hover:text-ink"
            >
              <Plus size={14} />
              선택한 날짜에 일정이 없습니다
            </button>
          )}
        </section>
        <section aria-label="다가오는 일정" className="border-line border-t pt-1 pb-3">
          <CalendarDayListHeader title="다가오는 일정" count={upcomingEvents.length} meta="요약" />
          {upcomingEvents.map((ev) => (
            <CalendarEventListItem key={ev.id} ev={ev} showDate {...view} />
          ))}
          {upcomingEvents.length === 0 && <p className="px-4 py-2 text-muted text-small">예정된 일정이 없습니다</p>}
        </section>
      </div>
    </aside>
  )
}

interface CalendarDayListHeaderProps {
  title: string
  /**
   * The full length of the list, also while fewer rows are rendered.
   */
  count: number
  meta: string
  active?: boolean
}

/**
 * Sticks to the top of the scrolling box until its own section has passed, then the next header
 * takes its place. It has a background in both states because the rows scroll behind it.
 */
function CalendarDayListHeader({ title, count, meta, active = false }: CalendarDayListHeaderProps) {
  return (
    <div className={classes('sticky top-0 z-1 flex h-9 items-center px-4', active ? 'bg-accent-row' : 'bg-sheet')}>
      <span aria-hidden="true" className={classes('mr-2.5 h-3 w-0.75 rounded-full', active ? 'bg-accent' : 'bg-line-strong')} />
      <h3 className="font-semibold text-small text-soft">{title}</h3>
      <span className="ml-1.5 min-w-4.5 rounded-full bg-well px-1.5 py-px text-center font-semibold text-caption text-soft">{count}</span>
      <span className={classes('ml-auto text-caption', active ? 'text-accent-ink' : 'text-muted')}>{meta}</span>
    </div>
  )
}

/*
 * Draws the bar above the calendar with the period's title, the steps through time, the choice of
 * view and the buttons to create an event. It owns neither view nor date: each press is reported
 * to the owner, and the new title follows from the view and cursor handed back. Its own width, not
 * the window's, decides how much text the controls show.
 */
import { CalendarDays, ChevronLeft, ChevronRight, Columns3, List, Plus, RectangleVertical, Sparkles, Users } from 'lucide-react'
import type { ReactNode } from 'react'
import { Button } from '~/foundation/kit/buttons/Button'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { useNarrowerThan } from '~/foundation/kit/page/element-width'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { Spinner } from '~/foundation/kit/states/Spinner'
import { SegmentedTabs } from '~/foundation/kit/tabs/SegmentedTabs'
import { openByClick } from '../events/open-by-click'
import { type CalendarView, calendarViews, periodTitle, type Step } from './periods'
import { useAssistant } from './use-assistant'

/**
 * Needs an entry for each key of calendarViews, as does the icon table below: the tabs are built
 * by looking up both.
 */
const calendarViewLabels = { month: '월', week: '주', day: '일', timeline: '직원', agenda: '일정' }
const calendarViewIcon = { month: CalendarDays, week: Columns3, day: RectangleVertical, timeline: Users, agenda: List }

/**
 * Built once when the module loads, as nothing in it depends on props. The tooltip repeats the
 * label so that a tab still has a visible name when just its icon is shown.
 */
const viewTabs = calendarViews.map((key) => {
  const Icon = calendarViewIcon[key]
  return { key, label: calendarViewLabels[key], tooltip: calendarViewLabels[key], icon: <Icon size={14} /> }
})

/** From this width on the view buttons have room for their names. */
const namedViewsWidth = 960

interface CalendarHeaderProps {
  view: CalendarView
  cursor: Date
  /**
   * The spinner sits in a slot of fixed width, so nothing beside it moves when loading starts or
   * ends.
   */
  isLoading: boolean
  /**
   * Shown together with selectedCount, and just in a wide header.
   */
  visibleCount: number
  selectedCount: number
  /**
   * Passed in ready-made, so the header needs to know nothing of the calendars or their loading.
   */
  managerMenu: ReactNode
  /**
   * The arrows give -1 and 1, the today button 0. The owner works out the new date.
   */
  onStep(step: Step): void
  onViewChange(view: CalendarView): void
  onCreate(): void
}

/** One bar where there is room, else two. Under the desktop host the window is moved by it. */
export function CalendarHeader(props: CalendarHeaderProps) {
  // The buttons are exempt from the region that drags the window, as a press on them would
  // otherwise move it instead of clicking.
  const { view, cursor, isLoading, visibleCount, selectedCount, managerMenu, onStep, onViewChange, onCreate } = props
  // Measures the header element through the ref. Below 960 the view tabs drop their names and keep
  // the icons.
  const [headerRef, isTight] = useNarrowerThan(namedViewsWidth)
  // Bound to the view and date on display, so the assistant button needs no arguments.
  const askAssistant = useAssistant(view, cursor)
  return (
    <header
      ref={headerRef}
      className="@container flex shrink-0 flex-wrap items-center border-line border-b pr-3 pl-5 [-webkit-app-region:drag] narrow:pl-4 [&_button]:[-webkit-app-region:no-drag]"
    >
      <div className="flex h-11 items-center gap-2 narrow:h-12 narrow:w-full">
        <CalendarDays size={18} className="text-accent" />
        {/* Wide enough for every title, so that the arrows stay under the pointer while it steps. */}
        <h1 aria-live="polite" className="min-w-40 truncate text-ink text-title narrow:min-w-0 narrow:flex-1">
          {periodTitle(view, cursor)}
        </h1>
        <div className="flex items-center narrow:order-last narrow:-mr-1">
          <IconButton label="이전" onClick={() => onStep(-1)}>
            <ChevronLeft />
          </IconButton>
          <Button variant="plain" className="px-2!" onClick={() => onStep(0)}>
            오늘
          </Button>
          <IconButton label="다음" onClick={() => onStep(1)}>
            <ChevronRight />
          </IconButton>
        </div>
        <span className="flex w-3.5 text-muted">
          {isLoading && (
            <span role="status" aria-label="불러오는 중" className="late flex">
              <Spinner />
            </span>
          )}
        </span>
      </div>
      <div className="ml-auto flex h-11 items-center gap-2 narrow:w-full narrow:items-start narrow:gap-1">
        <span className="@5xl:block hidden rounded-full bg-well px-2.5 py-1 text-caption text-soft">
          표시 {visibleCount} · 선택 {selectedCount}
        </span>
        {managerMenu}
        <SegmentedTabs
          label="보기"
          size="md"
          className="narrow:mt-0.5 narrow:ml-auto"
          items={viewTabs}
          iconsOnly={isTight}
          selected={view}
          onSelect={onViewChange}
        />
        <Button
          aria-label="AI로 일정 등록"
          {...tooltip('AI로 일정 등록')}
          icon={<Sparkles size={14} />}
          className={compact}
          onClick={askAssistant}
        >
          <span className="@3xl:inline hidden">AI</span>
        </Button>
        <Button
          variant="primary"
          aria-label="새 일정"
          {...tooltip('새 일정')}
          icon={<Plus size={14} />}
          className={compact}
          {...openByClick(onCreate)}
        >
          <span className="@3xl:inline hidden">일정</span>
        </Button>
      </div>
    </header>
  )
}

/**
 * Makes a button square once the header is too narrow for its text, which is hidden at the same
 * width; the aria-label still names it. The constant may stand below the component because it is
 * read at render, after the module has run. Code at the top level above this line, such as
 * viewTabs, couldn't use it without throwing.
 */
const compact = 'gap-1.5! @max-3xl:w-8 @max-3xl:px-0! narrow:size-9!'

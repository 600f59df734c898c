/*
 * Draws the status board's top line: the day with its navigation, a slot for filters, and the
 * actions at the right end. Nothing here keeps state; date, filters and hall come in as props, and
 * each control reports the wanted change through a callback. BoardFilterFields and BoardActions
 * are separate components, so the caller decides what fills the header's two slots.
 */
import { CalendarDays, ChevronLeft, ChevronRight, ClipboardList, Trophy, UserCog } from 'lucide-react'
import type { ReactNode } from 'react'
import { seoulToday } from '~/foundation/dates/seoul-today'
import { useT } from '~/foundation/i18n/provider'
import { Button } from '~/foundation/kit/buttons/Button'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { RefreshButton } from '~/foundation/kit/buttons/RefreshButton'
import { ToggleButton } from '~/foundation/kit/buttons/ToggleButton'
import { SearchField } from '~/foundation/kit/fields/SearchField'
import { Tag } from '~/foundation/kit/marks/Tag'
import { FilterSelect } from '~/foundation/kit/page/FilterSelect'
import type { StatusBoardDay } from '~/platform/bridge/tool-records/status-board'
import type { HallPlacement } from '../aces/placement'
import type { BoardFilters } from '../members/member-list'
import { formatDayLabelKo, shiftSeoulDate } from '../seoul-day'

interface BoardHeaderProps {
  date: string
  /**
   * While true, the step forward is disabled and the button back to today is hidden, so the header
   * offers no later day.
   */
  isToday: boolean
  /**
   * Gets the day to show next: one day before or after `date`, or today in Seoul, worked out at
   * the click.
   */
  onDate(date: string): void
  children: ReactNode
  /** At the right end, always in reach. */
  actions: ReactNode
}

/** One line, which scrolls sideways where it has no room. */
export function BoardHeader({ date, isToday, onDate, children, actions }: BoardHeaderProps) {
  const t = useT()
  // The bar drags the desktop window. Each group of controls opts out with no-drag, because a drag
  // region would swallow its clicks; a control added outside these groups needs the same.
  return (
    <header className="flex h-11 shrink-0 items-center gap-2 whitespace-nowrap border-line border-b pr-2.5 pl-5 [-webkit-app-region:drag] narrow:h-12 narrow:pr-2 narrow:pl-2">
      <div className="narrow:scrollbar-none flex min-w-0 flex-1 items-center gap-2 self-stretch overflow-x-auto">
        <ClipboardList size={18} className="text-accent narrow:hidden" />
        {/* On the phone the tab below says it, and the line has room for little. */}
        <h1 className="text-ink text-title narrow:sr-only">{t('statusBoard.title')}</h1>
        <div className="flex shrink-0 items-center gap-1 [-webkit-app-region:no-drag]">
          <IconButton label="이전 날" onClick={() => onDate(shiftSeoulDate(date, -1))}>
            <ChevronLeft />
          </IconButton>
          <p aria-live="polite" className="flex items-center gap-1.5 font-medium text-ink">
            <CalendarDays size={14} className="text-faint narrow:hidden" />
            {formatDayLabelKo(date)}
            {isToday && <Tag tone="indigo">오늘</Tag>}
          </p>
          <IconButton label="다음 날" disabled={isToday} onClick={() => onDate(shiftSeoulDate(date, 1))}>
            <ChevronRight />
          </IconButton>
          {!isToday && (
            <Button size="small" onClick={() => onDate(seoulToday())}>
              오늘로
            </Button>
          )}
        </div>
        <div className="ml-auto flex shrink-0 items-center gap-2 [-webkit-app-region:no-drag]">{children}</div>
      </div>
      <div className="shrink-0 [-webkit-app-region:no-drag]">{actions}</div>
    </header>
  )
}

/**
 * `as const` keeps the values as literal types instead of string, which is what the `sort` of
 * BoardFilters accepts. A sort added there needs a row here to be selectable.
 */
const sorts = [
  { value: 'status', label: '작성순' },
  { value: 'dept', label: '부서순' },
  { value: 'name', label: '이름순' },
] as const

interface BoardFilterFieldsProps {
  filters: BoardFilters
  /**
   * When undefined, the choice for all departments is the only one offered.
   */
  departments: StatusBoardDay['departments'] | undefined
  onChange(filters: BoardFilters): void
}

/**
 * Each field sends back a whole new BoardFilters with one property replaced, so changing the
 * department keeps the query, the sort and the missing-only switch.
 */
export function BoardFilterFields({ filters, departments, onChange }: BoardFilterFieldsProps) {
  // The slug is the value because listColleagues compares it with department_slug; the name is
  // only what is read.
  const choices = departments?.map(({ slug, name }) => ({ value: slug, label: name })) ?? []
  return (
    <>
      <SearchField className="w-40" placeholder="이름 검색" value={filters.query} onSearch={(query) => onChange({ ...filters, query })} />
      <FilterSelect
        label="부서"
        options={[{ value: '', label: '전체 부서' }, ...choices]}
        value={filters.department}
        onChange={(department) => onChange({ ...filters, department })}
      />
      <FilterSelect label="정렬" options={sorts} value={filters.sort} onChange={(sort) => onChange({ ...filters, sort })} />
      <ToggleButton pressed={filters.missingOnly} onClick={() => onChange({ ...filters, missingOnly: !filters.missingOnly })}>
        미작성만
      </ToggleButton>
    </>
  )
}

interface BoardActionsProps {
  isRefreshing: boolean
  onRefresh(): void
  /**
   * The trophy button shows as active whenever `shownAs` is not null, whichever form that is, and
   * a click calls `toggle`.
   */
  hall: HallPlacement
  /** Only for those who may choose the board's members. */
  onManage?(): void
}

/**
 * Leaving out onManage removes its button altogether rather than disabling it.
 */
export function BoardActions({ isRefreshing, onRefresh, hall, onManage }: BoardActionsProps) {
  return (
    <div className="flex gap-0.5">
      <RefreshButton loading={isRefreshing} onClick={onRefresh} />
      <IconButton
        label="에이스 명예의 전당"
        active={hall.shownAs !== null}
        className="aria-pressed:bg-amber-100 aria-pressed:text-amber-700"
        onClick={hall.toggle}
      >
        <Trophy />
      </IconButton>
      {onManage && (
        <IconButton label="대상 구성원 설정" onClick={onManage}>
          <UserCog />
        </IconButton>
      )}
    </div>
  )
}

/*
 * Shows leave as a calendar of a whole year or of one month, with the filters above it. The
 * visible range decides what is loaded, `indexByDay` turns the loaded requests and the filter into
 * a map by day, and both calendars and the day dialog read from that map. Mode, month, filter and
 * the opened day are the state held here; the year and the refresh count come from outside. A day
 * clicked in the month view opens the dialog, while the year view passes periods straight to
 * `onRequest`.
 */
import { ChevronLeft, ChevronRight } from 'lucide-react'
import { useState } from 'react'
import { LoadFailure } from '~/foundation/async/LoadFailure'
import { useLoad } from '~/foundation/async/use-load'
import { formatYearMonth } from '~/foundation/dates/labels'
import { addMonths, toYmd } from '~/foundation/dates/local-days'
import { useTimeText } from '~/foundation/format/use-time-text'
import { Button } from '~/foundation/kit/buttons/Button'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { Checkbox } from '~/foundation/kit/choices/Checkbox'
import { toggled } from '~/foundation/kit/choices/toggled'
import { StatusDot } from '~/foundation/kit/marks/StatusDot'
import { Loading } from '~/foundation/kit/states/Loading'
import { Spinner } from '~/foundation/kit/states/Spinner'
import { SegmentedTabs } from '~/foundation/kit/tabs/SegmentedTabs'
import { TypeToggle } from '../LeaveMarks'
import { type LeaveWhoami, leaveTypeOrder } from '../records'
import { leaveApi } from '../service'
import { useYearLoad, type YearScope } from '../use-year-load'
import { type CalendarFilter, indexByDay, type RequestPeriod, visibleRange } from './day-index'
import { EmployeeFilter } from './EmployeeFilter'
import { LeaveDayDialog } from './LeaveDayDialog'
import { LeaveMonthView } from './LeaveMonthView'
import { LeaveYearCalendar } from './LeaveYearCalendar'

/**
 * `as const` keeps the keys as the literals 'year' and 'month' instead of plain strings, which is
 * what `setMode` accepts.
 */
const modes = [
  { key: 'year', label: '연간' },
  { key: 'month', label: '월간' },
] as const

/**
 * The filter at the start. It hides nobody, since an empty `userTags` lets everyone through;
 * changes spread it into a new object, so this constant stays as it is.
 */
const everything: CalendarFilter = { types: leaveTypeOrder, includePending: true, userTags: [] }

interface LeaveCalendarTabProps extends YearScope {
  me: LeaveWhoami
  /** Only for those who may request leave. */
  onRequest?: RequestPeriod
}

export function LeaveCalendarTab({ me, year, refreshCount, onRequest }: LeaveCalendarTabProps) {
  const [mode, setMode] = useState<'year' | 'month'>('year')
  // Separate from `year`: stepping from December 2026 to January 2027 leaves `year` alone, and the
  // employees offered in the filter still come from the balances of `year`. It also survives a
  // switch to the year view and back.
  const [month, setMonth] = useState(() => new Date())
  const [filter, setFilter] = useState(everything)
  // Holds the day's key and not its entries, so an open dialog looks them up in the current index
  // and follows a refresh or a changed filter.
  const [openDay, setOpenDay] = useState<string | null>(null)
  const today = useTimeText(() => toYmd(new Date()))

  // In month mode this also covers the days of the neighbouring months that fill up the grid. In
  // year mode, 2026 gives 2026-01-01 to 2026-12-31.
  const range = visibleRange(year, mode === 'month' ? month : null)
  // `includePending` goes to the service, so it belongs to what the load depends on. The types and
  // employees are left out, because `indexByDay` applies them to the data at hand.
  const load = useLoad(
    { ...range, includePending: filter.includePending, refreshCount },
    ({ start, end, includePending }) => leaveApi.calendar(start, end, includePending),
    { keepPrevious: true },
  )
  // Without data there are two cases: no error yet leaves `requests` undefined and shows the
  // loading text, while an error gives an empty list, so the calendar is drawn below the failure
  // message.
  const { isLoading, error } = load
  // Leave can be requested also while the others' can't be shown.
  const requests = load.data ?? (error === undefined ? undefined : [])
  // A failure here becomes an empty list: the filter then has nobody to offer, but the calendar
  // goes on working.
  const employees = useYearLoad({ year, refreshCount }, (year) => leaveApi.balances(year).catch(() => []))
  const index = requests && indexByDay(requests, filter)

  return (
    <>
      <div className="flex flex-wrap items-center gap-x-3 gap-y-2">
        <SegmentedTabs label="달력 보기" size="md" items={modes} selected={mode} onSelect={setMode} />
        {mode === 'year' ? <h3 className="font-semibold text-ink">{year}년 전체</h3> : <MonthStepper month={month} onChange={setMonth} />}
        <EmployeeFilter
          employees={employees.data ?? []}
          selected={filter.userTags}
          onChange={(userTags) => setFilter({ ...filter, userTags })}
        />
      </div>
      <div className="relative flex flex-wrap items-center gap-1.5">
        {leaveTypeOrder.map((type) => (
          <TypeToggle
            key={type}
            type={type}
            isOn={filter.types.includes(type)}
            onClick={() => setFilter({ ...filter, types: toggled(filter.types, type) })}
          />
        ))}
        <span className="flex items-center gap-1.5 px-2 text-small text-soft">
          <StatusDot tone="rose" />
          공휴일
        </span>
        <Checkbox
          label="대기 포함"
          checked={filter.includePending}
          onChange={(includePending) => setFilter({ ...filter, includePending })}
        />
        {/* It keeps its room, or a refresh could move the days under a pointer that drags. */}
        <span className={`ml-2 flex items-center gap-1.5 text-muted text-small ${isLoading ? '' : 'invisible'}`}>
          <span className="size-3">{isLoading && <Spinner size={12} />}</span>
          불러오는 중…
        </span>
      </div>
      <LoadFailure load={load} />
      {!index && <Loading text="휴가 불러오는 중…" />}
      {index && mode === 'year' && <LeaveYearCalendar year={year} today={today} index={index} myTag={me.user_tag} onRequest={onRequest} />}
      {index && mode === 'month' && (
        <LeaveMonthView month={month} today={today} index={index} onOpenDay={setOpenDay} onRequest={onRequest} />
      )}
      {openDay && (
        <LeaveDayDialog day={openDay} entries={index?.get(openDay) ?? []} onRequest={onRequest} onClose={() => setOpenDay(null)} />
      )}
    </>
  )
}

/**
 * The date stands for its whole month. The today button passes the present moment and not the
 * first of the month, so read only the year and month from it.
 */
function MonthStepper({ month, onChange }: { month: Date; onChange(month: Date): void }) {
  return (
    <div className="flex items-center">
      <IconButton label="이전 달" onClick={() => onChange(addMonths(month, -1))}>
        <ChevronLeft />
      </IconButton>
      <h3 className="w-21 text-center font-semibold text-ink">{formatYearMonth(month)}</h3>
      <IconButton label="다음 달" onClick={() => onChange(addMonths(month, 1))}>
        <ChevronRight />
      </IconButton>
      <Button size="small" variant="plain" onClick={() => onChange(new Date())}>
        오늘
      </Button>
    </div>
  )
}

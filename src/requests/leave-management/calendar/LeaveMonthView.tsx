/*
 * Draws one month as a large grid in which each day lists the names of those away. The grid also
 * holds days of the neighbouring months, which show their entries and can be opened but offer no
 * request button. `DayCell` cuts the list short and `Entry` draws a single name. The parent owns
 * all state: cells only report which day to open or to request.
 */
import { Plus } from 'lucide-react'
import { holidayName, isWeekendKst } from '~/foundation/dates/holidays'
import { formatMonthDayWeekday } from '~/foundation/dates/labels'
import { monthGrid, toYmd } from '~/foundation/dates/local-days'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { classes } from '~/foundation/kit/classes'
import { StatusDot } from '~/foundation/kit/marks/StatusDot'
import { tagTones } from '~/foundation/kit/marks/Tag'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { leaveTypeStyles } from '../labels'
import type { LeaveRequest } from '../records'
import { type DayIndex, isApproved, type RequestPeriod } from './day-index'
import { WeekdayHeader } from './WeekdayHeader'

/**
 * A day with five entries shows three names and "+2명 더"; with exactly three, the extra line is
 * left out.
 */
const mostEntries = 3

interface LeaveMonthViewProps {
  month: Date
  today: string
  index: DayIndex
  onOpenDay(day: string): void
  onRequest?: RequestPeriod
}

export function LeaveMonthView({ month, today, index, onOpenDay, onRequest }: LeaveMonthViewProps) {
  return (
    <div className="flex grow flex-col">
      <WeekdayHeader />
      <div className="grid grow auto-rows-fr grid-cols-7 gap-px overflow-hidden rounded-8 border border-line bg-line">
        {monthGrid(month)
          .flat()
          .map((date) => {
            const day = toYmd(date)
            // Comparing the month numbers without the year is enough, because a grid reaches no
            // further than the months next to its own.
            const isInMonth = date.getMonth() === month.getMonth()
            return (
              <DayCell
                key={day}
                date={date}
                isInMonth={isInMonth}
                isToday={day === today}
                entries={index.get(day) ?? []}
                onOpen={() => onOpenDay(day)}
                onRequest={onRequest && isInMonth ? () => onRequest(day, day) : undefined}
              />
            )
          })}
      </div>
    </div>
  )
}

interface DayCellProps {
  date: Date
  isInMonth: boolean
  isToday: boolean
  entries: LeaveRequest[]
  /**
   * The day number, every name and the line for the remaining entries all call this, so a click on
   * a name opens the whole day and not that one request.
   */
  onOpen(): void
  /**
   * Missing for users who may not request leave, and for days outside the month.
   */
  onRequest?(): void
}

function DayCell({ date, isInMonth, isToday, entries, onOpen, onRequest }: DayCellProps) {
  const holiday = holidayName(toYmd(date))
  // The order decides: a holiday stays rose even on a weekend or outside the month, then weekends
  // and outside days are muted, and only the remaining weekdays get full ink. Today ignores this
  // colour, as its number is white on a dark circle.
  const ink = holiday ? 'text-rose-700' : isWeekendKst(toYmd(date)) || !isInMonth ? 'text-muted' : 'font-medium text-ink'
  return (
    <div
      className={classes('has-row-controls flex min-h-24 min-w-0 flex-col gap-0.5 p-1 narrow:p-0.5', isInMonth ? 'bg-sheet' : 'bg-sunken')}
    >
      <div className="flex justify-between">
        <button
          type="button"
          aria-label={formatMonthDayWeekday(date)}
          aria-current={isToday ? 'date' : undefined}
          {...tooltip(holiday ?? undefined)}
          onClick={onOpen}
          className={classes(
            'size-6 shrink-0 rounded-full text-small',
            isToday ? 'bg-ink font-semibold text-white' : `hover:bg-hover ${ink}`,
          )}
        >
          {date.getDate()}
        </button>
        {onRequest && (
          <span className="row-control pointer-coarse:hidden narrow:hidden">
            <IconButton size="small" label="이 날짜로 휴가 신청" onClick={onRequest}>
              <Plus />
            </IconButton>
          </span>
        )}
      </div>
      {isInMonth && holiday && <span className="truncate px-1 text-caption text-rose-700">{holiday}</span>}
      {entries.slice(0, mostEntries).map((request) => (
        <Entry key={request.id} request={request} onOpen={onOpen} />
      ))}
      {entries.length > mostEntries && (
        <button type="button" onClick={onOpen} className="truncate px-1 text-left text-caption text-muted hover:text-ink narrow:px-0">
          +{entries.length - mostEntries}명 더
        </button>
      )}
    </div>
  )
}

/**
 * An approved request is a filled chip, any other a dashed outline with "(대기)" in its tooltip. The
 * exclamation marks in the classes make them important in Tailwind, so that they win over the
 * border and background that the tone's classes may set. The ½ stands for a morning and an
 * afternoon alike; the day dialog tells them apart.
 */
function Entry({ request, onOpen }: { request: LeaveRequest; onOpen(): void }) {
  const { tone } = leaveTypeStyles[request.type]
  const approved = isApproved(request)
  return (
    <button
      type="button"
      {...tooltip(`${request.display_name} · ${request.type_label}${approved ? '' : ' (대기)'}`)}
      onClick={onOpen}
      className={classes(
        'flex items-center gap-1 rounded-4 border px-1 text-caption narrow:gap-0 narrow:px-0.5',
        tagTones[tone],
        approved ? 'border-transparent!' : 'border-current! border-dashed bg-transparent!',
      )}
    >
      <span className="flex narrow:hidden">
        <StatusDot tone={tone} emphasis={approved ? undefined : 'pale'} />
      </span>
      <span className="truncate">{request.display_name}</span>
      {request.half_day && '½'}
    </button>
  )
}

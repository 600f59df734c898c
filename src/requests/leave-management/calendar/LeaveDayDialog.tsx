/*
 * A floating panel that lists who is away on one day, sorted by name, and can start a request for
 * that day. It keeps no state: the day, its entries and the closing are the caller's, and
 * `Absence` draws each request.
 */
import { CalendarDays, Plus } from 'lucide-react'
import { formatMonthDayWeekday } from '~/foundation/dates/labels'
import { Button } from '~/foundation/kit/buttons/Button'
import { dayOf } from '~/foundation/kit/date-fields/typed-dates'
import { StatusDot } from '~/foundation/kit/marks/StatusDot'
import { Tag } from '~/foundation/kit/marks/Tag'
import { FloatingPanel } from '~/foundation/kit/panels/FloatingPanel'
import { StatusTag } from '../LeaveMarks'
import { formatBreakdown, formatDays, formatLeaveRange, leaveTypeStyles } from '../labels'
import type { LeaveRequest } from '../records'
import { sortedByName } from '../rules'
import { isApproved, type RequestPeriod } from './day-index'

interface LeaveDayDialogProps {
  /**
   * A day key such as "2026-02-13", which `dayOf` turns into a date for the title.
   */
  day: string
  /**
   * May be empty, as days without leave can be opened too; a note then stands above the empty
   * list.
   */
  entries: LeaveRequest[]
  /**
   * Without it the request button is left out.
   */
  onRequest?: RequestPeriod
  onClose(): void
}

export function LeaveDayDialog({ day, entries, onRequest, onClose }: LeaveDayDialogProps) {
  return (
    <FloatingPanel closeOnEsc width={420} icon={<CalendarDays size={16} />} title={formatMonthDayWeekday(dayOf(day))} onClose={onClose}>
      <div className="flex items-center justify-between">
        <span className="font-medium text-soft">휴가 {entries.length}명</span>
        {onRequest && (
          <Button
            size="small"
            icon={<Plus size={14} />}
            onClick={() => {
              // Start and end are the same day, which makes a period of one day. Closing
              // afterwards keeps this panel from staying open along with the request dialog.
              onRequest(day, day)
              onClose()
            }}
          >
            이 날짜로 신청
          </Button>
        )}
      </div>
      {entries.length === 0 && <p className="py-6 text-center text-muted">이 날 휴가자가 없습니다.</p>}
      <ul className="mt-1 divide-y divide-well">
        {sortedByName(entries).map((request) => (
          <Absence key={request.id} request={request} />
        ))}
      </ul>
    </FloatingPanel>
  )
}

function Absence({ request }: { request: LeaveRequest }) {
  const { tone } = leaveTypeStyles[request.type]
  // Null without a breakdown, and an empty string when both of its shares are zero; either way the
  // line is left out below.
  const breakdown = formatBreakdown(request)
  // Whatever is not approved is drawn pale, whichever status it has; the status tag names the
  // exact one.
  const approved = isApproved(request)
  return (
    <li className="py-2">
      <div className="flex items-center gap-1.5">
        <StatusDot tone={tone} emphasis={approved ? undefined : 'pale'} />
        <span className={approved ? 'truncate font-semibold text-ink' : 'truncate text-muted'}>{request.display_name}</span>
        <Tag tone={tone}>{request.type_label}</Tag>
        <StatusTag status={request.status} />
        <span className="ml-auto shrink-0 text-muted text-small">
          {formatLeaveRange(request)} · {formatDays(request.total_days)}일
        </span>
      </div>
      <div className="pl-3.5 text-muted text-small">
        {breakdown && <p>{breakdown}</p>}
        {request.reason && <p>“{request.reason}”</p>}
      </div>
    </li>
  )
}

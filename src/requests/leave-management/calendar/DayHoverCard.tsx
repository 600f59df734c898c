/*
 * Draws a small card beside the pointer that lists who is away on a day, pale and with the status
 * added where a leave isn't approved. It is rendered into the body, and lets pointer events
 * through so that it can't come between the pointer and the calendar.
 */
import { createPortal } from 'react-dom'
import { type Point, windowSize } from '~/foundation/geometry/measure'
import { dayOf } from '~/foundation/kit/date-fields/typed-dates'
import { StatusDot } from '~/foundation/kit/marks/StatusDot'
import { leaveStatusLabels, leaveTypeStyles } from '../labels'
import type { LeaveRequest } from '../records'
import { isApproved } from './day-index'

/**
 * Eleven entries give eight rows and a "+3" line, while the heading still counts all eleven.
 */
const mostEntries = 8
const pointerGap = 14
/** The most room it takes in either direction, with a margin. */
const extent = 250

/**
 * In a window of 1000 by 800, a pointer at 900, 600 gives left 750, since 914 would run over the
 * edge. As 600 + 250 exceeds 800, the card hangs from bottom 214 instead, which puts its lower
 * edge 14 pixels above the pointer.
 */
function placeAt({ x, y }: Point) {
  const { width, height } = windowSize()
  const left = Math.min(x + pointerGap, width - extent)
  return y + extent > height ? { left, bottom: height - y + pointerGap } : { left, top: y + pointerGap }
}

/** Who is away on the day under the pointer. */
export function DayHoverCard({ day, at, entries }: { day: string; at: Point; entries: LeaveRequest[] }) {
  const date = dayOf(day)
  return createPortal(
    <div
      role="tooltip"
      style={placeAt(at)}
      className="pointer-events-none fixed z-50 max-w-60 rounded-8 bg-sheet px-3 py-2 text-small shadow-2"
    >
      <p className="mb-1 font-semibold text-ink">
        {date.getMonth() + 1}월 {date.getDate()}일 · {entries.length}명
      </p>
      {entries.slice(0, mostEntries).map((request) => (
        <p key={request.id} className="flex items-center gap-1.5">
          <StatusDot tone={leaveTypeStyles[request.type].tone} emphasis={isApproved(request) ? undefined : 'pale'} />
          <span className="truncate text-body">{request.display_name}</span>
          <span className="shrink-0 text-muted">
            {request.type_label}
            {!isApproved(request) && `·${leaveStatusLabels[request.status]}`}
          </span>
        </p>
      ))}
      {entries.length > mostEntries && <p className="text-muted">+{entries.length - mostEntries}명 더</p>}
    </div>,
    document.body,
  )
}

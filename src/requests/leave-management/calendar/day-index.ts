import { monthGrid, toYmd } from '~/foundation/dates/local-days'
import type { LeaveRequest, LeaveType } from '../records'

export interface CalendarFilter {
  types: readonly LeaveType[]
  includePending: boolean
  /** Empty means everyone. */
  userTags: readonly string[]
}

/** Who is away, by day key. */
export type DayIndex = ReadonlyMap<string, LeaveRequest[]>

/** Opens the request dialog for the days from `start` to `end`. */
export type RequestPeriod = (start: string, end: string) => void

export const isApproved = ({ status }: LeaveRequest): boolean => status === 'approved'

export function indexByDay(requests: LeaveRequest[], { types, includePending, userTags }: CalendarFilter): DayIndex {
  const shown = requests.filter(
    (request) =>
      types.includes(request.type) &&
      (includePending || isApproved(request)) &&
      (userTags.length === 0 || userTags.includes(request.user_tag)),
  )
  const index = new Map<string, LeaveRequest[]>()
  for (const request of shown) {
    for (const day of request.working_days) {
      const entries = index.get(day)
      if (entries) entries.push(request)
      else index.set(day, [request])
    }
  }
  return index
}

/** What colours a day of the year calendar; nothing when nobody is away. */
export function summarizeDay(entries: LeaveRequest[], myTag: string) {
  const dominant = entries.find(isApproved) ?? entries[0]
  return dominant && { type: dominant.type, isTentative: !isApproved(dominant), isMine: entries.some(({ user_tag }) => user_tag === myTag) }
}

/** The days that a month's grid shows, or without a month those of the year. */
export function visibleRange(year: number, month: Date | null): { start: string; end: string } {
  const days = month ? monthGrid(month).flat().map(toYmd) : []
  return { start: days[0] ?? `${year}-01-01`, end: days.at(-1) ?? `${year}-12-31` }
}

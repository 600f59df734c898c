/*
 * Shows one day of many colleagues as rows on a shared time axis, under a toolbar that searches,
 * filters and scales them. The search text, the day and the pinned tags go to useStaff, whose
 * staff are filtered and sorted by displayedStaff. The rows left over decide which hours are
 * shown, and the resulting axis goes unchanged to the header and to each row, so that labels,
 * bars, clicks and the line of the present agree. The choices and pins live here as state, and
 * only the pins are also stored.
 */
import { Users } from 'lucide-react'
import { useState } from 'react'
import { formatMonthDayWeekday } from '~/foundation/dates/labels'
import { formatHm, startOfDay } from '~/foundation/dates/local-days'
import { toggled } from '~/foundation/kit/choices/toggled'
import { classes } from '~/foundation/kit/classes'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import { ErrorState } from '~/foundation/kit/states/ErrorState'
import { Loading } from '~/foundation/kit/states/Loading'
import { useNamesakes } from '~/foundation/people/namesakes'
import type { FoundUser } from '~/platform/bridge/core'
import { type EventViewProps, formatHour } from '../events/display'
import { useNow } from '../events/use-now'
import { calendarViewRange } from '../page/periods'
import { axisWidth, hourWindow, type TimeAxis, xOfNow } from './axis'
import { nameColumn, StaffTimelineRow } from './StaffTimelineRow'
import { displayedStaff, readPinnedTags, storePinnedTags } from './staff'
import { firstChoices, TimelineToolbar } from './TimelineToolbar'
import { useStaff } from './use-staff'

interface StaffTimelineProps extends EventViewProps {
  cursor: Date
  /**
   * The start comes from the place of the click, rounded to half an hour.
   */
  onCreateForUser(start: Date, user: FoundUser): void
}

/** One day of many colleagues. It loads its own events, whichever calendars the page shows. */
export function StaffTimeline({ cursor, onCreateForUser, ...view }: StaffTimelineProps) {
  // The toolbar sends only the fields that change, and they are merged over these, so a new search
  // text leaves the filters and the scale alone.
  const [choices, setChoices] = useState(firstChoices)
  // The reader is passed uncalled, so React runs it for the first render only. From then on this
  // state is what counts, and the stored list is merely written.
  const [pinnedTags, setPinnedTags] = useState(readPinnedTags)
  // The pins matter to the loading too: when the list is cut off and no text is entered, they go
  // to the front of those who are asked about.
  const { staff, isCutOff, isLoading, failed } = useStaff(choices.searchText, calendarViewRange('timeline', cursor), pinnedTags)
  // Names are compared across everybody listed, not just those shown, so a filter that hides one
  // of two namesakes does not change how the other is labelled.
  const tagOfNamesake = useNamesakes(staff.map(({ user }) => user))
  const now = useNow()

  const shown = displayedStaff(staff, pinnedTags, choices)
  // Local midnight, from which the x of each bar and the time of each click are reckoned.
  const dayStartMs = startOfDay(cursor).getTime()
  // People whose day is still unknown drop out here. Since only shown rows count, switching a
  // filter can widen or narrow the hours.
  const rows = shown.flatMap(({ row }) => row ?? [])
  // With an item from 06:30 to 07:15 and nothing else out of hours, the window is 6 to 21, which
  // at 64 px an hour makes an axis of 960 px.
  const [winStartHour, winEndHour] = choices.wholeDay ? [0, 24] : hourWindow(rows, dayStartMs)
  const axis = { dayStartMs, winStartHour, winEndHour, pxPerHour: choices.pxPerHour }
  const nowLeft = xOfNow(now, axis)

  function togglePin(tag: string) {
    // One new list goes to both the state and the storage, so that the next mount begins with what
    // is seen now. The row also changes its place, because pinned people are sorted first.
    const tags = toggled(pinnedTags, tag)
    setPinnedTags(tags)
    storePinnedTags(tags)
  }

  // Loading, failure and emptiness are told only where no row is shown, and in that order. A
  // failed search therefore never reads as a company without staff, and a retry shows the loading
  // state again.
  return (
    <section aria-label="직원 일정" className="flex h-full flex-col">
      <TimelineToolbar
        choices={choices}
        onChange={(change) => setChoices({ ...choices, ...change })}
        pinnedCount={pinnedTags.length}
        shownCount={`${shown.length}명${isCutOff && !choices.pinnedOnly ? ' 이상' : ''}`}
      />
      <div className="isolate flex min-h-0 flex-1 flex-col overflow-auto bg-sheet">
        <div className="w-max min-w-full">
          <HourAxis day={cursor} axis={axis} now={now} />
          <ul>
            {shown.map(({ user, row }) => (
              <StaffTimelineRow
                key={user.user_tag}
                user={user}
                identifier={tagOfNamesake(user)}
                row={row}
                axis={axis}
                nowLeft={nowLeft}
                pinned={pinnedTags.includes(user.user_tag)}
                onTogglePin={() => togglePin(user.user_tag)}
                onCreateForUser={(start) => onCreateForUser(start, user)}
                {...view}
              />
            ))}
          </ul>
        </div>
        {shown.length === 0 && (
          <div className="sticky left-0 flex-1">
            {isLoading && <Loading />}
            {!isLoading && failed && (
              <ErrorState title="불러오지 못했습니다" description={failed.error} onRetry={() => void failed.reload()} />
            )}
            {!isLoading && !failed && <EmptyState icon={<Users size={20} />} title="표시할 직원이 없습니다" />}
          </div>
        )}
      </div>
    </section>
  )
}

/**
 * Its heading uses the same column classes as the names below, so the hours begin at the same x as
 * the tracks. It sticks to the top with a higher z-index than the name column, which would
 * otherwise slide over it.
 */
function HourAxis({ day, axis, now }: { day: Date; axis: TimeAxis; now: Date }) {
  const { winStartHour, winEndHour, pxPerHour } = axis
  // From 7 to 21 this gives 15 labels, the last standing right at the end of the axis. For a
  // window that ends at 24 the cap of 23 leaves that last label out, so a whole day has 24 labels,
  // 0 to 23.
  const hours = Array.from({ length: Math.min(winEndHour, 23) - winStartHour + 1 }, (_, step) => winStartHour + step)
  // At 14:10 on an axis from 7 with 64 px an hour this is about 459. The label of 14 at 448 is
  // then hidden, while those of 13 at 384 and 15 at 512 stay.
  const nowLeft = xOfNow(now, axis)
  /** An hour's label gives way to the present time where the two would touch. */
  const isCovered = (left: number) => nowLeft !== undefined && left > nowLeft - 52 && left < nowLeft + 20
  return (
    <div className="sticky top-0 z-2 flex h-8.5 border-line border-b bg-sheet">
      <h2 className={classes(nameColumn, 'font-semibold text-ink text-small')}>{formatMonthDayWeekday(day)}</h2>
      <div className="relative flex items-center text-muted text-tag" style={{ width: axisWidth(axis) }}>
        {hours.map((hour, step) => (
          <span
            key={hour}
            className={classes('absolute whitespace-nowrap pl-1', isCovered(step * pxPerHour) && 'invisible')}
            style={{ left: step * pxPerHour }}
          >
            {formatHour(hour)}
          </span>
        ))}
        {nowLeft !== undefined && (
          <span
            className="absolute -translate-x-1/2 whitespace-nowrap rounded-full bg-rose-600 px-1.5 text-micro text-white ring-4 ring-sheet"
            style={{ left: nowLeft }}
          >
            {formatHm(now)}
          </span>
        )}
      </div>
    </div>
  )
}

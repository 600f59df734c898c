import { useDebouncedCall } from '~/foundation/async/pacing/debounce'
import { type Load, useLoad } from '~/foundation/async/use-load'
import { useSubscription } from '~/foundation/async/use-subscription'
import { usePeopleSearch } from '~/foundation/people-search/use-people-search'
import { toast } from '~/foundation/toast/toast'
import { errorMessage } from '~/platform/bridge/errors'
import type { TimelineRow } from '~/platform/bridge/tool-records/calendar'
import { type DateRange, fetchTimeline } from '../service'
import { timelineMetrics } from './axis'
import type { StaffMember } from './staff'

const searchRestMs = 220
const changesSettleMs = 350
const freeDay: TimelineRow = { events: [], busy: [] }

interface Staff {
  staff: StaffMember[]
  isLoading: boolean
  /** Why some may be missing. */
  failed: Pick<Load<unknown>, 'error' | 'reload'> | undefined
}

/** The people that the search finds, each with their events of the day. */
export function useStaff(searchText: string, day: DateRange): Staff {
  const { people, isSearching, ...search } = usePeopleSearch(searchText.trim(), {
    search: (text) => api.searchUsers(text, 100),
    delayMs: searchText ? searchRestMs : 0,
    onFailure: (failure) => toast(`직원 목록 실패: ${errorMessage(failure)}`, 'error'),
  })
  const tags = people.slice(0, timelineMetrics.mostPeopleFetched).map((person) => person.user_tag)
  const timeline = useLoad(
    isSearching || tags.length === 0 ? null : { tags, day },
    async (asked) => ({ ...asked, rows: await fetchTimeline(asked.tags, asked.day) }),
    {
      keepPrevious: true,
      reportsRefreshFailure: true,
      onFailure: (failure) => toast(`타임라인 조회 실패: ${errorMessage(failure)}`, 'error'),
    },
  )
  useSubscription(api.onCalendarEvent, useDebouncedCall(timeline.refresh, changesSettleMs))

  // Another day's rows say nothing about this one, and nobody counts as free who was not asked about, or whose answer is still out.
  const answer = timeline.data?.day.start === day.start ? timeline.data : undefined
  function rowOf(tag: string): TimelineRow | undefined {
    return answer?.tags.includes(tag) ? (answer.rows.get(tag) ?? freeDay) : undefined
  }
  return {
    staff: people.map((user) => ({ user, row: rowOf(user.user_tag) })),
    isLoading: isSearching || timeline.isLoading,
    failed: [search, timeline].find(({ error }) => error !== undefined),
  }
}

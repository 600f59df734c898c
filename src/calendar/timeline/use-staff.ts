import { useDebouncedCall } from '~/foundation/async/pacing/debounce'
import { type Load, useLoad } from '~/foundation/async/use-load'
import { useSubscription } from '~/foundation/async/use-subscription'
import { mostColleagues, searchColleagues } from '~/foundation/people-search/search-colleagues'
import { usePeopleSearch } from '~/foundation/people-search/use-people-search'
import { toast } from '~/foundation/toast/toast'
import type { FoundUser } from '~/platform/bridge/core'
import { errorMessage } from '~/platform/bridge/errors'
import type { TimelineRow } from '~/platform/bridge/tool-records/calendar'
import { type DateRange, fetchTimeline } from '../service'
import { timelineMetrics } from './axis'
import type { StaffMember } from './staff'

const searchRestMs = 220
const changesSettleMs = 350
/** Whoever shows the person knows the name. */
const nameless = (user_tag: string): FoundUser => ({ user_tag, display_name: null, email: null, avatar_url: null })
const freeDay: TimelineRow = { events: [], busy: [] }

interface Staff {
  staff: StaffMember[]
  /** The search may have found more people than it lists. */
  isCutOff: boolean
  isLoading: boolean
  /** Why some may be missing. */
  failed: Pick<Load<unknown>, 'error' | 'reload'> | undefined
}

/** The people that the search finds, each with their events of the day. Without a text nobody who is pinned is missing. */
export function useStaff(searchText: string, day: DateRange, pinnedTags: readonly string[]): Staff {
  const { people, isSearching, ...search } = usePeopleSearch(searchText.trim(), {
    search: searchColleagues,
    delayMs: searchText ? searchRestMs : 0,
    onFailure: (failure) => toast(`직원 목록 실패: ${errorMessage(failure)}`, 'error'),
  })
  const isCutOff = people.length >= mostColleagues
  const found = people.map((person) => person.user_tag)
  const listed = isCutOff && !searchText.trim() ? [...new Set([...pinnedTags, ...found])] : found
  const tags = listed.slice(0, timelineMetrics.mostPeopleFetched)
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
  useSubscription(api.onWsReconnected, timeline.refresh)

  // Another day's rows say nothing about this one, and nobody counts as free who was not asked about, or whose answer is still out.
  const answer = timeline.data?.day.start === day.start ? timeline.data : undefined
  function rowOf(tag: string): TimelineRow | undefined {
    return answer?.tags.includes(tag) ? (answer.rows.get(tag) ?? freeDay) : undefined
  }
  return {
    staff: listed.map((tag) => ({ user: people.find(({ user_tag }) => user_tag === tag) ?? nameless(tag), row: rowOf(tag) })),
    isCutOff,
    isLoading: isSearching || timeline.isLoading,
    failed: [search, timeline].find(({ error }) => error !== undefined),
  }
}

import { createTurns } from '~/foundation/async/pacing/in-turn'
import { createChangeGuard, createStaleGuard } from '~/foundation/async/stale-guard'
import { createSelectorStore } from '~/foundation/store/selector-store'
import { sameUserGuard } from '~/foundation/store/user-change'
import { UserChangedError } from '~/platform/bridge/errors'
import type { RestPick, RestPickCategory, RestPickList } from '~/platform/bridge/tool-records/rest-picks'
import { listRestPicks, toggleRestPickLike } from './service'

export const picksPerPage = 24
const popularPicks = 6

export interface PickChoice {
  category: RestPickCategory | 'all'
  sort: 'new' | 'top'
  search: string
}

export interface PickState extends Required<Pick<RestPickList, 'counts' | 'areas'>> {
  /** Undefined while the first page loads, and when that has failed. */
  items: RestPick[] | undefined
  popular: RestPick[]
  /** Where the next page begins; null when there is none. */
  cursor: string | null
  isLoadingMore: boolean
  hasFailed: boolean
  /** The pick whose detail is open. */
  opened: RestPick | undefined
}

export type PickStore = ReturnType<typeof createPickStore>

export const isUnfiltered = ({ category, search }: PickChoice): boolean => category === 'all' && !search

const queryOf = ({ category, sort, search }: PickChoice) => ({
  category: category === 'all' ? undefined : category,
  sort,
  q: search || undefined,
  limit: picksPerPage,
})

/** The pick as others may have changed it, where a search for its title shows it; else as it is known here. */
export async function newestPick(pick: RestPick): Promise<RestPick> {
  const isSameUser = sameUserGuard()
  const page = await listRestPicks(queryOf({ category: 'all', sort: 'new', search: pick.title })).catch(() => undefined)
  if (!isSameUser()) throw new UserChangedError()
  return page?.items.find(({ pick_id }) => pick_id === pick.pick_id) ?? pick
}

const cursorOf = (page: RestPickList) => (page.has_more ? page.next_cursor : null)

function recounted(counts: PickState['counts'], { category }: RestPick, by: number): PickState['counts'] {
  return { ...counts, total: Math.max(0, counts.total + by), [category]: Math.max(0, counts[category] + by) }
}

/** The picks of one showing of the section. A pick may stand in the list, among the popular and in the detail at once. */
export function createPickStore() {
  const { getState, setState, subscribe } = createSelectorStore<PickState>(() => ({
    items: undefined,
    popular: [],
    counts: { total: 0, food: 0, place: 0 },
    areas: [],
    cursor: null,
    isLoadingMore: false,
    hasFailed: false,
    opened: undefined,
  }))
  const guard = createStaleGuard()
  const inTurn = createTurns()
  const beginLike = createChangeGuard<string>()
  let changes = 0
  let listed: { choice: PickChoice; isCurrent(): boolean } | undefined

  /** Again when a pick has changed meanwhile, since the answer may not know of it. */
  async function fetchFirstPage(choice: PickChoice): Promise<[RestPickList, RestPickList | undefined]> {
    const changesBefore = changes
    const answers = await Promise.all([
      listRestPicks(queryOf(choice)),
      isUnfiltered(choice) ? listRestPicks({ sort: 'top', limit: popularPicks }) : undefined,
    ])
    return changes === changesBefore ? answers : fetchFirstPage(choice)
  }

  function changeEverywhere(id: string, change: Partial<RestPick>): void {
    changes += 1
    const changed = (pick: RestPick) => (pick.pick_id === id ? { ...pick, ...change } : pick)
    setState(({ items, popular, opened }) => ({
      items: items?.map(changed),
      popular: popular.map(changed),
      opened: opened && changed(opened),
    }))
  }

  return {
    getState,
    subscribe,
    open: (opened: RestPick | undefined) => setState({ opened }),

    async loadFirstPage(choice: PickChoice): Promise<void> {
      const isCurrent = guard.begin()
      listed = { choice, isCurrent }
      setState({ items: undefined, cursor: null, isLoadingMore: false, hasFailed: false })
      try {
        const [page, top] = await fetchFirstPage(choice)
        if (!isCurrent()) return
        setState(({ counts, areas, popular }) => ({
          items: page.items,
          cursor: cursorOf(page),
          counts: page.counts ?? counts,
          areas: page.areas ?? areas,
          popular: top?.items.filter((pick) => pick.like_count > 0) ?? popular,
        }))
      } catch {
        if (isCurrent()) setState({ hasFailed: true })
      }
    },

    async loadNextPage(): Promise<void> {
      const { cursor, isLoadingMore } = getState()
      if (!listed || !cursor || isLoadingMore) return
      const { choice, isCurrent } = listed
      setState({ isLoadingMore: true })
      // After a failure the list stays as it is, and scrolling to its end tries again.
      const page = await listRestPicks({ ...queryOf(choice), before: cursor }).catch(() => undefined)
      if (!isCurrent()) return
      const { items = [] } = getState()
      const known = new Set(items.map((pick) => pick.pick_id))
      setState({
        isLoadingMore: false,
        ...(page && { items: [...items, ...page.items.filter((pick) => !known.has(pick.pick_id))], cursor: cursorOf(page) }),
      })
    },

    /** Shows at once, and is taken back when the server does not take it. */
    async toggleLike({ pick_id, my_like, like_count }: RestPick): Promise<void> {
      changeEverywhere(pick_id, { my_like: !my_like, like_count: like_count + (my_like ? -1 : 1) })
      const isLast = beginLike(pick_id)
      const settled = await inTurn(() => toggleRestPickLike(pick_id)).catch(() => ({ liked: my_like, like_count }))
      if (isLast()) changeEverywhere(pick_id, { my_like: settled.liked, like_count: settled.like_count })
    },

    async remove(removed: RestPick): Promise<void> {
      await api.restPicks.remove(removed.pick_id)
      changes += 1
      const stays = (pick: RestPick) => pick.pick_id !== removed.pick_id
      setState(({ items, popular, opened, counts }) => ({
        items: items?.filter(stays),
        popular: popular.filter(stays),
        opened: opened && stays(opened) ? opened : undefined,
        counts: recounted(counts, removed, -1),
      }))
    },

    /** A pick that is not listed comes first, whatever the filters; only a new one adds to the counts. */
    takeSaved(saved: RestPick, isNew: boolean): void {
      changeEverywhere(saved.pick_id, saved)
      const { items = [], counts } = getState()
      if (items.some((pick) => pick.pick_id === saved.pick_id)) return
      setState({ items: [saved, ...items], counts: isNew ? recounted(counts, saved, 1) : counts })
    },
  }
}

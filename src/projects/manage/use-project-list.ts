/*
 * Holds the state behind the project list: the choice made above it, the query that trails that
 * choice, the loaded pages, the stars and the sync. A new query loads from its first page, while a
 * wish for more rows only makes the held list count as incomplete, which starts the load of a
 * further page that is merged into it. Stars in progress are laid over the loaded list at the very
 * end, so the loaded data changes only with answers from the service.
 */
import { useState } from 'react'
import { useDebouncedCall } from '~/foundation/async/pacing/debounce'
import { useAction } from '~/foundation/async/use-action'
import { useLoad } from '~/foundation/async/use-load'
import { useAppStore } from '~/foundation/store/app-store'
import { loadChannels } from '~/foundation/store/load-channels'
import { toast } from '~/foundation/toast/toast'
import type { ProjectListQuery } from '~/platform/bridge/namespaces/projects'
import type { ProjectList, ProjectRecord } from '~/platform/bridge/tool-records/projects'
import { projectsApi, projectsSynced } from '../service'
import { useStoredChoice } from '../shared/stored-choice'
import { useProjectsT } from '../texts/use-projects-t'
import { type ListChoice, lastSyncedOf, listQueryOf, noFilters, projectCountsOf, withMembership, withPage } from './list-rules'
import { loadPages } from './load-pages'

const projectScopeKey = 'projects.scope'
const reloadDelayMs = 250

const nothingLoaded: ProjectList = {
  projects: [],
  total: 0,
  my_count: 0,
  has_more: false,
  facets: { years: [], contract_statuses: [], progress_statuses: [] },
}

/** What is set above the list, and the query, which follows it after a pause. */
function useListChoice() {
  const [scope, setScope] = useStoredChoice(projectScopeKey, ['mine', 'all'])
  const [filters, setFilters] = useState<Omit<ListChoice, 'scope'>>({ ...noFilters, sort: '-project_code', unreadOnly: false })
  const choice: ListChoice = { ...filters, scope }
  const [query, setQuery] = useState(() => listQueryOf(choice))
  const askSoon = useDebouncedCall(() => setQuery(listQueryOf(choice)), reloadDelayMs)

  function choose({ scope: nextScope, ...change }: Partial<ListChoice>) {
    if (nextScope) setScope(nextScope)
    // Merged into the latest state, so two changes made before the next render both survive.
    setFilters((before) => ({ ...before, ...change }))
    askSoon()
  }
  return { choice, choose, query }
}

/** Says of a list whether it holds the pages that were asked for and, where only unread projects show, all of these. */
function useWantedPages(query: ProjectListQuery, unreadOnly: boolean) {
  // The count applies only to the very query object it was set with. Under another query any
  // length will do, so a new filter does not inherit how far the old list was scrolled.
  const [wanted, setWanted] = useState({ query, count: 0 })
  // A joined string compares equal as long as the slugs are the same, which a freshly built array
  // would not.
  const unread = useAppStore(({ channels, unreadByChannel }) =>
    unreadOnly ? projectCountsOf(channels, unreadByChannel, {}).unreadSlugs.join(' ') : '',
  )
  function isEnough({ projects, has_more }: ProjectList): boolean {
    if (!has_more) return true
    const listed = new Set(projects.map(({ channel_slug }) => channel_slug))
    const isLongEnough = wanted.query !== query || projects.length >= wanted.count
    // Splitting an empty string gives one empty slug, which has to pass, or a list with nothing
    // unread would never be enough.
    return isLongEnough && unread.split(' ').every((slug) => slug === '' || listed.has(slug))
  }
  // With 50 rows shown, 51 are wanted, so the list falls short until another page is in.
  return { isEnough, wantMoreThan: (count: number) => setWanted({ query, count: count + 1 }) }
}

export type ProjectListState = ReturnType<typeof useProjectList>

/** The manage view's list, with its stars and the sync. */
export function useProjectList() {
  const t = useProjectsT()
  const { choice, choose, query } = useListChoice()
  const [lastSynced, setLastSynced] = useState<string>()
  const { isEnough, wantMoreThan } = useWantedPages(query, choice.unreadOnly)
  const load = useLoad(query, (asked, signal) => loadPages(asked, isEnough, signal), {
    keepPrevious: true,
    onLoaded: ({ projects }) => setLastSynced((before) => lastSyncedOf(projects) ?? before),
  })

  // While the main load runs or has failed, no further page is asked for, as its skip would come
  // from a list that is not settled.
  const isComplete = !load.data || load.isLoading || load.error !== undefined || isEnough(load.data)
  const nextPage = useLoad(isComplete ? null : { ...query, skip: load.data?.projects.length }, projectsApi.list, {
    onLoaded: (page) => load.update((list) => withPage(list, page)),
  })

  const [wantedStars, setWantedStars] = useState<ReadonlyMap<string, boolean>>(new Map())
  const star = useAction(
    async ({ project_code: code, is_mine }: ProjectRecord) => {
      setWantedStars((before) => new Map(before).set(code, !is_mine))
      const membership = await projectsApi.setMembership(code, !is_mine)
      // The answer goes into the list before the action ends; otherwise the row would fall back to
      // its old star once its code is no longer busy.
      load.update((list) => withMembership(list, code, membership))
      toast(t(is_mine ? 'projects.removedFromMine' : 'projects.addedToMine'), 'success')
      void load.refresh()
    },
    { keyOf: ({ project_code }) => project_code, errorText: `${t('projects.membershipFailed')}: ` },
  )

  const sync = useAction(
    async () => {
      toast(t('projects.syncSuccess', await projectsApi.sync()), 'success')
      projectsSynced.send()
      // Awaited, unlike the refresh after a star, so the sync stays busy until the list has been
      // refreshed.
      await load.refresh()
      // New projects bring new channels; the list is of use without them.
      await loadChannels().catch(() => undefined)
    },
    { errorText: `${t('projects.syncFailed')}: ` },
  )

  // A star shows as wanted for as long as its change runs, so a failure has nothing to take back.
  const shown = star.busyKeys.reduce(
    (list, code) => withMembership(list, code, { is_mine: wantedStars.get(code) === true }),
    load.data ?? nothingLoaded,
  )
  const isWaiting = load.isLoading && shown.projects.length === 0
  const loadMore = () => wantMoreThan(shown.projects.length)
  return { ...shown, isWaiting, error: load.error, reload: load.reload, nextPage, loadMore, lastSynced, choice, choose, star, sync }
}

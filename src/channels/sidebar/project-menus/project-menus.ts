import { debounce } from '~/foundation/async/pacing/debounce'
import { oneAtATime } from '~/foundation/async/pacing/one-at-a-time'
import { useAppStore } from '~/foundation/store/app-store'
import { entryOf } from '~/foundation/store/entry-of'
import { createSelectorStore } from '~/foundation/store/selector-store'
import type { Counts } from '~/foundation/store/state'
import { fieldsOf, textOf } from '~/platform/bridge/json-fields'
import type { ChannelRecord } from '~/platform/bridge/records'

/** The sidebar's menus for the user's active projects, for pending projects and for sales proposals. */
export const projectMenuSections = ['active', 'pending', 'proposal'] as const
export type ProjectMenuSection = (typeof projectMenuSections)[number]

interface ProjectMenuEntry {
  /** The entry's channel; empty when it has none. */
  slug: string
  created_at?: string
}

type ProjectMenuLists = Record<ProjectMenuSection, readonly ProjectMenuEntry[]>

/** When the user last looked at a menu, as an ISO time in UTC. */
export type SeenTimes = Partial<Record<ProjectMenuSection, string>>

interface ProjectMenuBadge {
  unread: number
  /** Something was added since the user last looked. */
  hasNew: boolean
}

function menuEntry(record: unknown): ProjectMenuEntry {
  const { channel_slug, created_at } = fieldsOf(record)
  return { slug: textOf(channel_slug) ?? '', created_at: textOf(created_at) }
}

async function entriesOf(name: 'projects' | 'proposals', load: () => Promise<unknown>): Promise<ProjectMenuEntry[]> {
  const entries = fieldsOf(await load())[name]
  return Array.isArray(entries) ? entries.map(menuEntry) : []
}

/** Never fails: a menu that could not be asked for keeps the entries it had. */
async function loadProjectMenuLists(known: ProjectMenuLists): Promise<ProjectMenuLists> {
  const [active, pending, proposal] = await Promise.allSettled([
    entriesOf('projects', () => api.projects.list({ mine: true })),
    entriesOf('proposals', () => api.proposals.list({ lifecycle: 'pending' })),
    entriesOf('proposals', () => api.proposals.list({ lifecycle: 'proposal' })),
  ])
  const entries = (load: PromiseSettledResult<ProjectMenuEntry[]>, before: readonly ProjectMenuEntry[]) =>
    load.status === 'fulfilled' ? load.value : before
  return {
    active: entries(active, known.active),
    pending: entries(pending, known.pending),
    proposal: entries(proposal, known.proposal),
  }
}

/** Whether another reading would tell nothing new of a changed proposal. The list of sales proposals may end before the older ones. */
function isKnown(record: unknown, { pending, proposal }: ProjectMenuLists): boolean {
  const { lifecycle } = fieldsOf(record)
  const { slug, created_at } = menuEntry(record)
  const isIn = (entries: readonly ProjectMenuEntry[]) => entries.some((entry) => entry.slug === slug && entry.created_at === created_at)
  if (lifecycle !== 'proposal') return lifecycle === 'pending' && isIn(pending)
  const isOlderThanListed = Date.parse(created_at ?? '') < Date.parse(proposal.at(-1)?.created_at ?? '')
  return !isIn(pending) && (isIn(proposal) || isOlderThanListed)
}

const belongsToProject = ({ kind }: ChannelRecord) => kind === 'project' || kind === 'proposal'

const projectChannels = (channels: readonly ChannelRecord[]) =>
  channels
    .filter(belongsToProject)
    .map(({ slug }) => slug)
    .sort()
    .join('|')

const focusReloadMs = 30_000
const changeReloadMs = 400

/** The menus' entries, loaded and kept current while somebody listens. */
export function createProjectMenus() {
  const { getState, setState, subscribe } = createSelectorStore<ProjectMenuLists>(() => ({ active: [], pending: [], proposal: [] }))
  let loadedAt = 0

  const reload = oneAtATime(async () => {
    setState(await loadProjectMenuLists(getState()))
    loadedAt = Date.now()
  })

  function watch(): () => void {
    void reload()
    const stopChannels = useAppStore.subscribe(({ channels }, previous) => {
      if (channels !== previous.channels && projectChannels(channels) !== projectChannels(previous.channels)) void reload()
    })
    const onFocus = () => {
      if (Date.now() - loadedAt >= focusReloadMs) void reload()
    }
    window.addEventListener('focus', onFocus)
    const reloadSoon = debounce(() => void reload(), changeReloadMs)
    const stopProposals = api.onProposalChanged?.((event) => {
      if (!isKnown(event.proposal, getState())) reloadSoon.schedule()
    })
    const stopReconnects = api.onWsReconnected?.(() => void reload())
    return () => {
      stopChannels()
      window.removeEventListener('focus', onFocus)
      reloadSoon.cancel()
      stopProposals?.()
      stopReconnects?.()
    }
  }

  return {
    getState,
    subscribe(listener: () => void): () => void {
      const unsubscribe = subscribe(listener)
      const stopWatching = watch()
      return () => {
        unsubscribe()
        stopWatching()
      }
    },
  }
}

/** Unread messages and news of each menu. A channel that is muted or archived has nothing unread. */
export function projectMenuBadges(
  lists: ProjectMenuLists,
  seen: SeenTimes,
  channels: readonly ChannelRecord[],
  unreadByChannel: Counts,
): Record<ProjectMenuSection, ProjectMenuBadge> {
  const silent = new Set(channels.filter(({ subscription, archived }) => subscription?.muted || archived).map(({ slug }) => slug))
  const unreadOf = (entries: readonly { slug: string }[]) =>
    entries.reduce((sum, { slug }) => sum + (silent.has(slug) ? 0 : (entryOf(unreadByChannel, slug) ?? 0)), 0)
  const hasNew = (section: ProjectMenuSection) => {
    const since = seen[section]
    return since !== undefined && lists[section].some(({ created_at }) => created_at !== undefined && created_at > since)
  }
  // The list of proposals may be cut off, and a confirmed one is no longer in it.
  const pending = new Set(lists.pending.map(({ slug }) => slug))
  const proposals = channels.filter(({ kind, slug }) => kind === 'proposal' && !pending.has(slug))
  return {
    active: { unread: unreadOf(channels.filter(({ kind }) => kind === 'project')), hasNew: hasNew('active') },
    pending: { unread: unreadOf(lists.pending), hasNew: hasNew('pending') },
    proposal: { unread: unreadOf(proposals), hasNew: hasNew('proposal') },
  }
}

import { isWebBuild } from '~/platform/bridge/host'
import type { ChannelRecord } from '~/platform/bridge/records'
import { entryOf } from '../entry-of'
import type { AppState, CounterActions, Counts, Slice } from '../state'

/** Rest between two runs of `refreshCounts`. */
const restMs = 150

function withLatestTimes(activity: Counts, times: Counts): Counts {
  const raised = { ...activity }
  for (const [slug, time] of Object.entries(times)) raised[slug] = Math.max(entryOf(raised, slug) ?? 0, time)
  return raised
}

/** Seeds and shown counts from a channel list; channels opened in this window keep the counts they show. */
function reseed(state: AppState, list: ChannelRecord[]): Partial<AppState> {
  if (!list.some((channel) => typeof channel.unread_count === 'number')) return { channels: list }
  const seedOf = (count: (channel: ChannelRecord) => number | undefined): Counts =>
    Object.fromEntries(list.map((channel) => [channel.slug, count(channel) ?? 0]))
  const shownOf = (seed: Counts, shown: Counts): Counts =>
    Object.fromEntries(
      Object.entries(seed).map(([slug, count]) => [slug, state.hydratedChannels.has(slug) ? (entryOf(shown, slug) ?? count) : count]),
    )
  const unread = seedOf((channel) => channel.unread_count)
  const total = seedOf((channel) => channel.message_count)
  const mention = seedOf((channel) => channel.mention_count)
  const times = list.flatMap((channel) => {
    const time = Date.parse(channel.last_activity_at ?? '')
    return Number.isNaN(time) ? [] : [[channel.slug, time] as const]
  })
  return {
    channels: list,
    serverUnreadSeed: unread,
    serverTotalSeed: total,
    serverMentionSeed: mention,
    unreadByChannel: shownOf(unread, state.unreadByChannel),
    totalByChannel: shownOf(total, state.totalByChannel),
    mentionByChannel: shownOf(mention, state.mentionByChannel),
    activityByChannel: withLatestTimes(state.activityByChannel, Object.fromEntries(times)),
  }
}

interface BridgeCounts {
  unread: Counts
  total: Counts
  mention: Counts
  activity: Counts
}

async function readBridgeCounts(): Promise<BridgeCounts> {
  const optional = async (read: (() => Promise<Counts>) | undefined) => {
    try {
      return (await read?.()) ?? {}
    } catch {
      return {}
    }
  }
  const [unread, total, mention, activity] = await Promise.all([
    api.unreadByChannel(),
    api.totalByChannel(),
    optional(api.mentionByChannel),
    optional(api.lastActivityByChannel),
  ])
  return { unread, total, mention, activity }
}

const shownFields = ['unreadByChannel', 'totalByChannel', 'mentionByChannel', 'activityByChannel'] as const
type ShownCounts = Pick<AppState, (typeof shownFields)[number]>

/**
 * The counts to show. The desktop host counts what its own cache received since the channel list, so a channel not yet
 * opened adds the list's count; in the browser the bridge's counts are the list's own.
 */
function shownCounts(state: AppState, counts: BridgeCounts): ShownCounts {
  const { serverUnreadSeed, serverTotalSeed, serverMentionSeed } = state
  const slugs = new Set(
    [serverUnreadSeed, serverTotalSeed, serverMentionSeed, counts.unread, counts.total, counts.mention].flatMap((map) => Object.keys(map)),
  )
  const shown = (seed: Counts, own: Counts): Counts =>
    Object.fromEntries(
      [...slugs].map((slug) => {
        const base = isWebBuild || state.hydratedChannels.has(slug) ? 0 : (entryOf(seed, slug) ?? 0)
        return [slug, base + (entryOf(own, slug) ?? 0)]
      }),
    )
  return {
    unreadByChannel: shown(serverUnreadSeed, counts.unread),
    totalByChannel: shown(serverTotalSeed, counts.total),
    mentionByChannel: shown(serverMentionSeed, counts.mention),
    activityByChannel: withLatestTimes(state.activityByChannel, counts.activity),
  }
}

const hasSameCounts = (a: Counts, b: Counts) =>
  Object.keys(a).length === Object.keys(b).length && Object.entries(a).every(([slug, count]) => b[slug] === count)

/** Most readings bring nothing new, and a new object would render the whole channel list again. */
function changedCounts(state: AppState, counts: ShownCounts): Partial<AppState> {
  const changed = shownFields.filter((field) => !hasSameCounts(state[field], counts[field]))
  return changed.length ? Object.fromEntries(changed.map((field) => [field, counts[field]])) : state
}

export const counterActions: Slice<CounterActions> = (set, get) => {
  let running = false
  let wanted = false

  return {
    setChannels: (list) => set((state) => reseed(state, list)),
    setUnreadByChannel: (counts) => set({ unreadByChannel: counts }),
    setTotalByChannel: (counts) => set({ totalByChannel: counts }),

    hydrateChannelCounts: (key) => {
      if (get().hydratedChannels.has(key)) return
      set((state) => ({ hydratedChannels: new Set(state.hydratedChannels).add(key) }))
      void get().refreshCounts()
    },

    refreshCounts: async () => {
      if (running) {
        wanted = true
        return
      }
      running = true
      try {
        const counts = await readBridgeCounts()
        set((state) => changedCounts(state, shownCounts(state, counts)))
      } catch (failure) {
        console.error('Failed to refresh counts:', failure)
      } finally {
        setTimeout(() => {
          running = false
          if (!wanted) return
          wanted = false
          void get().refreshCounts()
        }, restMs)
      }
    },
  }
}

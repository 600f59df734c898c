import { isListable } from '~/channels/sidebar/filters/listed-channels'
import { sidebarZones } from '~/channels/sidebar/zones'
import { mergeList } from '~/foundation/edits/merge'
import { useAppStore } from '~/foundation/store/app-store'
import { changeChannels, loadChannels } from '~/foundation/store/load-channels'
import type { ChannelRecord } from '~/platform/bridge/records'
import {
  arrangedChannels,
  type Bucket,
  bucketOf,
  currentLayout,
  type Layout,
  reorderRequest,
  withChannelAt,
  withoutSectionedChannels,
} from './layout'
import { areSectionsKnown, getSections } from './section-list'

/** Where the channel stands now. */
export function placeOfChannel(slug: string): Bucket | null {
  return bucketOf(
    useAppStore.getState().channels.find((channel) => channel.slug === slug),
    getSections(),
  )
}

/** The newest arrangement with what was moved from one to the other of two earlier ones. */
export function withMoves(before: Layout, after: Layout, newest: Layout): Layout {
  const buckets = [...new Set([...newest.keys(), ...after.keys()])]
  const placesIn = (layout: Layout) => buckets.flatMap((bucket, place) => (layout.get(bucket) ?? []).map((slug) => ({ slug, place })))
  const merged = mergeList(placesIn(before), placesIn(after), placesIn(newest), ({ slug }) => slug)
  return new Map(buckets.map((bucket, index) => [bucket, merged.flatMap(({ slug, place }) => (place === index ? slug : []))]))
}

const inKnownSections = (layout: Layout, channels: readonly ChannelRecord[]) =>
  areSectionsKnown() ? layout : withoutSectionedChannels(layout, channels)

const layoutOf = (channels: readonly ChannelRecord[]) =>
  inKnownSections(currentLayout(sidebarZones(channels.filter(isListable), getSections())), channels)

/**
 * Shows the new arrangement at once and sends it. The server takes it only whole, so the move is put into what that holds now: this
 * window may not have heard yet what another device has moved. When the server refuses it, its own returns.
 */
export async function persistLayout(wanted: Layout): Promise<void> {
  const { channels } = useAppStore.getState()
  const before = layoutOf(channels)
  let layout = inKnownSections(wanted, channels)
  const now = new Date().toISOString()
  try {
    await changeChannels(
      (list) => arrangedChannels(list, layout, now),
      async () => {
        layout = withMoves(before, layout, layoutOf(await api.fetchChannels()))
        await api.reorderChannels(reorderRequest(layout, getSections()))
      },
    )
  } catch {
    // Without the server's list the arrangement stays as shown, until the next list comes.
    await loadChannels().catch(() => undefined)
  }
}

/** Moves a channel to the end of another place. */
export async function moveChannelTo(layout: Layout, slug: string, bucket: Bucket): Promise<void> {
  if (placeOfChannel(slug) !== bucket) await persistLayout(withChannelAt(layout, slug, bucket))
}

/** The channel list tells what became of it. */
export async function toggleChannelMute(slug: string, isMuted: boolean): Promise<void> {
  await api.updateSubscription?.(slug, { muted: !isMuted }).catch(() => undefined)
  await loadChannels().catch(() => undefined)
}

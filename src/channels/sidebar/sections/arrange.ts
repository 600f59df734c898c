import { useAppStore } from '~/foundation/store/app-store'
import { changeChannels, loadChannels } from '~/foundation/store/load-channels'
import { arrangedChannels, type Bucket, bucketOf, type Layout, reorderRequest, withChannelAt, withoutSectionedChannels } from './layout'
import { areSectionsKnown, getSections } from './section-list'

/** Where the channel stands now. */
export function placeOfChannel(slug: string): Bucket | null {
  return bucketOf(
    useAppStore.getState().channels.find((channel) => channel.slug === slug),
    getSections(),
  )
}

/** Shows the new arrangement at once and sends it. When the server refuses it, its own returns. */
export async function persistLayout(wanted: Layout): Promise<void> {
  const { channels } = useAppStore.getState()
  const layout = areSectionsKnown() ? wanted : withoutSectionedChannels(wanted, channels)
  const now = new Date().toISOString()
  try {
    await changeChannels(
      (list) => arrangedChannels(list, layout, now),
      () => api.reorderChannels(reorderRequest(layout, getSections())),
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

import type { SidebarZones } from '~/channels/sidebar/zones'
import type { ReorderRequest, SidebarSection } from '~/platform/bridge/core'
import type { ChannelRecord } from '~/platform/bridge/records'

export const pinnedBucket = Symbol('pinned')
export const uncategorizedBucket = Symbol('uncategorized')

/** A place for channels: a section by its id, or one of the two fixed zones. */
export type Bucket = string | typeof pinnedBucket | typeof uncategorizedBucket

/** The channels of each place, by slug and in order. */
export type Layout = ReadonlyMap<Bucket, readonly string[]>

const slugsOf = (channels: readonly ChannelRecord[] = []) => channels.map(({ slug }) => slug)

/** The arrangement of the channels in these zones. */
export function currentLayout({ pinned, sections, uncategorized }: SidebarZones): Layout {
  return new Map<Bucket, readonly string[]>([
    [pinnedBucket, slugsOf(pinned)],
    ...[...sections].map(([id, channels]) => [id, slugsOf(channels)] as const),
    [uncategorizedBucket, slugsOf(uncategorized)],
  ])
}

/** Where a channel stands; null for one that the user has not subscribed. */
export function bucketOf(channel: ChannelRecord | undefined, sections: readonly SidebarSection[]): Bucket | null {
  const { subscription } = channel ?? {}
  if (!subscription?.subscribed) return null
  if (subscription.pinned) return pinnedBucket
  return sections.find(({ section_id }) => section_id === subscription.section_id)?.section_id ?? uncategorizedBucket
}

/** Takes the channel out of its place and puts it into another, before a channel there or at the end. */
export function withChannelAt(layout: Layout, slug: string, bucket: Bucket, before?: string): Layout {
  const next = new Map(layout)
  for (const [place, slugs] of layout)
    next.set(
      place,
      slugs.filter((other) => other !== slug),
    )
  const slugs = next.get(bucket) ?? []
  const position = before === undefined ? -1 : slugs.indexOf(before)
  return next.set(bucket, slugs.toSpliced(position < 0 ? slugs.length : position, 0, slug))
}

/** While the sections are not known, their channels stand among those without one. They are not to be moved there. */
export function withoutSectionedChannels(layout: Layout, channels: readonly ChannelRecord[]): Layout {
  const strays = new Set(channels.filter(({ subscription }) => subscription?.section_id && !subscription.pinned).map(({ slug }) => slug))
  const slugs = layout.get(uncategorizedBucket) ?? []
  return new Map(layout).set(
    uncategorizedBucket,
    slugs.filter((slug) => !strays.has(slug)),
  )
}

/** What the server is told: every section, also an empty one, and last the channels without a section. */
export function reorderRequest(layout: Layout, sections: readonly SidebarSection[]): ReorderRequest {
  const slugsIn = (bucket: Bucket) => [...(layout.get(bucket) ?? [])]
  return {
    pinned_slugs: slugsIn(pinnedBucket),
    sections: [
      ...sections.map(({ section_id }) => ({ section_id, slugs: slugsIn(section_id) })),
      { section_id: null, slugs: slugsIn(uncategorizedBucket) },
    ],
  }
}

/** The channel list as the server will give it once it has taken in the layout. */
export function arrangedChannels(channels: readonly ChannelRecord[], layout: Layout, now: string): ChannelRecord[] {
  const places = new Map([...layout].flatMap(([bucket, slugs]) => slugs.map((slug, sort_order) => [slug, { bucket, sort_order }] as const)))
  return channels.map((channel) => {
    const { subscription } = channel
    const place = places.get(channel.slug)
    if (!place || !subscription?.subscribed) return channel
    const { bucket, sort_order } = place
    const change =
      bucket === pinnedBucket
        ? { pinned: true, pinned_at: subscription.pinned_at ?? now }
        : { pinned: false, pinned_at: null, section_id: bucket === uncategorizedBucket ? null : bucket }
    return { ...channel, subscription: { ...subscription, ...change, sort_order } }
  })
}

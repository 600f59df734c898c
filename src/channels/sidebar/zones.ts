import type { SidebarSection } from '~/platform/bridge/core'
import type { ChannelRecord } from '~/platform/bridge/records'

/** The user's own order, the same in every zone and group. */
export function byManualOrder(one: ChannelRecord, other: ChannelRecord): number {
  const places = (one.subscription?.sort_order ?? 0) - (other.subscription?.sort_order ?? 0)
  return places || one.slug.localeCompare(other.slug)
}

/** Channels of projects and proposals have pages of their own; in the sidebar they appear only when pinned. */
export const isSectionable = ({ kind }: ChannelRecord): boolean => kind !== 'project' && kind !== 'proposal'

export interface SidebarZones {
  pinned: ChannelRecord[]
  /** Those of each section, by its id. */
  sections: ReadonlyMap<string, ChannelRecord[]>
  uncategorized: ChannelRecord[]
}

/** Sorts the listed channels into their zones, each in the user's order. */
export function sidebarZones(listed: readonly ChannelRecord[], sections: readonly SidebarSection[]): SidebarZones {
  const pinned: ChannelRecord[] = []
  const uncategorized: ChannelRecord[] = []
  const bySection = new Map(sections.map((section) => [section.section_id, [] as ChannelRecord[]]))
  for (const channel of listed.toSorted(byManualOrder)) {
    const { subscription } = channel
    if (subscription?.pinned) pinned.push(channel)
    else if (isSectionable(channel)) (bySection.get(subscription?.section_id ?? '') ?? uncategorized).push(channel)
  }
  return { pinned, sections: bySection, uncategorized }
}

/** Archived channels have a page of their own, whether the user had subscribed them or not. */
export const archivedCount = (channels: readonly ChannelRecord[]): number =>
  channels.filter((channel) => channel.archived && isSectionable(channel)).length

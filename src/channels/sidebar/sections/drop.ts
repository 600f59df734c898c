import type { SidebarSection } from '~/platform/bridge/core'
import { type Bucket, type Layout, pinnedBucket, uncategorizedBucket, withChannelAt } from './layout'

/** A channel is dragged by its slug, a section by its id after this prefix, which begins no slug. */
const sectionDragPrefix = 'section:'
export const sectionDragId = (sectionId: string): string => sectionDragPrefix + sectionId

/** The section that is dragged under that id; null for a channel. */
export const sectionOfDragId = (id: string): string | null => (id.startsWith(sectionDragPrefix) ? id.slice(sectionDragPrefix.length) : null)

export const pinnedZoneId = 'zone-pinned'
export const uncategorizedZoneId = 'zone-uncat'
const sectionZonePrefix = 'zone-sec:'
export const sectionZoneId = (sectionId: string): string => sectionZonePrefix + sectionId

/** The place that a drop zone stands for; null for any other target. */
export function zoneBucketOf(targetId: string): Bucket | null {
  if (targetId === pinnedZoneId) return pinnedBucket
  if (targetId === uncategorizedZoneId) return uncategorizedBucket
  return targetId.startsWith(sectionZonePrefix) ? targetId.slice(sectionZonePrefix.length) : null
}

const isSameLayout = (one: Layout, other: Layout) =>
  [...other].every(([bucket, slugs]) => slugs.join('\n') === (one.get(bucket) ?? []).join('\n'))

function movedTo<Item>(list: readonly Item[], from: number, to: number): Item[] {
  const moved = [...list]
  moved.splice(to, 0, ...moved.splice(from, 1))
  return moved
}

/**
 * The arrangement after a channel was dropped on another one, whose place it takes, or on a zone, where it goes to the end.
 * Null when that changes nothing.
 */
export function dropChannel(layout: Layout, slug: string, targetId: string, placeOf: (slug: string) => Bucket | null): Layout | null {
  const zone = zoneBucketOf(targetId)
  const source = placeOf(slug)
  const destination = zone ?? placeOf(targetId)
  if (source === null || destination === null) return null
  if (zone === null && source === destination) {
    const slugs = layout.get(source) ?? []
    const [from, to] = [slugs.indexOf(slug), slugs.indexOf(targetId)]
    return from < 0 || to < 0 || from === to ? null : new Map(layout).set(source, movedTo(slugs, from, to))
  }
  const next = withChannelAt(layout, slug, destination, zone === null ? targetId : undefined)
  return isSameLayout(layout, next) ? null : next
}

/** The sections after one was dropped on another, numbered anew; null when that changes nothing. */
export function dropSection(sections: readonly SidebarSection[], draggedId: string, targetId: string): SidebarSection[] | null {
  const from = sections.findIndex(({ section_id }) => section_id === draggedId)
  const to = sections.findIndex(({ section_id }) => section_id === targetId)
  if (from < 0 || to < 0 || from === to) return null
  return movedTo(sections, from, to).map((section, sort_order) => ({ ...section, sort_order }))
}

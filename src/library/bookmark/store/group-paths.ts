import type { BookmarkGroup } from './records'

export type GroupsById = ReadonlyMap<string | null, BookmarkGroup>

export const groupsById = (groups: readonly BookmarkGroup[]): GroupsById => new Map(groups.map((group) => [group.id, group]))

/** From the top down to the group itself; none without a group. The climb ends at a parent that is missing. */
export function groupPathNames(group: BookmarkGroup | undefined, byId: GroupsById): string[] {
  const climbed = new Set<BookmarkGroup>()
  for (let step = group; step && !climbed.has(step); step = byId.get(step.parent_id)) climbed.add(step)
  return [...climbed].map(({ name }) => name).reverse()
}

export const bookmarkGroupPath = (group: BookmarkGroup, byId: GroupsById): string => groupPathNames(group, byId).join(' / ')

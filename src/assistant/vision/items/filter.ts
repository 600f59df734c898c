/*
 * Narrows a list to the items that pass priority, status and search together. `filterItems`
 * doesn't read `allProjects`, so the caller has to choose which projects' items it passes in.
 */
import type { VisionItem } from '../data/records'
import type { VisionPriority, VisionStatus } from '../data/vocabulary'

export interface ItemFilter {
  search: string
  /** The search goes through every project, not only the current one. */
  allProjects: boolean
  priority: VisionPriority | 'all'
  status: VisionStatus | 'all'
}

export const noFilter: ItemFilter = { search: '', allProjects: false, priority: 'all', status: 'all' }

export function filterItems(items: readonly VisionItem[], { search, priority, status }: ItemFilter): VisionItem[] {
  // A blank search becomes '', which every text includes, so it excludes nothing.
  const sought = search.trim().toLowerCase()
  return items.filter(
    (item) =>
      (priority === 'all' || item.priority === priority) &&
      (status === 'all' || item.status === status) &&
      `${item.id} ${item.title} ${item.description ?? ''} ${item.category}`.toLowerCase().includes(sought),
  )
}

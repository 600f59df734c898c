import type { VisionItem } from '../data/records'
import { type VisionPriority, visionPriorities } from '../data/vocabulary'

export interface PriorityGroup {
  priority: VisionPriority
  items: VisionItem[]
}

/** One group for each priority, the nearest first, also where it is empty; within it the items keep their order. */
export function groupByPriority(items: readonly VisionItem[]): PriorityGroup[] {
  return visionPriorities.map((priority) => ({ priority, items: items.filter((item) => item.priority === priority) }))
}

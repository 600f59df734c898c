import type { VisionItem } from '../data/records'

/** How many items a project has, and how many of them are done. */
export interface ProjectCounts {
  total: number
  done: number
}

/** By project id; a project without items has no entry. */
export function countByProject(items: readonly VisionItem[]): Record<string, ProjectCounts> {
  const counts = new Map<string, ProjectCounts>()
  for (const { project_id, status } of items) {
    const { total, done } = counts.get(project_id) ?? { total: 0, done: 0 }
    counts.set(project_id, { total: total + 1, done: done + Number(status === 'done') })
  }
  return Object.fromEntries(counts)
}

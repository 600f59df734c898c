import type { VisionItem, VisionProject } from '../data/records'
import type { PriorityGroup } from '../items/groups'

export function headerFigures(items: readonly VisionItem[]) {
  const count = (wanted: VisionItem['status']) => items.filter(({ status }) => status === wanted).length
  const sum = items.reduce((total, { progress }) => total + progress, 0)
  return { total: items.length, done: count('done'), inProgress: count('in_progress'), progress: Math.round(sum / (items.length || 1)) }
}

/** The one that is open, or was when the view was last closed; else the first active one, or any. */
export function projectToOpen(projects: readonly VisionProject[], openId?: string, lastId?: string | null): VisionProject | undefined {
  const byId = (wanted?: string | null) => projects.find(({ id }) => id === wanted)
  return byId(openId) ?? byId(lastId) ?? projects.find(({ archived }) => !archived) ?? projects[0]
}

/** The item that the arrow keys lead to, in the order on screen. They stop at the ends. */
export function neighbourOf(groups: readonly PriorityGroup[], selectedId: string | undefined, step: 1 | -1): VisionItem | undefined {
  const items = groups.flatMap((group) => group.items)
  const place = items.findIndex(({ id }) => id === selectedId)
  if (place < 0) return items.at(step > 0 ? 0 : -1)
  return items[place + step] ?? items[place]
}

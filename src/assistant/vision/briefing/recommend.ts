import { dayMs } from '~/foundation/dates/durations'
import type { VisionItem } from '../data/records'
import { isActive, type VisionPriority } from '../data/vocabulary'

export interface Recommendation {
  item: VisionItem
  score: number
  /** Why it comes up, in a few words. */
  reason: string
}

const priorityWeights: Record<VisionPriority, number> = { immediate: 1000, quarter: 500, half: 200, year: 50, someday: 10 }

/** An item gains a point for each day that it has waited, up to this many. */
const mostDaysWaited = 30

function recommend(item: VisionItem, doneIds: ReadonlySet<string>): Recommendation {
  const { priority, status, progress } = item
  const isFree = item.dependencies.every((id) => doneIds.has(id))
  const terms = [
    { applies: true, score: priorityWeights[priority] },
    { applies: priority === 'immediate', reason: '즉시 우선순위' },
    { applies: status === 'in_progress', score: 800, reason: `진행 중 (${progress}%)` },
    { applies: status === 'todo', score: 100 },
    { applies: status === 'blocked', score: -500, reason: '막힘 — 해결 필요' },
    { applies: isFree, score: 200 },
    { applies: !isFree, score: -1000, reason: '의존성 미해결' },
    { applies: status === 'todo' && progress === 0, reason: '시작 안 함' },
    { applies: true, score: Math.min(mostDaysWaited, (Date.now() - Date.parse(item.created_at)) / dayMs) },
  ].filter(({ applies }) => applies)
  return {
    item,
    score: Math.round(terms.reduce((sum, { score = 0 }) => sum + score, 0)),
    reason: terms.flatMap(({ reason }) => reason ?? []).join(', ') || '대기 중',
  }
}

/** What to do next, the best first. `items` are those of all projects, since what an item waits for may lie in another. */
export function recommendVisionItems(
  { items, projectId }: { items: readonly VisionItem[]; projectId?: string },
  limit = 3,
): Recommendation[] {
  const doneIds = new Set(items.filter(({ status }) => status === 'done').map(({ id }) => id))
  return items
    .filter((item) => isActive(item) && (!projectId || item.project_id === projectId))
    .map((item) => recommend(item, doneIds))
    .sort((a, b) => b.score - a.score)
    .slice(0, limit)
}

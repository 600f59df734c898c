import { formatDateNumeric } from '~/foundation/format/time'
import { statusLabels, type VisionStatus } from '../data/vocabulary'
import type { TimelineItemRow } from './rows'

const statusBarColors: Record<VisionStatus, string> = {
  todo: '#a5b4fc',
  in_progress: '#fbbf24',
  done: '#10b981',
  blocked: '#f87171',
  cancelled: '#cbd5e1',
}

/** Paler while the end is a guess. */
export const barColor = ({ item, span }: TimelineItemRow): string => statusBarColors[item.status] + (span.isEstimated ? 'b3' : '')

/** Over an item under way, as far as it has got. */
export const progressFillColor = '#059669'

/** "CR-2 · 진행 중 · 40% · 2026. 3. 5. ~ 2026. 3. 19. (예측)" */
export function barHint({ item, span }: TimelineItemRow): string {
  const days = [span.start, span.end].map((time) => formatDateNumeric(new Date(time))).join(' ~ ')
  return `${item.id} · ${statusLabels[item.status]} · ${item.progress}% · ${days}${span.isEstimated ? ' (예측)' : ''}`
}

import type { GanttNode } from '../records'
import { type DayRange, dayIndexToIso } from './days'

export const ganttMinBarWidth = 6

type DragMode = 'move' | 'start' | 'end'

/** An end that is dragged stops at the other one. */
export function draggedDays({ start, end }: DayRange, mode: DragMode, delta: number): DayRange {
  if (mode === 'start') return { start: Math.min(start + delta, end), end }
  if (mode === 'end') return { start, end: Math.max(end + delta, start) }
  return { start: start + delta, end: end + delta }
}

/** Any colour that is not six hex digits stays as it is. */
export function ganttHexToRgba(color: string, alpha: number): string {
  const channels = /^#?([\da-f]{2})([\da-f]{2})([\da-f]{2})$/i.exec(color)?.slice(1)
  return channels ? `rgba(${channels.map((hex) => Number.parseInt(hex, 16)).join(',')},${alpha})` : color
}

export const daysText = ({ start, end }: DayRange) => `${dayIndexToIso(start)} ~ ${dayIndexToIso(end)}`

/** `preview`: where the item is being dragged to. */
export function barHint({ title, milestone, sourceLabel, statusCategory, progress, start, end }: GanttNode, preview?: DayRange): string {
  if (milestone) return `${title} · ${preview ? dayIndexToIso(preview.start) : (start ?? '?')}`
  if (preview) return `${title} · ${daysText(preview)}`
  return `${title} · ${sourceLabel} · ${statusCategory} ${progress}% · ${start ?? '?'}~${end ?? '?'}`
}

/*
 * Holds the words an item's priority and status can take, with the labels and colours shown for
 * them. The types are derived from the arrays and key the records, so a word added to an array
 * won't compile until each record covers it.
 */
import type { TagTone } from '~/foundation/kit/marks/Tag'

/** How soon an item is due, the nearest first. */
export const visionPriorities = ['immediate', 'quarter', 'half', 'year', 'someday'] as const
export type VisionPriority = (typeof visionPriorities)[number]

export const priorityLabels: Record<VisionPriority, string> = {
  immediate: '🔴 즉시 (한 달)',
  quarter: '🟠 다음 분기 (3개월)',
  half: '🟡 6개월',
  year: '🟢 1년',
  someday: '⚪ 언젠가',
}

/**
 * The order counts: the status lists show it, and turn a chosen position back into a status by
 * index.
 */
export const visionStatuses = ['todo', 'in_progress', 'done', 'blocked', 'cancelled'] as const
export type VisionStatus = (typeof visionStatuses)[number]

export const statusLabels: Record<VisionStatus, string> = {
  todo: '대기',
  in_progress: '진행 중',
  done: '완료',
  blocked: '막힘',
  cancelled: '취소',
}

export const statusColors: Record<VisionStatus, TagTone> = {
  todo: 'indigo',
  in_progress: 'amber',
  done: 'emerald',
  blocked: 'rose',
  cancelled: 'slate',
}

/** Neither done nor cancelled. */
export const isActive = ({ status }: { status: VisionStatus }): boolean => status !== 'done' && status !== 'cancelled'

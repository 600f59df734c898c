import type { SignageScheduleRule } from '../../records'
import { formatScheduleTime, minutesOfDay, parseScheduleTime } from './times'

/** A rule on one weekday, as the week grid holds it. */
export interface ScheduleBlock {
  id: string
  /** 0 is Sunday. */
  day: number
  /** Minutes after midnight. */
  startMin: number
  endMin: number
  /** Empty when the rule names none. */
  playlist_id: string
  priority: number
  label: string
}

/** The length of the shortest block, and what the pointer snaps to. */
export const stepMin = 15

const workdays = [1, 2, 3, 4, 5]

/** A rule of several days becomes a block for each, named after the rule and the day. */
export function rulesToBlocks(rules: readonly SignageScheduleRule[]): ScheduleBlock[] {
  return rules.flatMap(({ id, days, start, end, playlist_id, priority, label }) => {
    const startMin = parseScheduleTime(start)
    const endMin = Math.max(startMin + stepMin, parseScheduleTime(end || '24:00'))
    const shown = days.length > 0 ? days : workdays
    return shown.map((day) => ({ id: shown.length > 1 ? `${id}_${day}` : id, day, startMin, endMin, playlist_id, priority, label }))
  })
}

export const blocksToRules = (blocks: readonly ScheduleBlock[]): SignageScheduleRule[] =>
  blocks.map(({ id, label, day, startMin, endMin, playlist_id, priority }) => ({
    id,
    label,
    days: [day],
    start: formatScheduleTime(startMin),
    end: formatScheduleTime(endMin),
    playlist_id,
    priority,
  }))

/** "b" and the number after the largest that the digits of any id make. Ids may have more digits than a number holds. */
export function nextBlockId(blocks: readonly Pick<ScheduleBlock, 'id'>[]): string {
  const numbers = blocks.map(({ id }) => BigInt(id.replace(/\D/g, ''))).sort((one, other) => (one < other ? -1 : 1))
  return `b${(numbers.at(-1) ?? 0n) + 1n}`
}

const isSameSlot = (one: ScheduleBlock, other: ScheduleBlock) =>
  one.day === other.day && one.startMin === other.startMin && one.endMin === other.endMin && one.playlist_id === other.playlist_id

const withCopy = (blocks: ScheduleBlock[], copy: ScheduleBlock): ScheduleBlock[] =>
  blocks.some((block) => isSameSlot(block, copy)) ? blocks : [...blocks, { ...copy, id: nextBlockId(blocks) }]

/** Copies to the other given weekdays, but not beside the same block. */
export const copiedToDays = (blocks: ScheduleBlock[], block: ScheduleBlock, days: readonly number[]): ScheduleBlock[] =>
  days.filter((day) => day !== block.day).reduce((copied, day) => withCopy(copied, { ...block, day }), blocks)

/** Copies right behind the block, or right before it when the day has no room there. */
export function copiedOnSameDay(blocks: ScheduleBlock[], block: ScheduleBlock): ScheduleBlock[] {
  const length = block.endMin - block.startMin
  const startMin = block.endMin + length <= minutesOfDay ? block.endMin : block.startMin - length
  return startMin < 0 ? blocks : withCopy(blocks, { ...block, startMin, endMin: startMin + length })
}

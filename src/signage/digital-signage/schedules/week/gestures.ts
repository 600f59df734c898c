import { clamp } from '~/foundation/geometry/clamp'
import { nextBlockId, type ScheduleBlock, stepMin } from './blocks'
import { minutesOfDay } from './times'

/** Where the pointer is in the week. */
export interface WeekPoint {
  day: number
  /** Not yet rounded to a step. */
  minute: number
}

interface Slot {
  day: number
  startMin: number
  endMin: number
}

/** What the pointer is doing while it is held. */
export type Gesture = Slot &
  (
    | { kind: 'create'; anchor: number }
    /** `grab` lies between the block's start and the press. */
    | { kind: 'move'; id: string; grab: number; moved: boolean }
    | { kind: 'resize-top' | 'resize-bottom'; id: string }
  )

const snap = (minute: number) => Math.round(minute / stepMin) * stepMin

export function beginCreate({ day, minute }: WeekPoint): Gesture {
  const anchor = clamp(snap(minute), 0, minutesOfDay - stepMin)
  return { kind: 'create', day, anchor, startMin: anchor, endMin: anchor + stepMin }
}

export const beginMove = ({ id, day, startMin, endMin }: ScheduleBlock, { minute }: WeekPoint): Gesture => ({
  ...{ kind: 'move', id, day, startMin, endMin },
  grab: minute - startMin,
  moved: false,
})

export const beginResize = (kind: 'resize-top' | 'resize-bottom', { id, day, startMin, endMin }: ScheduleBlock): Gesture => ({
  ...{ kind, id, day, startMin, endMin },
})

export function follow(gesture: Gesture, { day, minute }: WeekPoint): Gesture {
  const edge = snap(minute)
  if (gesture.kind === 'create') {
    return { ...gesture, startMin: Math.min(gesture.anchor, edge), endMin: Math.max(gesture.anchor, edge) }
  }
  if (gesture.kind === 'move') {
    const length = gesture.endMin - gesture.startMin
    const startMin = clamp(snap(minute - gesture.grab), 0, minutesOfDay - length)
    return { ...gesture, day, startMin, endMin: startMin + length, moved: true }
  }
  if (gesture.kind === 'resize-top') return { ...gesture, startMin: clamp(edge, 0, gesture.endMin - stepMin) }
  return { ...gesture, endMin: clamp(edge, gesture.startMin + stepMin, minutesOfDay) }
}

/** The blocks as they stand while the gesture goes on. */
export function blocksDuring(blocks: ScheduleBlock[], gesture: Gesture | undefined): ScheduleBlock[] {
  if (!gesture || gesture.kind === 'create') return blocks
  const { id, day, startMin, endMin } = gesture
  return blocks.map((block) => (block.id === id ? { ...block, day, startMin, endMin } : block))
}

/** The blocks after it; nothing when it changed none. A new block gets the given playlist, and without one there is none. */
export function blocksAfter(blocks: ScheduleBlock[], gesture: Gesture, playlistId: string | undefined): ScheduleBlock[] | undefined {
  if (gesture.kind !== 'create') return gesture.kind === 'move' && !gesture.moved ? undefined : blocksDuring(blocks, gesture)
  const { day, startMin, endMin } = gesture
  if (endMin - startMin < stepMin || !playlistId) return undefined
  return [...blocks, { id: nextBlockId(blocks), day, startMin, endMin, playlist_id: playlistId, priority: 0, label: '' }]
}

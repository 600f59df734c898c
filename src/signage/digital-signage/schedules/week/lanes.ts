import type { ScheduleBlock } from './blocks'

export interface PlacedBlock extends ScheduleBlock {
  /** From the left, of as many as the blocks that overlap with it need. */
  lane: number
  lanes: number
}

/** Places the blocks of one weekday side by side where they overlap. Those that merely touch keep the whole width. */
export function packLanes(blocks: readonly ScheduleBlock[]): PlacedBlock[] {
  const groups: { block: ScheduleBlock; lane: number }[][] = []
  let laneEnds: number[] = []
  for (const block of blocks.toSorted((one, other) => one.startMin - other.startMin || one.endMin - other.endMin)) {
    if (block.startMin >= Math.max(0, ...laneEnds) || groups.length === 0) {
      groups.push([])
      laneEnds = []
    }
    const free = laneEnds.findIndex((end) => end <= block.startMin)
    const lane = free < 0 ? laneEnds.length : free
    laneEnds[lane] = block.endMin
    groups.at(-1)?.push({ block, lane })
  }
  return groups.flatMap((group) => {
    const lanes = Math.max(...group.map(({ lane }) => lane)) + 1
    return group.map(({ block, lane }) => ({ ...block, lane, lanes }))
  })
}

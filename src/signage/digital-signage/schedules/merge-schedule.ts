import { isSame } from '~/foundation/edits/changed-fields'
import { mergeFields, mergeList } from '~/foundation/edits/merge'
import type { SignageSchedule, SignageScheduleRule } from '../records'
import { blocksToRules, nextBlockId, rulesToBlocks } from './week/blocks'

export const scheduleDraftKey = (id: string) => `signage-schedule:${id}`

/** The rules by the day, as the week grid edits them. Day, start and end only make sense together. */
const blocksOf = (rules: readonly SignageScheduleRule[]) =>
  blocksToRules(rulesToBlocks(rules)).map(({ days, start, end, ...block }) => ({ ...block, slot: { days, start, end } }))

const showsSameWeek = (one: SignageSchedule, other: SignageSchedule) => isSame(blocksOf(one.rules), blocksOf(other.rules))

/** The newest schedule with what was changed here. */
export function mergeSchedule(opened: SignageSchedule, edited: SignageSchedule, newest: SignageSchedule): SignageSchedule {
  const merged = mergeFields(opened, edited, newest)
  if (showsSameWeek(opened, edited)) return { ...merged, rules: newest.rules }
  const [before, theirs] = [blocksOf(opened.rules), blocksOf(newest.rules)]
  // Whoever drew a block meanwhile gave it the same next id.
  const isTaken = (id: string) => theirs.some((block) => block.id === id) && !before.some((block) => block.id === id)
  const mine = blocksOf(edited.rules)
  for (const block of mine) if (isTaken(block.id)) block.id = nextBlockId([...theirs, ...mine])
  return { ...merged, rules: mergeList(before, mine, theirs).map(({ slot, ...block }) => ({ ...block, ...slot })) }
}

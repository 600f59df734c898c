import type { DailyAce } from '~/platform/bridge/tool-records/status-board'
import { createDice } from '../../../../people/dice'
import { dayMs, hourMs, seoulDay } from '../../../company/seoul-time'
import { workingDaysBetween } from '../../../company/working-days'
import { perWorld } from '../../../world/per-world'
import { nameOf } from '../../../world/records'
import type { World } from '../../../world/world'
import { taskFacts } from './day-facts'
import { daysOfHistory, entryKey, startOf } from './days'
import { boardMembers, hiddenOf, writtenOf } from './records'

/** The aces of this many slots give way to others. */
const restingSlots = 2

const slots = [
  { slot: 'lunch', label: '점심', hour: 12 },
  { slot: 'evening', label: '퇴근', hour: 18 },
]

const titles = [
  '마감의 수호자',
  '디테일 장인',
  '현장의 해결사',
  '조용한 추진력',
  '일정의 지휘자',
  '막힘 없는 연결자',
  '꼼꼼함의 화신',
  '오늘의 구원투수',
  '정리의 달인',
  '한 발 앞선 준비왕',
  '끝까지 파는 탐정',
  '팀의 윤활유',
]

export interface AcePick {
  tag: string
  date: string
  slot: string
  slotLabel: string
  decidedAt: number
  title: string
  reason: string
}

/** By the time of the slot. A choice stands, unless its ace is hidden later. */
const decidedOf = perWorld(() => new Map<number, AcePick>())

/** What everybody had shared by then, or else what their tasks say: a line for each thing done. */
async function candidatesOf(world: World, date: string, time: number) {
  const written = await writtenOf(world)
  const all = boardMembers(world).map(async ({ tag }) => {
    const entry = written.get(entryKey(tag, date))
    const done = entry && entry.firstSharedAt <= time ? entry.today.split('\n').filter(Boolean) : (await taskFacts(world, tag, date)).done
    return { tag, done }
  })
  return (await Promise.all(all)).filter(({ done }) => done.length > 0)
}

/** The aces of the past slots, the oldest first. No model judges here: who finished the most wins, and the dice break a tie. */
export async function acePicks(world: World): Promise<AcePick[]> {
  const decided = decidedOf(world)
  const now = world.now()
  const picks: AcePick[] = []
  for (const date of workingDaysBetween(seoulDay(now - daysOfHistory * dayMs), seoulDay(now))) {
    for (const { slot, label, hour } of slots) {
      const decidedAt = startOf(date) + hour * hourMs
      if (decidedAt > now) break
      const standing = decided.get(decidedAt)
      if (standing && !hiddenOf(world).has(standing.tag)) {
        picks.push(standing)
        continue
      }
      const dice = createDice(`ace ${date} ${slot}`)
      const isResting = (tag: string) => Number(picks.slice(-restingSlots).some((pick) => pick.tag === tag))
      const [best] = dice
        .shuffle(await candidatesOf(world, date, decidedAt))
        .sort((a, b) => isResting(a.tag) - isResting(b.tag) || b.done.length - a.done.length)
      if (!best) continue
      const reason = `${best.done[0]} 등 ${best.done.length}건을 해냈어요.`
      const pick = { tag: best.tag, date, slot, slotLabel: label, decidedAt, title: dice.pick(titles), reason }
      decided.set(decidedAt, pick)
      picks.push(pick)
    }
  }
  return picks
}

export async function aceOfDay(world: World, day: string): Promise<DailyAce | null> {
  const pick = (await acePicks(world)).findLast(({ date }) => date === day)
  if (!pick) return null
  const { tag, slotLabel, title, reason, decidedAt } = pick
  return {
    user_tag: tag,
    display_name: nameOf(world, tag),
    slot_label: slotLabel,
    title,
    reason,
    source: 'rule',
    decided_at: new Date(decidedAt).toISOString(),
  }
}

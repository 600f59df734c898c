/*
 * Turns the list of ace picks into the whole hall-of-fame answer: totals, the viewer's own
 * standing, the awarded titles, the goals and the leaderboard. Nothing is kept between calls, as
 * every figure is counted again from what `acePicks` returns. The picks are read as running from
 * oldest to newest: the last win of a tag supplies its latest title, and an award is judged by the
 * picks up to its place. The order of `aces`, by wins, then decides ranks, leaderboard and the
 * preview of holders.
 */
import type { AceHallOfFame, AceTier } from '~/platform/bridge/tool-records/status-board'
import { tierOfWins } from '~/work/status-board/aces/tiers'
import { nameOf } from '../../../world/records'
import type { World } from '../../../world/world'
import { type AcePick, acePicks } from './aces'

interface Goal {
  key: string
  emoji: string
  name: string
  description: string
  tier: AceTier
  target: number
  progressOf(wins: AcePick[]): number
}

const count = (wins: AcePick[]) => wins.length
/**
 * A title won twice counts once, so five wins under three titles make a progress of 3.
 */
const titleCount = (wins: AcePick[]) => new Set(wins.map(({ title }) => title)).size
const lunchCount = (wins: AcePick[]) => wins.filter(({ slot }) => slot === 'lunch').length

const goals: Goal[] = [
  { key: 'first', emoji: '🌱', name: '첫 에이스', description: '처음으로 에이스에 뽑혀요.', tier: 'bronze', target: 1, progressOf: count },
  {
    key: 'lunch',
    emoji: '🍱',
    name: '오전의 강자',
    description: '점심 에이스에 세 번 뽑혀요.',
    tier: 'silver',
    target: 3,
    progressOf: lunchCount,
  },
  {
    key: 'titles',
    emoji: '🎭',
    name: '호칭 수집가',
    description: '서로 다른 호칭 다섯 개를 모아요.',
    tier: 'gold',
    target: 5,
    progressOf: titleCount,
  },
  {
    key: 'legend',
    emoji: '👑',
    name: '살아 있는 전설',
    description: '에이스에 스무 번 뽑혀요.',
    tier: 'legendary',
    target: 20,
    progressOf: count,
  },
]

/** All of it follows from the picks. An award has the tier that its ace had reached with it. */
export async function hallOfFame(world: World, viewerTag: string): Promise<AceHallOfFame> {
  const picks = await acePicks(world)
  const winsOf = (tag: string) => picks.filter((pick) => pick.tag === tag)
  const member = (tag: string) => ({ user_tag: tag, display_name: nameOf(world, tag) })
  // The sort is stable, so aces with equally many wins stay in the order of their first pick. They
  // still get different ranks, since a rank is just the place in this list.
  const aces = [...new Set(picks.map(({ tag }) => tag))].sort((a, b) => winsOf(b).length - winsOf(a).length)
  // For a viewer who was never picked this is empty, and `indexOf` gives -1; -1 + 1 = 0 then
  // becomes a null rank.
  const mine = winsOf(viewerTag)

  return {
    total_picks: picks.length,
    distinct_titles: titleCount(picks),
    distinct_aces: aces.length,
    me: { win_count: mine.length, best_title: mine.at(-1)?.title ?? '', rank: aces.indexOf(viewerTag) + 1 || null },
    titles: picks
      .map(({ tag, title, reason, date, slot }, place) => {
        // Includes the pick itself, so somebody's third win is judged with 3 wins even if they
        // have ten by now. It needs the original order, which is why the reversal comes after the
        // mapping.
        const soFar = picks.slice(0, place + 1)
        const tier = tierOfWins(soFar.filter((pick) => pick.tag === tag).length)
        return { ...member(tag), title, reason, date, slot, tier, title_seen: soFar.filter((pick) => pick.title === title).length }
      })
      .reverse(),
    achievements: goals.map(({ progressOf, ...goal }) => {
      // Filtering keeps the order of `aces`, so the preview shows the five holders with the most
      // wins.
      const holders = aces.filter((tag) => progressOf(winsOf(tag)) >= goal.target)
      return {
        ...goal,
        unlocked: holders.includes(viewerTag),
        progress: progressOf(mine),
        holders_count: holders.length,
        holders_preview: holders.slice(0, 5).map(member),
      }
    }),
    leaderboard: aces.map((tag, place) => {
      const wins = winsOf(tag)
      return {
        ...member(tag),
        rank: place + 1,
        tier: tierOfWins(wins.length),
        latest_title: wins.at(-1)?.title ?? '',
        win_count: wins.length,
      }
    }),
  }
}

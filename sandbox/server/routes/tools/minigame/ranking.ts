import { dayMs, seoulMidnight, seoulWeekday } from '../../../company/seoul-time'

export interface Play {
  game: string
  tag: string
  score: number
  at: number
  /** Impossible in the time it took: held for review, and in no ranking. */
  isFlagged: boolean
}

/** The points that the best of players, or a quick script, can make in a second. */
const mostPerSecond = new Map([
  ['dino', 20],
  ['2048', 2000],
  ['shooter', 50],
])

export const isGame = (id: string): boolean => mostPerSecond.has(id)
export const games: readonly string[] = [...mostPerSecond.keys()]

export const isPossible = (game: string, score: number, durationMs: number): boolean =>
  score <= (mostPerSecond.get(game) ?? 0) * (durationMs / 1000 + 1)

/** When the days and weeks of a leaderboard begin; weeks on Monday. */
export function startOf(period: unknown, now: number): number {
  const today = seoulMidnight(now)
  if (period === 'today') return today
  return period === 'week' ? today - ((seoulWeekday(now) + 6) % 7) * dayMs : 0
}

const byRank = (a: Play, b: Play) => b.score - a.score || a.at - b.at

/** Everybody's best since then. Of equal scores the earlier ranks higher. */
export function rankingOf(plays: readonly Play[], game: string, since = 0): Play[] {
  const best = new Map<string, Play>()
  for (const play of plays) {
    if (play.game !== game || play.isFlagged || play.at < since) continue
    const earlier = best.get(play.tag)
    if (!earlier || byRank(play, earlier) < 0) best.set(play.tag, play)
  }
  return [...best.values()].sort(byRank)
}

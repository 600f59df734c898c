/*
 * Gives a new arcade its past: some weeks of scores for each game, one waiting room and one match
 * under way. Times are counted back from the moment passed in, so the leaderboards of today and
 * this week need not start out empty. The caller drops what belongs to people its world does not
 * have.
 */
import { colleagueCalled } from '../../../../people/colleagues'
import { createDice } from '../../../../people/dice'
import { dayMs, hourMs, minuteMs, seoulMidnight } from '../../../company/seoul-time'
import type { Match, Place } from './gomoku'
import type { Play } from './ranking'

const players = ['지우', '도윤', '하린', '민준', '서연', '지안', '가람', '하늘', '보라', '동현', '수빈', '채원', '현우']
const weeks = 6

/** Ordinary and rare scores. */
const scores = new Map([
  ['dino', [60, 1450]],
  ['2048', [900, 21_000]],
  ['shooter', [80, 2400]],
] as const)

/**
 * A name that no colleague bears is used as the tag itself.
 */
const tagOf = (given: string) => colleagueCalled(given)?.tag ?? given

/** Played around noon and at the end of the day, with a few rounds since this morning. */
export function seedPlays(now: number): Play[] {
  const dice = createDice('arcade')
  return [...scores].flatMap(([game, [low, high]]) =>
    players.flatMap((player) => {
      // Rolled once for each person and game, so somebody's rounds of a game share one level.
      const talent = 0.3 + 0.7 * dice.roll()
      return Array.from({ length: dice.between(2, 7) }, (): Play => {
        // About three in ten fall in the last few days, the others up to 42 days back.
        const daysAgo = dice.chance(0.3) ? dice.between(0, 3) : dice.between(4, weeks * 7)
        const hour = dice.chance(0.7) ? 12 : 18
        // Today's noon or evening may still lie ahead; the minimum below moves such a play to some
        // minutes before now.
        const at = seoulMidnight(now) - daysAgo * dayMs + hour * hourMs + dice.between(0, 50) * minuteMs
        // Squaring makes high scores rare: for dino, talent 1 and a roll of 0.5 give 60 + 1390 ×
        // 0.25, rounded to 408.
        const score = Math.round(low + (high - low) * talent * dice.roll() ** 2)
        return {
          game,
          tag: tagOf(player),
          score: game === '2048' ? 4 * Math.round(score / 4) : game === 'shooter' ? 10 * Math.round(score / 10) : score,
          at: Math.min(at, now - dice.between(3, 90) * minuteMs),
          isFlagged: false,
        }
      })
    }),
  )
}

/**
 * Eight stones, beginning with black, so black is to move. The match gets a copy, because play
 * appends to its list.
 */
const opening: Place[] = [
  [7, 7],
  [8, 8],
  [8, 6],
  [6, 8],
  [7, 8],
  [7, 6],
  [9, 7],
  [6, 7],
]

/** A room that waits for somebody, and a match in which it is 한지우's turn. */
export const seedMatches = (): Match[] => [
  { id: 'gomoku-room', black: tagOf('하늘'), white: null, moves: [], end: null },
  { id: 'gomoku-match', black: tagOf('지우'), white: tagOf('도윤'), moves: [...opening], end: null },
]

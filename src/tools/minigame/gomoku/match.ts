/*
 * Answers questions about a match and words its state for the user, without changing the match it
 * is given.
 */
import type { GomokuMatch, StoneColor } from '../records'

/**
 * Counted from 0; the grid is read row first, as `grid[y][x]`.
 */
export interface Place {
  x: number
  y: number
}

export const stoneOf = (color: StoneColor): 1 | 2 => (color === 'black' ? 1 : 2)

/**
 * A place outside the board gives 0 like an empty one, so 0 does not prove that the place exists.
 */
export const stoneAt = (match: GomokuMatch, { x, y }: Place): number => match.grid[y]?.[x] ?? 0

export const isOver = ({ status }: GomokuMatch): boolean => status === 'finished' || status === 'abandoned'

/** How the match looks while the server has not answered to the user's own move. */
export function withOwnStone(match: GomokuMatch, place: Place): GomokuMatch {
  // For white at x 3, y 5 only `grid[5][3]` becomes 2. The rows are new arrays, so the server's
  // match is still intact if the move fails.
  const stone = stoneOf(match.your_color)
  const grid = match.grid.map((row, y) => row.map((cell, x) => (x === place.x && y === place.y ? stone : cell)))
  return { ...match, grid, your_turn: false, last_move: place }
}

const stoneNames = { black: '검은 돌', white: '흰 돌' }

export function statusText(match: GomokuMatch, ownTag: string): string {
  if (match.status === 'open') return '상대를 기다리는 중…'
  if (isOver(match)) {
    if (match.winner_tag === null) return '무승부'
    return match.winner_tag === ownTag ? '승리! 🎉' : '패배'
  }
  if (!match.your_turn) return '상대 차례…'
  const own = match.players.find(({ user_tag }) => user_tag === ownTag)
  return `내 차례 (${stoneNames[own?.color ?? 'white']})`
}

/*
 * Holds the rules of five in a row on a 15 by 15 board. A Match is a plain record that the
 * functions change in place: join fills the white seat, play appends a stone and may set the end,
 * resign sets the end. State and turn are not stored but worked out from white, moves and end, so
 * they cannot drift apart. Refusals are thrown before anything is changed, and matchSeenBy turns
 * the record into the answer for one viewer.
 */
import { Refusal } from '../../../refusal'

export type Place = [x: number, y: number]

/** Black has opened the room and moves first. */
export interface Match {
  id: string
  black: string
  white: string | null
  /** By turns, beginning with black. */
  moves: Place[]
  /**
   * Null while the room is open or the match is running. The winner stays null for a full board
   * and for a room taken back; the line is set when a row decided the match.
   */
  end: { winner: string | null; line: Place[] | null; isAbandoned: boolean } | null
}

const size = 15
/**
 * Four are enough, because winLine walks each of them both ways.
 */
const directions: Place[] = [
  [1, 0],
  [0, 1],
  [1, 1],
  [1, -1],
]

const isSame = ([x, y]: Place, [otherX, otherY]: Place) => x === otherX && y === otherY

/**
 * Black moves on an even count: after 0 stones black, after 1 white.
 */
const moverOf = ({ black, white, moves }: Match) => (moves.length % 2 === 0 ? black : white)

export const stateOf = ({ white, end }: Match): 'open' | 'active' | 'finished' | 'abandoned' => {
  // The end is checked first, since a room taken back still has no white player and would
  // otherwise count as open.
  if (end) return end.isAbandoned ? 'abandoned' : 'finished'
  return white === null ? 'open' : 'active'
}

export const isPlayer = ({ black, white }: Match, tag: string): boolean => tag === black || tag === white

export function join(match: Match, tag: string): void {
  if (match.black === tag) throw new Refusal(409, '내가 만든 방입니다.')
  // Joining a second time changes nothing and is no error.
  if (match.white === tag) return
  if (stateOf(match) !== 'open') throw new Refusal(409, '이미 시작한 대국입니다.')
  match.white = tag
}

/** The last stone's row, when it has five or more. */
function winLine({ moves }: Match): Place[] | null {
  const last = moves.at(-1)
  if (!last) return null
  // Stones of the same colour share the parity of their turn: with 9 moves the last has index 8,
  // so 0, 2, 4, 6 and 8 are kept.
  const own = moves.filter((_, turn) => turn % 2 === (moves.length - 1) % 2)
  for (const [dx, dy] of directions) {
    const line = [last]
    for (const way of [1, -1]) {
      const next = (n: number): Place => [last[0] + n * way * dx, last[1] + n * way * dy]
      // Stops at the first gap. The board's edge needs no check, as no stone lies beyond it.
      for (let n = 1; own.some((stone) => isSame(stone, next(n))); n++) line.push(next(n))
    }
    if (line.length >= 5) return line
  }
  return null
}

export function play(match: Match, tag: string, x: unknown, y: unknown): void {
  if (stateOf(match) !== 'active') throw new Refusal(409, '진행 중인 대국이 아닙니다.')
  if (moverOf(match) !== tag) throw new Refusal(409, '상대 차례입니다.')
  // The values come straight from a request, so text and fractions are refused as well as 15 or
  // -1.
  const isOnBoard = (place: unknown): place is number => Number.isInteger(place) && Number(place) >= 0 && Number(place) < size
  if (!isOnBoard(x) || !isOnBoard(y)) throw new Refusal(400, '판 밖에는 둘 수 없습니다.')
  if (match.moves.some((stone) => isSame(stone, [x, y]))) throw new Refusal(409, '이미 돌이 놓인 자리입니다.')
  match.moves.push([x, y])
  const line = winLine(match)
  // A full board of 225 stones without a row ends with no winner, because line is then null and
  // passes through as the winner.
  if (line || match.moves.length === size * size) match.end = { winner: line && tag, line, isAbandoned: false }
}

/** In an open room it takes the room back. */
export function resign(match: Match, tag: string): void {
  if (match.end) return
  const { black, white } = match
  match.end = white
    ? { winner: tag === black ? white : black, line: null, isAbandoned: false }
    : { winner: null, line: null, isAbandoned: true }
}

/** The match as one of the company sees it. */
export function matchSeenBy(match: Match, tag: string, nameOf: (tag: string) => string) {
  const { id, black, white, moves, end } = match
  const stoneAt = (place: Place) => {
    // The index gives the colour: 0 is an empty cell, 1 a black stone (turns 0, 2, 4), 2 a white
    // one.
    const turn = moves.findIndex((stone) => isSame(stone, place))
    return turn === -1 ? 0 : 1 + (turn % 2)
  }
  const last = moves.at(-1)
  const player = (user_tag: string, color: string) => ({ user_tag, display_name: nameOf(user_tag), color })
  return {
    id,
    status: stateOf(match),
    size,
    grid: Array.from({ length: size }, (_, y) => Array.from({ length: size }, (_, x) => stoneAt([x, y]))),
    players: [player(black, 'black'), ...(white ? [player(white, 'white')] : [])],
    host_tag: black,
    your_turn: stateOf(match) === 'active' && moverOf(match) === tag,
    your_color: tag === black ? 'black' : 'white',
    last_move: last ? { x: last[0], y: last[1] } : null,
    win_line: end?.line ?? null,
    winner_tag: end?.winner ?? null,
  }
}

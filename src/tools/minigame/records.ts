import {
  idOf,
  listOf,
  numberOf,
  numberOrNull,
  oneOf,
  optional,
  orElse,
  type Read,
  recordOf,
  recordOrDefaults,
  textOrNull,
  timeTextOf,
} from '~/platform/bridge/json-fields'

const periods = ['all', 'week', 'today'] as const
export type Period = (typeof periods)[number]

export const readStatistics = recordOf({ game_id: idOf, players: 0, top_score: 0 })
export type GameStatistics = Read<typeof readStatistics>

/** What the server says to a new score. */
export const readOutcome = recordOf({
  ok: true,
  /** Recorded, but held for review. */
  flagged: false,
  personalBest: false,
  isCompanyRecord: false,
  /** The player's, with this score. */
  rank: numberOrNull,
  score: 0,
})
export interface ScoreOutcome extends Read<typeof readOutcome> {
  /** Why the score could not be handed in. */
  error?: string
}

export const readEntry = recordOf({ rank: numberOf, user_tag: idOf, display_name: '', score: 0, played_at: '' })
export type LeaderboardEntry = Read<typeof readEntry>

export const readStanding = recordOf({
  best_score: numberOrNull,
  rank: numberOrNull,
  total_players: 0,
  best_at: optional(timeTextOf),
})
export type MyStanding = Read<typeof readStanding>

export type StoneColor = 'black' | 'white'
const readColor = oneOf<StoneColor>(['black', 'white'])

/** A cell that can't be read keeps its place. */
const readCell = (value: unknown): 0 | 1 | 2 => oneOf([0, 1, 2])(value) ?? 0

const readPlace = recordOf({ x: numberOf, y: numberOf })

function readWinCell(value: unknown): [x: number, y: number] | undefined {
  const [x, y] = listOf(numberOf)(value)
  return x === undefined || y === undefined ? undefined : [x, y]
}

export const readMatch = recordOf({
  id: idOf,
  status: oneOf(['open', 'active', 'finished', 'abandoned']),
  size: 15,
  /** Rows of cells: 0 is empty, 1 a black stone, 2 a white one. */
  grid: listOf(listOf(readCell)),
  players: listOf(recordOf({ user_tag: idOf, display_name: '', color: readColor })),
  host_tag: '',
  your_turn: false,
  your_color: orElse(readColor, 'black'),
  last_move: orElse(readPlace, null),
  win_line: orElse((value) => (Array.isArray(value) ? listOf(readWinCell)(value) : undefined), null),
  /** Null for a draw too. */
  winner_tag: textOrNull,
})
export type GomokuMatch = Read<typeof readMatch>

export const readMatches = recordOrDefaults({ open: listOf(readMatch), mine: listOf(readMatch) })

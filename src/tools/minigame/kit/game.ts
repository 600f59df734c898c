export interface GameResult {
  score: number
  durationMs: number
  meta?: { maxTile: number }
}

/** What every game's view gets. */
export interface GameProps {
  /** Called once at the end of each game. */
  onScore(result: GameResult): void
  soundEnabled: boolean
  /** Null while it is not known, and when there is none. */
  bestScore: number | null
  /** While false the game rests and hears no keys. */
  active: boolean
}

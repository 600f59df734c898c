/*
 * Keeps a game's best score on the device and hands each result in to the server. A saved result
 * raises the best on screen and in storage at once, then waits in a queue shared by all games for
 * its turn to be submitted. The server's answer, or the failure turned into an outcome, becomes
 * the text under the game and perhaps a notice.
 */
import { useState } from 'react'
import { createTurns } from '~/foundation/async/pacing/in-turn'
import { useLoad } from '~/foundation/async/use-load'
import type { PluginContext } from '~/foundation/plugins/context'
import { sameUserGuard } from '~/foundation/store/user-change'
import { errorMessage } from '~/platform/bridge/errors'
import type { GameResult } from '../kit/game'
import type { ScoreOutcome } from '../records'
import { submitScore } from '../service'
import { minigameBestScore, raiseBestScore } from './local-best'
import { recordNotice } from './outcome'

/**
 * A failure comes back as an outcome with an error instead of being thrown, so save carries on and
 * lowers its count of waiting scores.
 */
async function handIn(game: string, result: GameResult): Promise<ScoreOutcome> {
  try {
    return await submitScore(game, result)
  } catch (failure) {
    const error = errorMessage(failure, '점수 저장 실패')
    return { ok: false, flagged: false, personalBest: false, isCompanyRecord: false, rank: null, score: result.score, error }
  }
}

/** One queue for all games: a score waits while another is on its way, and is handed in even when its screen has been left. */
const inTurn = createTurns()

interface ScoredGame {
  id: string
  scoreUnit: string
}

/**
 * Null means no score yet and loses to any number: null and 90 give 90, two nulls stay null.
 */
const higherOf = (a: number | null, b: number | null): number | null => (a === null || b === null ? (a ?? b) : Math.max(a, b))

/** What becomes of a game's results: the best on this device, and the company's leaderboard. */
export function useScores({ storage, notify, log }: PluginContext, game: ScoredGame) {
  const { data: storedBest = null } = useLoad(game.id, (id) => minigameBestScore(storage.kv, id))
  const [bestHere, setBestHere] = useState<number | null>(null)
  // A count and not a flag, because several saves can wait at once; the first to finish must not
  // end isSaving for the rest.
  const [underWay, setUnderWay] = useState(0)
  const [outcome, setOutcome] = useState<ScoreOutcome>()
  const [savedCount, setSavedCount] = useState(0)

  async function save(result: GameResult): Promise<void> {
    setBestHere((earlier) => higherOf(earlier, result.score))
    // Not awaited, so slow storage holds up no submission, and a failed write is only logged.
    raiseBestScore(storage.kv, game.id, result.score).catch((failure) => log.warn('best score', failure))
    setUnderWay((count) => count + 1)
    // Taken before the wait and asked after it: a score must not be handed in under another user
    // who came in while it was queued.
    const isSameUser = sameUserGuard()
    await inTurn(async () => {
      if (!isSameUser()) return
      setOutcome(undefined)
      const answer = await handIn(game.id, result)
      setOutcome(answer)
      // A refused score leaves savedCount alone and raises no notice; its error is already in the
      // outcome.
      if (answer.error) return
      setSavedCount((count) => count + 1)
      const notice = recordNotice(answer, game.scoreUnit)
      if (notice) notify(notice, 'success')
    })
    setUnderWay((count) => count - 1)
  }
  return { best: higherOf(storedBest, bestHere), isSaving: underWay > 0, outcome, savedCount, save }
}

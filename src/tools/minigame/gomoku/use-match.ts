/*
 * Keeps a match up to date and sends the user's moves and resignation. Polling refreshes it until
 * it is over, and the answer to a move or resignation replaces it at once. While a move is under
 * way, callers see a copy that already has the stone.
 */
import { useState } from 'react'
import { usePolling } from '~/foundation/async/polling'
import { useAction } from '~/foundation/async/use-action'
import { useLoad } from '~/foundation/async/use-load'
import { errorMessage } from '~/platform/bridge/errors'
import type { GomokuMatch } from '../records'
import { getMatch, playMove, resignMatch } from '../service'
import { isOver, type Place, stoneAt, withOwnStone } from './match'

/** Follows a match by asking for it, and makes the user's moves. */
export function useMatch(initialMatch: GomokuMatch) {
  const { data: match = initialMatch, setData, refresh } = useLoad(initialMatch.id, getMatch)
  const [ownMove, setOwnMove] = useState<Place>()
  usePolling(refresh, isOver(match) ? null : 1500)

  const move = useAction(
    async (place: Place) => {
      // Never cleared afterwards: `isBusy` decides whether this place is shown.
      setOwnMove(place)
      try {
        setData(await playMove(match.id, place.x, place.y))
      } catch (failure) {
        // Fetched before the failure is passed on, so that the early stone gives way to the board
        // as it now stands.
        await refresh()
        throw failure
      }
    },
    { inline: true, errorText: (failure) => errorMessage(failure, '착수 실패') },
  )
  // A failure changes nothing: the next look at the match tells how it stands.
  const resign = useAction(async () => setData(await resignMatch(match.id)), { inline: true })

  // The server's match still gives the user the turn during a move, so `isBusy` has to prevent a
  // second one.
  const canPlace = match.status === 'active' && match.your_turn && !move.isBusy
  return {
    match: move.isBusy && ownMove ? withOwnStone(match, ownMove) : match,
    canPlace,
    error: move.error,
    place(place: Place): void {
      if (canPlace && stoneAt(match, place) === 0) void move.run(place)
    },
    resign: resign.run,
    isResigning: resign.isBusy,
  }
}

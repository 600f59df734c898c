import { useEffect, useEffectEvent } from 'react'
import { useGatheredCall } from '~/foundation/async/pacing/bursts'
import { startPolling } from '~/foundation/async/polling'
import { useAction } from '~/foundation/async/use-action'
import { useLoad } from '~/foundation/async/use-load'
import { useSubscription } from '~/foundation/async/use-subscription'
import { isRestDay } from '~/foundation/dates/holidays'
import { seoulToday } from '~/foundation/dates/seoul-today'
import { fetchBoard } from './service'
import { statusBoardSnapshot } from './snapshot'

const pollMs = 60_000
/** The server writes the message of a rest day only once somebody has asked for that day. */
const restMessageRetryMs = 4500

/** A working day's board, the screen of a day off, or the list of those who work on it all the same. */
type BoardScreen = 'work' | 'rest' | 'rest-work'

/** One day's board, kept current. `showsWork` is the user's wish to see the work of a rest day. */
export function useBoard(userTag: string, date: string, showsWork: boolean) {
  const load = useLoad({ userTag, date }, (key) => fetchBoard(key.date), {
    errorText: () => '현황판을 불러오지 못했습니다.',
    onLoaded: (loaded) => {
      if (date === seoulToday()) statusBoardSnapshot.write(userTag, date, loaded)
    },
  })
  const silently = useAction(load.refresh, { overlapping: true })
  const refreshSoon = useGatheredCall(silently.run)
  const loadBoard = ({ silent = false } = {}) => void (silent ? refreshSoon.now() : load.reload())

  const board = load.data ?? statusBoardSnapshot.read(userTag, date)
  const isRest = board?.rest_day?.is_rest ?? isRestDay(date)
  const restScreen: BoardScreen = showsWork ? 'rest-work' : 'rest'
  const screen: BoardScreen = isRest ? restScreen : 'work'

  const refresh = useEffectEvent(refreshSoon.now)
  // biome-ignore lint/correctness/useExhaustiveDependencies: the minute starts again with each board
  useEffect(() => startPolling(() => refresh(), pollMs), [userTag, date])
  useSubscription(api.onStatusUpdated, (changed) => changed.date === date && refreshSoon())

  const awaitsMessage = screen === 'rest' && !board?.rest_day?.message
  useEffect(() => {
    if (!awaitsMessage || date !== seoulToday()) return
    const retry = setTimeout(() => void refresh(), restMessageRetryMs)
    return () => clearTimeout(retry)
  }, [awaitsMessage, date])

  return {
    board,
    screen,
    isRefreshing: silently.isBusy || (load.isLoading && board !== null),
    error: board ? undefined : load.error,
    loadBoard,
  }
}

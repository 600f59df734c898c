/*
 * Lists the user's own matches and the open rooms, and makes new rooms. One load fills both lists;
 * the poll and the refresh button ask for it again. Whether a match is created, continued or
 * reached through a room card, it leaves through `onEnter`, and the parent decides what is shown
 * next.
 */
import { Plus, Swords } from 'lucide-react'
import { usePolling } from '~/foundation/async/polling'
import { useAction } from '~/foundation/async/use-action'
import { useLoad } from '~/foundation/async/use-load'
import { Button } from '~/foundation/kit/buttons/Button'
import { RefreshButton } from '~/foundation/kit/buttons/RefreshButton'
import { Tag } from '~/foundation/kit/marks/Tag'
import { RowBoundary } from '~/foundation/kit/states/RowBoundary'
import { errorMessage } from '~/platform/bridge/errors'
import type { GomokuMatch } from '../records'
import { createMatch, listMatches } from '../service'
import { GomokuRoomCard } from './GomokuRoomCard'

interface GomokuLobbyProps {
  /**
   * Only handed on to the room cards, which compare it with the host of a room.
   */
  ownTag: string
  onEnter(match: GomokuMatch): void
}

export function GomokuLobby({ ownTag, onEnter }: GomokuLobbyProps) {
  // `onEnter` waits for the server's match, so a failed creation never enters anything; its
  // message appears above the open rooms instead.
  const create = useAction(async () => onEnter(await createMatch()), {
    inline: true,
    errorText: (failure) => errorMessage(failure, '방 생성 실패'),
  })
  // A list that has loaded clears the message of an earlier failed creation, which would otherwise
  // keep covering the load's own errors.
  const rooms = useLoad('gomoku', listMatches, {
    reportsRefreshFailure: true,
    onLoaded: create.clearError,
    errorText: (failure) => errorMessage(failure, '목록을 불러오지 못했습니다.'),
  })
  // Other players open and fill rooms without this page taking part, so the list has to be asked
  // for again, here every 2.5 seconds.
  usePolling(rooms.refresh, 2500)
  // Both lists are empty until the first answer. That is why the text for no open rooms also
  // checks `isLoading`: an empty `open` alone does not tell that there are none.
  const { open = [], mine = [] } = rooms.data ?? {}
  // There is one place for both messages, and a failed creation goes before a failed load. While
  // either is set, the text for no open rooms is held back too.
  const error = create.error ?? rooms.error

  return (
    <div className="flex flex-col gap-5">
      <div className="flex flex-col items-start gap-3">
        <div>
          <h2 className="text-heading text-ink">오목 · 1:1 대전</h2>
          <p className="text-muted">동료와 한 판 — 방을 만들어 기다리거나, 열린 방에 입장하세요. 가로·세로·대각선 5목 승리.</p>
        </div>
        <Button variant="primary" icon={<Plus size={14} />} busy={create.isBusy} onClick={() => void create.run()}>
          새 대국 만들기
        </Button>
      </div>
      {mine.length > 0 && (
        <section className="flex flex-col gap-2">
          <h3 className="flex items-center gap-1.5 font-semibold text-soft text-small">
            <Swords size={14} aria-hidden /> 진행 중인 내 대국
          </h3>
          {mine.map((match) => (
            <button
              key={match.id}
              type="button"
              onClick={() => onEnter(match)}
              className="flex h-11 items-center justify-between rounded-8 border border-line-strong px-3 text-left transition-colors hover:bg-hover"
            >
              대국 이어가기
              {match.your_turn ? <Tag tone="indigo">내 차례</Tag> : <span className="text-muted text-small">상대 차례</span>}
            </button>
          ))}
        </section>
      )}
      <section className="flex flex-col gap-2">
        <div className="flex items-center justify-between">
          <h3 className="font-semibold text-soft text-small">열린 방</h3>
          <RefreshButton size="small" loading={rooms.isLoading} onClick={() => void rooms.reload()} />
        </div>
        {error !== undefined && (
          <p role="alert" className="text-rose-700 text-small">
            {error}
          </p>
        )}
        {error === undefined && open.length === 0 && !rooms.isLoading && (
          <p className="py-4 text-center text-muted text-small">열린 방이 없습니다 — 새 대국을 만들어 동료를 기다려보세요.</p>
        )}
        {open.map((room) => (
          <RowBoundary key={room.id} record={room}>
            <GomokuRoomCard room={room} ownTag={ownTag} onEnter={onEnter} />
          </RowBoundary>
        ))}
      </section>
    </div>
  )
}

/*
 * Shows one Gomoku match, from waiting for an opponent to the result. The hook useMatch supplies
 * the current match and the actions, and everything visible follows from them: the status line,
 * the players, the grid and the buttons. The status decides which button is offered: cancelling an
 * open room, resigning an active match, or returning to the lobby when it is over. The way back at
 * the top is there throughout.
 */
import { ChevronLeft, Flag, LogOut } from 'lucide-react'
import { Button } from '~/foundation/kit/buttons/Button'
import { Spinner } from '~/foundation/kit/states/Spinner'
import { useDisplayName } from '~/foundation/people/names'
import type { GomokuMatch } from '../records'
import { GomokuGrid } from './GomokuGrid'
import { GomokuStone } from './GomokuStone'
import { isOver, statusText, stoneOf } from './match'
import { useMatch } from './use-match'

interface GomokuBoardProps {
  /**
   * Only handed to useMatch; what is drawn comes from the match that the hook returns.
   */
  initialMatch: GomokuMatch
  ownTag: string
  /** To the rooms. */
  onBack(): void
}

export function GomokuBoard({ initialMatch, ownTag, onBack }: GomokuBoardProps) {
  const { match, canPlace, error, place, resign, isResigning } = useMatch(initialMatch)
  // An open room is given up by the same resign call as a running match. Leaving waits for it, so
  // the view stays, with its button busy, until the call is done. The way back at the top leaves
  // without resigning.
  const cancel = async () => {
    await resign()
    onBack()
  }
  return (
    <div className="flex flex-col items-center gap-4">
      <div className="flex w-full items-center gap-2 pr-10">
        <Button variant="plain" icon={<ChevronLeft size={16} />} onClick={onBack} className="-ml-3">
          로비
        </Button>
        <p role="status" className="flex items-center gap-2 text-ink text-title">
          {match.status === 'open' && <Spinner />}
          {statusText(match, ownTag)}
        </p>
      </div>
      <Players match={match} ownTag={ownTag} />
      <GomokuGrid match={match} canPlace={canPlace} onPlace={place} />
      {error !== undefined && (
        <p role="alert" className="text-rose-700 text-small">
          {error}
        </p>
      )}
      {match.status === 'active' && (
        <Button variant="plain-danger" icon={<Flag size={14} />} busy={isResigning} onClick={() => void resign()}>
          기권
        </Button>
      )}
      {match.status === 'open' && (
        <Button busy={isResigning} onClick={() => void cancel()}>
          방 취소
        </Button>
      )}
      {isOver(match) && (
        <Button variant="primary" icon={<LogOut size={14} />} onClick={onBack}>
          로비로 (새 대국)
        </Button>
      )}
    </div>
  )
}

/**
 * Draws the user on the left and the opponent on the right, whatever the order of the players in
 * the match.
 */
function Players({ match: { players, your_color }, ownTag }: { match: GomokuMatch; ownTag: string }) {
  const own = players.find(({ user_tag }) => user_tag === ownTag)
  // Undefined until somebody else has joined, which shows the waiting text instead of a name.
  const opponent = players.find(({ user_tag }) => user_tag !== ownTag)
  // Called even without an opponent, since hooks have to run in the same order on each render.
  const opponentName = useDisplayName(opponent?.user_tag, opponent?.display_name)
  // The match's own your_color steps in when the user is not among the players. The opponent's
  // stone below is 3 minus this one, so 1 faces 2 and 2 faces 1, and it can be drawn before anyone
  // has joined.
  const ownStone = stoneOf(own?.color ?? your_color)
  return (
    <p className="flex items-center gap-2 font-medium text-ink">
      <span className="size-5">
        <GomokuStone value={ownStone} />
      </span>
      나<span className="text-muted text-small">vs</span>
      {opponent ? opponentName : '입장 대기'}
      <span className="size-5">
        <GomokuStone value={3 - ownStone} />
      </span>
    </p>
  )
}

/*
 * Lays out a call's tiles from the useCall store: this device first, then the participants, then
 * the open invitations. While there is nobody but this device, a status line takes the place of
 * the list. Sound levels are read inside OwnTile and PeerTile and not in the grid, so a voice that
 * gets louder redraws one tile and leaves the others alone.
 */
import { UserRound } from 'lucide-react'
import { classes } from '~/foundation/kit/classes'
import { Spinner } from '~/foundation/kit/states/Spinner'
import type { PendingInvite } from '../../engine/room/pending-invites'
import { ParticipantTile, type TileState } from './ParticipantTile'
import { ownVoice, useCall } from './session/call-state'
import { participantName } from './session/participant-views'

/**
 * The Record type demands an entry for each invitation status, so a new status cannot be left
 * without a tile state.
 */
const invitationStates: Record<PendingInvite['status'], TileState> = { calling: 'calling', timeout: 'no-answer', declined: 'declined' }

/** Everybody in the call, and those who still ring. */
export function ParticipantGrid({ isHost }: { isHost: boolean }) {
  const participants = useCall((state) => state.participants)
  const pending = useCall((state) => state.pending)
  // The 1 is this device's own tile, so a count of 1 means that both lists are empty. Four tiles
  // stand in two columns, five in three.
  const count = 1 + participants.size + pending.length
  const isAlone = useCall((state) => state.isAlone)
  if (count === 1) {
    return (
      <p role="status" className="m-auto flex flex-col items-center gap-3 text-center text-muted">
        {isAlone ? <UserRound size={24} aria-hidden="true" /> : <Spinner size={24} />}
        {isAlone ? '통화에 다른 사람이 없습니다. 초대를 누르면 부를 수 있습니다.' : isHost ? '상대를 호출하는 중…' : '연결 중…'}
      </p>
    )
  }
  return (
    <ul
      aria-label="통화 참여자"
      // biome-ignore lint/a11y/noNoninteractiveTabindex: it scrolls, also by keyboard
      tabIndex={0}
      className={classes(
        'grid min-h-0 flex-1 auto-rows-[minmax(144px,1fr)] gap-2 overflow-y-auto rounded-12 -outline-offset-2',
        count <= 4 ? 'grid-cols-2' : 'grid-cols-3',
        // Its scroll bar would move the window.
        count > 9 && '[-webkit-app-region:no-drag]',
      )}
    >
      <OwnTile />
      {[...participants].map(([key, view]) => (
        <PeerTile key={key} peer={key} name={participantName(view)} state={view.state} />
      ))}
      {pending.map(({ user_tag, display_name, status }) => (
        <ParticipantTile key={user_tag} name={display_name || user_tag} state={invitationStates[status]} />
      ))}
    </ul>
  )
}

function OwnTile() {
  const me = useCall((state) => state.me)
  const isMuted = useCall((state) => state.isMuted)
  // Yields a constant 0 while muted, so level changes don't redraw a muted tile.
  const level = useCall((state) => (state.isMuted ? 0 : state.levels[ownVoice]))
  return <ParticipantTile name={`${me} (나)`} state="me" level={level} muted={isMuted} />
}

function PeerTile({ peer, name, state }: { peer: string; name: string; state: TileState }) {
  // Undefined until a level is known for this peer; the tile then falls back to 0.
  const level = useCall(({ levels }) => levels[peer])
  return <ParticipantTile name={name} state={state} level={level} />
}

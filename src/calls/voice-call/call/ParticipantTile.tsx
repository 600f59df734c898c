/*
 * Draws one tile from a name, a state and a loudness. The state alone decides the text, the dot
 * and whether the tile looks faded, through small helpers that share isHeard and invitationTexts.
 * Loudness only drives the halo behind the avatar, which needs a heard state and no muting.
 */
import { MicOff } from 'lucide-react'
import type { ComponentProps } from 'react'
import { classes } from '~/foundation/kit/classes'
import { StatusDot } from '~/foundation/kit/marks/StatusDot'
import type { PeerState } from '../../engine/room/call-transport'
import { LetterAvatar } from '../LetterAvatar'

export type TileState = PeerState | 'me' | 'calling' | 'no-answer' | 'declined'

interface ParticipantTileProps {
  name: string
  state: TileState
  /** How loud they are, from 0 to 1. */
  level?: number
  muted?: boolean
}

/**
 * A standing peer link may be 'connected' or 'completed', so both count.
 */
const isHeard = (state: TileState) => ['me', 'connected', 'completed'].includes(state)

/**
 * Its keys also tell which states belong to an invitation: those tiles are greyed.
 */
const invitationTexts = new Map<TileState, string>([
  ['calling', '호출 중…'],
  ['no-answer', '응답 없음'],
  ['declined', '거절됨'],
])

/**
 * Heard people get no text line. Any state without its own text reads as connecting, so a new
 * PeerState would too.
 */
function stateText(state: TileState): string | undefined {
  if (isHeard(state)) return undefined
  return invitationTexts.get(state) ?? (state === 'failed' ? '연결 실패' : '연결 중…')
}

/**
 * 'me' has to be tested before isHeard, which accepts it as well and would turn the dot emerald.
 */
function dotOf(state: TileState): ComponentProps<typeof StatusDot> {
  if (state === 'me') return { tone: 'indigo' }
  if (isHeard(state)) return { tone: 'emerald' }
  if (['no-answer', 'declined', 'failed'].includes(state)) return { tone: 'rose' }
  return { tone: 'amber', emphasis: 'pulsing' }
}

/** One person in the call, or on the way there. */
export function ParticipantTile({ name, state, level = 0, muted = false }: ParticipantTileProps) {
  // Caps the halo: a level of 1.4 counts as 1, giving scale 1.35 and opacity 0.7, while silence
  // gives 1 and 0.2.
  const loudness = Math.min(level, 1)
  const text = stateText(state)
  const isInvited = invitationTexts.has(state)
  return (
    <li
      aria-label={name}
      className={classes(
        'flex min-h-0 min-w-0 flex-col items-center justify-center gap-2.5 rounded-12 p-3',
        isInvited ? 'bg-sheet/60' : 'bg-sheet',
      )}
    >
      <div className="relative">
        {isHeard(state) && !muted && (
          <span
            aria-hidden="true"
            className="absolute inset-0 rounded-full bg-indigo-500 transition-[scale,opacity] duration-quick"
            style={{ scale: 1 + 0.35 * loudness, opacity: 0.2 + 0.5 * loudness }}
          />
        )}
        <LetterAvatar name={name} className={classes('relative size-16 text-heading', isInvited && 'grayscale')} />
        {muted && (
          <span className="absolute -right-0.5 -bottom-0.5 grid size-6 place-items-center rounded-full bg-rose-600 text-white">
            <MicOff size={12} aria-label="음소거됨" />
          </span>
        )}
      </div>
      <div className="w-full text-center">
        <p className="flex items-center justify-center gap-1.5 font-medium text-ink">
          <StatusDot {...dotOf(state)} />
          <span className="truncate">{name}</span>
        </p>
        {text && <p className="text-muted text-small">{text}</p>}
      </div>
    </li>
  )
}

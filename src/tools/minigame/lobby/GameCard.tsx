/*
 * Shows a game of the arcade as one large button with its picture, name, tagline and figures. The
 * game's accent is set on the button itself, around all that it contains. The figures are
 * optional, and the card can be pressed without them.
 */
import { Play, Users } from 'lucide-react'
import { classes } from '~/foundation/kit/classes'
import { accentStyle, accentText } from '../accent'
import type { GameDescriptor } from '../catalog'
import { formatScore } from '../kit/score'
import type { GameStatistics } from '../records'

interface GameCardProps {
  game: GameDescriptor
  /**
   * Absent while the figures are loading, and when there are none for this game.
   */
  statistics?: GameStatistics
  onPlay(): void
}

/**
 * Everything sits inside a button, where HTML allows only phrasing content, hence the spans in
 * place of blocks. The thumbnail must keep to this as well, and hold no button or link of its own.
 */
export function GameCard({ game, statistics, onPlay }: GameCardProps) {
  // With no figures the card still counts 0 players, but a best score of 0 is left out.
  const { players = 0, top_score = 0 } = statistics ?? {}
  return (
    <button
      type="button"
      onClick={onPlay}
      style={accentStyle(game.accent)}
      className="group flex flex-col overflow-hidden rounded-8 border border-line-strong text-left transition-colors hover:bg-hover"
    >
      <span className="relative block w-full border-line border-b">
        <game.Thumbnail />
        <span
          aria-hidden
          className="absolute right-2 bottom-2 flex items-center gap-1 rounded-full bg-(--game) px-2.5 py-0.5 font-semibold text-ink text-small opacity-0 transition-opacity group-hover:opacity-100"
        >
          <Play size={12} fill="currentColor" /> 플레이
        </span>
      </span>
      <span className="flex flex-1 flex-col gap-1 p-3">
        <span className={classes('flex items-center gap-1.5 font-semibold text-reading', accentText)}>
          {game.icon}
          {game.name}
        </span>
        <span className="line-clamp-2 text-small text-soft">{game.tagline}</span>
        <span className="mt-auto flex items-center gap-1.5 pt-1 text-muted text-small tabular-nums">
          <Users size={14} aria-hidden />
          {players}명{top_score > 0 && <span className="ml-auto">최고 {formatScore(top_score) + game.scoreUnit}</span>}
        </span>
      </span>
    </button>
  )
}

/*
 * Shows one game together with its scores. A finished run goes from the game's onScore to save,
 * and useScores supplies the saving state, the outcome and a count, from which the spinner, the
 * banner and the leaderboard follow. A new count remounts the leaderboard, which loads again and
 * returns to its first period tab, while the game above it stays mounted.
 */
import { ChevronLeft } from 'lucide-react'
import { Button } from '~/foundation/kit/buttons/Button'
import { classes } from '~/foundation/kit/classes'
import { Spinner } from '~/foundation/kit/states/Spinner'
import type { PluginContext } from '~/foundation/plugins/context'
import { accentStyle, accentText } from '../accent'
import type { GameDescriptor } from '../catalog'
import type { ScoreOutcome } from '../records'
import { Leaderboard } from './Leaderboard'
import { outcomeText } from './outcome'
import { useScores } from './use-scores'

interface GameScreenProps {
  context: PluginContext
  /**
   * The howTo lines of a game serve as React keys, so no two of them may be equal.
   */
  game: GameDescriptor
  soundEnabled: boolean
  onBack(): void
}

/** One game with what belongs to it: its outcome, how it is played, and the leaderboard. */
export function GameScreen({ context, game, soundEnabled, onBack }: GameScreenProps) {
  // The game does not wait for save; progress and result reach the page through the other values
  // here.
  const { best, isSaving, outcome, savedCount, save } = useScores(context, game)
  return (
    <div style={accentStyle(game.accent)} className="flex flex-col gap-4">
      <div className="flex items-center gap-2 pr-10">
        <Button variant="plain" icon={<ChevronLeft size={16} />} onClick={onBack} className="-ml-3">
          아케이드
        </Button>
        <h2 className={classes('flex items-center gap-1.5 text-title', accentText)}>
          {game.icon}
          {game.name}
        </h2>
      </div>
      <game.Component onScore={(result) => void save(result)} soundEnabled={soundEnabled} bestScore={best} active />
      {outcome && <OutcomeBanner outcome={outcome} unit={game.scoreUnit} />}
      {isSaving && (
        <p role="status" className="flex items-center justify-center gap-2 text-muted text-small">
          <Spinner />
          점수 저장 중…
        </p>
      )}
      <ul className="list-disc rounded-8 bg-sunken py-3 pr-4 pl-8 text-small text-soft marker:text-faint">
        {game.howTo.map((line) => (
          <li key={line}>{line}</li>
        ))}
      </ul>
      {/* Anew with each score that has arrived, so that it shows it. */}
      <Leaderboard key={savedCount} game={game.id} unit={game.scoreUnit} />
    </div>
  )
}

/**
 * The tint needs the --game variable from an element above. An outcome with an error gets the
 * neutral look and one without it the accent, even when it is flagged for review.
 */
function OutcomeBanner({ outcome, unit }: { outcome: ScoreOutcome; unit: string }) {
  return (
    <p
      role="status"
      className={classes(
        'rounded-8 px-4 py-2.5 text-center font-medium',
        outcome.error ? 'bg-well text-soft' : `bg-[color-mix(in_oklab,var(--game)_14%,transparent)] ${accentText}`,
      )}
    >
      {outcomeText(outcome, unit)}
    </p>
  )
}

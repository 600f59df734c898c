import { RotateCcw } from 'lucide-react'
import type { ReactNode } from 'react'
import { Button } from '~/foundation/kit/buttons/Button'

interface GameOverProps {
  icon?: ReactNode
  /** As the game writes its scores. */
  score: ReactNode
  onRestart(): void
}

/** Covers the field of a game that has ended. */
export function GameOver({ icon, score, onRestart }: GameOverProps) {
  return (
    <div
      role="status"
      className="absolute inset-0 flex animate-fade-in flex-col items-center justify-center gap-2 bg-slate-900/70 text-white"
    >
      <p className="flex items-center gap-2 font-semibold text-reading">
        {icon}
        {'G A M E\u3000O V E R'}
      </p>
      <p className="flex items-center gap-1.5 font-mono text-display tabular-nums">{score}</p>
      {/* The field around it takes a press for a new game at once. */}
      <Button icon={<RotateCcw size={14} />} onPointerDown={(event) => event.stopPropagation()} onClick={onRestart}>
        다시하기 (Space)
      </Button>
    </div>
  )
}

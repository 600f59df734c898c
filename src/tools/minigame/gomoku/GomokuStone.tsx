/*
 * Draws a stone as a shaded disc, with a ring if it belongs to the winning line and an outline if
 * it was the last move. The two marks can show together, as on a move that wins.
 */
import { classes } from '~/foundation/kit/classes'

interface GomokuStoneProps {
  /** 1 is black, 2 is white. */
  value: number
  isWinning?: boolean
  isLastMove?: boolean
}

/** A stone in the middle of its place. */
export function GomokuStone({ value, isWinning = false, isLastMove = false }: GomokuStoneProps) {
  // Lets the board render a stone for each cell without asking first whether it is empty.
  if (value === 0) return null
  return (
    <span className="grid size-full place-items-center">
      <span
        className={classes(
          'size-[74%] rounded-full shadow-[0_1px_2px_rgb(15_23_42/45%)]',
          value === 1 ? 'bg-radial-[at_35%_30%] from-slate-500 to-slate-900' : 'bg-radial-[at_35%_30%] from-white to-slate-200',
          isWinning && 'ring-2 ring-rose-500',
          isLastMove && 'outline-2 outline-amber-400',
        )}
      />
    </span>
  )
}

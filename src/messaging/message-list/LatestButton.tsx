import { ArrowDown } from 'lucide-react'
import { CountPill } from '~/foundation/kit/marks/CountPill'

interface LatestButtonProps {
  /** Messages further down that the list does not hold. */
  newBelow: number
  onClick(): void
}

export function LatestButton({ newBelow, onClick }: LatestButtonProps) {
  return (
    <button
      type="button"
      // Whoever is writing goes on doing so.
      onMouseDown={(event) => event.preventDefault()}
      onClick={onClick}
      className="absolute right-5 bottom-3 flex h-8 items-center gap-1.5 rounded-full bg-sheet px-3 font-semibold text-small text-soft shadow-2 transition-colors hover:text-ink narrow:right-4 narrow:h-10 narrow:px-4"
    >
      <ArrowDown size={14} strokeWidth={2} />
      최신으로
      <CountPill count={newBelow} />
    </button>
  )
}

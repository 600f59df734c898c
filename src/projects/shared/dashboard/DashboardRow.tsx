import { ChevronRight } from 'lucide-react'
import type { ReactNode } from 'react'

interface DashboardRowProps {
  /** In a ranking: the place, and the amount in percent of the largest. */
  rank?: { place: number; percent: number }
  code: string
  name: string
  /** The second line: the client, people, `Pill`s. */
  children: ReactNode
  amount: string
  onOpen(): void
}

/** A project or proposal in a dashboard's list, which leads to it. */
export function DashboardRow({ rank, code, name, children, amount, onOpen }: DashboardRowProps) {
  return (
    <li>
      <button
        type="button"
        onClick={onOpen}
        className="flex w-full items-center gap-3 rounded-6 p-2 text-left -outline-offset-2 transition-colors hover:bg-hover narrow:gap-2 narrow:px-0"
      >
        {rank && <span className="w-4 shrink-0 text-right font-semibold text-muted">{rank.place}</span>}
        <span className="flex min-w-0 flex-1 flex-col gap-1">
          <span className="flex items-baseline gap-2">
            <span className="shrink-0 font-mono text-muted text-small">{code}</span>
            <span className="truncate font-medium text-ink">{name}</span>
          </span>
          {rank && (
            <span aria-hidden="true" className="h-1 overflow-hidden rounded-full bg-well">
              <span className="block h-full animate-bar-in rounded-full bg-indigo-500" style={{ width: `${Math.max(3, rank.percent)}%` }} />
            </span>
          )}
          <span className="flex items-center gap-2 text-muted text-small">{children}</span>
        </span>
        <span className="min-w-16 shrink-0 text-right font-semibold text-ink">{amount}</span>
        <ChevronRight size={16} className="shrink-0 text-faint" />
      </button>
    </li>
  )
}

/*
 * Shows one line of the ranking: rank or medal, name, time of play and score. It renders a list
 * item of its own and is used both for entries of the list and for the player's separate row below
 * it.
 */
import { formatTimeAgo } from '~/foundation/format/time'
import { useTimeText } from '~/foundation/format/use-time-text'
import { classes } from '~/foundation/kit/classes'
import { Tag } from '~/foundation/kit/marks/Tag'
import { useDisplayName } from '~/foundation/people/names'
import { formatScore } from '../kit/score'
import type { LeaderboardEntry } from '../records'
import { rankMedal } from './rank'

interface LeaderboardRowProps {
  entry: LeaderboardEntry
  unit: string
  isOwn: boolean
}

export function LeaderboardRow({ entry: { rank, user_tag, display_name, score, played_at }, unit, isOwn }: LeaderboardRowProps) {
  // The entry's own name is passed along with the tag, and the hook settles which text is shown.
  const name = useDisplayName(user_tag, display_name)
  const playedAt = useTimeText(() => formatTimeAgo(played_at))
  // Long names are cut off, so the title holds the full one. In the narrow layout the time is
  // hidden, and the score takes over the automatic margin that keeps it at the right edge.
  return (
    <li
      className={classes(
        'flex h-9 items-center gap-3 rounded-6 px-3 narrow:h-11 narrow:text-reading',
        isOwn && 'bg-[color-mix(in_oklab,var(--game)_10%,transparent)] outline outline-(--game)',
      )}
    >
      <span className="w-8 shrink-0 text-center text-muted tabular-nums">{rankMedal(rank) ?? rank}</span>
      <span title={name} className={classes('truncate text-ink', isOwn && 'font-semibold')}>
        {name}
      </span>
      {isOwn && <Tag tone="indigo">나</Tag>}
      <span className="ml-auto shrink-0 text-muted text-small narrow:hidden">{playedAt}</span>
      <span className="min-w-18 shrink-0 text-right font-semibold text-ink tabular-nums narrow:ml-auto">{formatScore(score) + unit}</span>
    </li>
  )
}

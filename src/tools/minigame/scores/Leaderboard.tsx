/*
 * Loads and shows the ranking of one game for a chosen period, with the player's own standing
 * above it. One load brings the entries, the standing and the player's tag together, and a change
 * of game or period asks for them anew. The tag marks the player's row in the list; if no entry
 * carries it, a separate row is built from the standing and put below. A failed list shows an
 * error in place of its rows, while a failed standing merely leaves its parts out.
 */
import { Trophy } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { useLoad } from '~/foundation/async/use-load'
import { RefreshButton } from '~/foundation/kit/buttons/RefreshButton'
import { Loading } from '~/foundation/kit/states/Loading'
import { RowBoundary } from '~/foundation/kit/states/RowBoundary'
import { SegmentedTabs } from '~/foundation/kit/tabs/SegmentedTabs'
import { errorMessage } from '~/platform/bridge/errors'
import { accentText } from '../accent'
import { formatScore } from '../kit/score'
import type { MyStanding, Period } from '../records'
import { fetchLeaderboard, fetchMyStanding, getMyUserTag } from '../service'
import { LeaderboardRow } from './LeaderboardRow'
import { formatRank } from './rank'

const periodTabs: { key: Period; label: string }[] = [
  { key: 'all', label: '전체' },
  { key: 'week', label: '이번 주' },
  { key: 'today', label: '오늘' },
]

/**
 * The three requests run side by side. Only a failure of the entries fails the whole load, as the
 * other two fall back to a value. The standing is asked for by game alone, so the period does not
 * affect it.
 */
async function loadBoard(game: string, period: Period) {
  const [entries, standing, ownTag] = await Promise.all([
    fetchLeaderboard(game, period),
    fetchMyStanding(game).catch(() => undefined),
    getMyUserTag().catch(() => ''),
  ])
  return { entries, standing, ownTag }
}

interface LeaderboardProps {
  game: string
  unit: string
}

/** The company's best at a game, a row for each person. */
export function Leaderboard({ game, unit }: LeaderboardProps) {
  const [period, setPeriod] = useState<Period>('all')
  // The first argument names what the load depends on and must hold whatever loadBoard is given.
  const { data, error, isLoading, reload } = useLoad({ game, period }, () => loadBoard(game, period), {
    keepPrevious: true,
    errorText: (failure) => errorMessage(failure, '리더보드를 불러오지 못했습니다.'),
  })
  // Before the first load there is no data, and these defaults let the markup below do without a
  // case for it. An empty list alone does not mean that there are no records, so that message also
  // waits for loading to end without an error.
  const { entries = [], standing, ownTag = '' } = data ?? {}

  return (
    <section aria-label="전사 리더보드" className="flex flex-col gap-3">
      <div className="flex flex-wrap items-center gap-2">
        <Trophy size={18} aria-hidden className="text-(--game)" />
        <h2 className="mr-auto text-ink text-title">전사 리더보드</h2>
        <SegmentedTabs label="기간" items={periodTabs} selected={period} onSelect={setPeriod} />
        <RefreshButton loading={isLoading} onClick={() => void reload()} />
      </div>
      {standing && <StandingCells standing={standing} unit={unit} />}
      {error !== undefined && (
        <p role="alert" className="py-4 text-center text-rose-700 text-small">
          {error}
        </p>
      )}
      {data === undefined && isLoading && <Loading />}
      {error === undefined && entries.length === 0 && !isLoading && (
        <p className="py-4 text-center text-muted text-small">아직 기록이 없습니다. 첫 기록의 주인공이 되어보세요! 🏆</p>
      )}
      <ol className="flex flex-col gap-0.5">
        {error === undefined &&
          entries.map((entry) => (
            <RowBoundary key={entry.user_tag} record={entry} as="li">
              <LeaderboardRow entry={entry} unit={unit} isOwn={entry.user_tag === ownTag} />
            </RowBoundary>
          ))}
        {standing && !entries.some(({ user_tag }) => user_tag === ownTag) && <OwnRow standing={standing} tag={ownTag} unit={unit} />}
      </ol>
    </section>
  )
}

/** For a player whose rank lies beyond the list. */
function OwnRow({ standing: { rank, best_score, best_at = '' }, tag, unit }: { standing: MyStanding; tag: string; unit: string }) {
  // Someone without a rank or a score gets no row, and the dashed line goes with it.
  if (rank === null || best_score === null) return null
  // Shaped like an entry of the list, so that the same row component can show it. The time falls
  // back to a default because best_at is optional in a standing.
  const entry = { rank, user_tag: tag, display_name: '', score: best_score, played_at: best_at }
  return (
    <>
      <li aria-hidden className="my-1.5 border-line-strong border-t border-dashed" />
      <LeaderboardRow entry={entry} unit={unit} isOwn />
    </>
  )
}

/**
 * Null means no score yet and shows a dash, while a score of 0 is a real one and is formatted like
 * the others.
 */
function StandingCells({ standing: { best_score, rank, total_players }, unit }: { standing: MyStanding; unit: string }) {
  // The null check comes first, since a player may have no rank. Ranks 1 to 3 get the accent; 0
  // and 4 do not.
  const isOnPodium = rank !== null && rank >= 1 && rank <= 3
  return (
    <dl className="grid grid-cols-3 divide-x divide-line rounded-8 border border-line py-2.5 text-center">
      <StandingCell label="내 최고">{best_score === null ? '—' : formatScore(best_score) + unit}</StandingCell>
      <StandingCell label="내 순위">
        <span className={isOnPodium ? accentText : undefined}>{formatRank(rank)}</span>
      </StandingCell>
      <StandingCell label="참가자">{formatScore(total_players)}명</StandingCell>
    </dl>
  )
}

function StandingCell({ label, children }: { label: string; children: ReactNode }) {
  return (
    <div>
      <dt className="text-muted text-small">{label}</dt>
      <dd className="font-semibold text-ink text-title tabular-nums">{children}</dd>
    </div>
  )
}

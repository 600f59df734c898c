/*
 * Shows past scenario runs as rows with verdict, title, start time, run mode and step counts, or
 * an empty state when there are none. It neither sorts nor loads: the rows appear in the order in
 * which `runs` arrives.
 */
import { History } from 'lucide-react'
import { formatDateTimeShort } from '~/foundation/format/time'
import { useTimeText } from '~/foundation/format/use-time-text'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import type { ScenarioRunRow } from '../report/run-store'
import { VerdictBadge } from '../VerdictBadge'

export function ScenarioHistoryList({ runs }: { runs: readonly ScenarioRunRow[] }) {
  if (runs.length === 0) return <EmptyState icon={<History size={20} />} title="실행 이력이 없습니다." />
  return (
    <ul aria-label="이력" className="divide-y divide-line">
      {runs.map((run) => (
        <HistoryRow key={run.id} run={run} />
      ))}
    </ul>
  )
}

function HistoryRow({ run: { verdict, title, started_at, run_mode, passed, total, failed, skipped } }: { run: ScenarioRunRow }) {
  const startTime = useTimeText(() => formatDateTimeShort(started_at))
  // Failures and skips are named if there are some. With 3 of 5 passed, 1 failed and 0 skipped,
  // the last entry is `false`, the filter drops it, and the row reads "통과 3/5 · 실패 1".
  const counts = [`통과 ${passed}/${total}`, failed > 0 && `실패 ${failed}`, skipped > 0 && `건너뜀 ${skipped}`]
  return (
    <li className="flex min-h-14 items-center gap-3 py-2">
      <span className="w-16 shrink-0">
        <VerdictBadge verdict={verdict} />
      </span>
      <div className="min-w-0 flex-1">
        <p className="truncate font-medium text-ink">{title}</p>
        <p className="truncate text-muted text-small">
          {startTime} · {run_mode}
        </p>
      </div>
      <span className="shrink-0 text-small text-soft">{counts.filter(Boolean).join(' · ')}</span>
    </li>
  )
}

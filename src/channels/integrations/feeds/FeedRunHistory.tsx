/*
 * Renders the run log of one feed integration from a load that the caller owns, so it fetches
 * nothing and keeps no state of its own. The heading, spinner, failure notice, empty note and list
 * each depend on that one load, and each run becomes a line whose wording comes from its status.
 */
import { History } from 'lucide-react'
import { LoadFailure } from '~/foundation/async/LoadFailure'
import type { Load } from '~/foundation/async/use-load'
import { classes } from '~/foundation/kit/classes'
import { Tag } from '~/foundation/kit/marks/Tag'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { Spinner } from '~/foundation/kit/states/Spinner'
import type { FeedRun } from '~/platform/bridge/namespaces/integrations'
import { feedRunStatusLabels, formatShortDateTime } from './feed-format'

/**
 * The empty note waits until loading has ended, and undefined runs give neither note nor list, so
 * a failed load is not passed off as an empty history.
 */
export function FeedRunHistory({ load }: { load: Load<FeedRun[]> }) {
  const { data: runs, isLoading } = load
  return (
    <section aria-label="실행 기록" className="rounded-8 bg-sunken px-3 py-2.5 text-small">
      <h5 className="flex items-center gap-1.5 font-semibold text-ink">
        <History size={14} aria-hidden /> 실행 기록 (최근 50건 · 90일 보존)
        {isLoading && <Spinner size={14} />}
      </h5>
      <LoadFailure load={load} />
      {!isLoading && runs?.length === 0 && (
        <p className="mt-1.5 text-muted">기록이 없습니다 — 기록은 서버가 이 기능으로 업데이트된 뒤의 실행부터 남습니다.</p>
      )}
      {runs && runs.length > 0 && (
        <ol className="mt-1.5 max-h-60 overflow-y-auto">
          {runs.map((run) => (
            <RunLine key={`${run.started_at} ${run.trigger}`} run={run} />
          ))}
        </ol>
      )}
    </section>
  )
}

/**
 * A failed run shows the first 80 characters of its error with the whole text in the tooltip.
 * Other runs show counts and a duration, so 1530 ms reads "1.5s".
 */
function RunLine({ run }: { run: FeedRun }) {
  const { started_at, trigger, status, posted, fetched, recalled, duration_ms, error } = run
  // A status without an entry borrows the label and color of ok, but gets no count, since that is
  // tied to the status itself.
  const { label, color } = feedRunStatusLabels[status] ?? feedRunStatusLabels.ok
  return (
    <li className="flex flex-wrap items-center gap-x-2 py-1">
      <time dateTime={started_at} className="font-mono text-muted">
        {formatShortDateTime(started_at)}
      </time>
      <Tag>{trigger === 'schedule' ? '정기' : '수동'}</Tag>
      <span className={classes('font-semibold', color)}>{status === 'ok' ? `게시 ${posted}건` : label}</span>
      {status === 'error' ? (
        <span className="min-w-0 text-rose-700" {...tooltip(error ?? undefined)}>
          {error?.slice(0, 80)}
        </span>
      ) : (
        <span className="text-muted">
          수신 {fetched}건{recalled > 0 && ` · 회수 ${recalled}건`} · {(duration_ms / 1000).toFixed(1)}s
        </span>
      )}
    </li>
  )
}

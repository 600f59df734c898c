/*
 * Draws a finished play report: two totals on top, then one row for each asset in the order the
 * report gives. The bars share one scale, taken from the largest play count in the list, so they
 * can be compared with each other. The totals are the report's own figures and are not summed from
 * the rows. Nothing is loaded or kept in state here.
 */
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { ProgressBar } from '~/foundation/kit/states/ProgressBar'
import { RowBoundary } from '~/foundation/kit/states/RowBoundary'
import { formatSeconds } from '../formats'
import { SignageMediaThumb } from '../pieces/SignageMediaThumb'
import type { SignageProofOfPlay } from '../records'

export function PlayReport({ report }: { report: SignageProofOfPlay }) {
  // The 1 keeps the scale above zero: an empty list would otherwise give -Infinity, and a list
  // without plays 0. With 40 and 10 plays the scale is 40 for both rows.
  const mostPlays = Math.max(1, ...report.by_asset.map(({ plays }) => plays))
  return (
    <>
      <dl className="flex flex-wrap gap-3">
        <Total label="총 노출 횟수" value={report.total_plays.toLocaleString()} />
        <Total label="총 노출 시간" value={formatSeconds(report.total_seconds)} />
      </dl>
      <ul aria-label="콘텐츠별 노출" className="divide-y divide-line">
        {report.by_asset.map((row) => (
          <RowBoundary key={row.asset_id} as="li" record={row}>
            <li className="flex items-center gap-3 py-2">
              <SignageMediaThumb url="" thumb_url={row.thumb_url} type={row.type} className="h-10 w-16 shrink-0 rounded-6" />
              <span {...tooltip(row.title)} className="w-56 min-w-0 shrink truncate font-medium text-ink narrow:flex-1">
                {row.title}
              </span>
              <ProgressBar label={row.title} className="flex-1 narrow:hidden" value={row.plays} max={mostPlays} />
              <span className="w-20 shrink-0 text-right">{row.plays.toLocaleString()}회</span>
              <span className="w-24 shrink-0 text-right text-muted text-small">{formatSeconds(row.total_seconds)}</span>
            </li>
          </RowBoundary>
        ))}
      </ul>
    </>
  )
}

/**
 * Takes finished text, so the caller chooses between a grouped count and a duration.
 */
function Total({ label, value }: { label: string; value: string }) {
  return (
    <div className="min-w-44 rounded-8 border border-line px-4 py-2.5">
      <dt className="text-muted text-small">{label}</dt>
      <dd className="text-figure text-ink">{value}</dd>
    </div>
  )
}

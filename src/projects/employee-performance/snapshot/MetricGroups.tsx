/*
 * Lists metrics by dimension, each group under a heading that also names the three number columns:
 * measured, normalised and percentile. `groupMetrics` decides the groups, and a private row
 * component formats each metric.
 */
import { dimensionLabels, formatMetricByKey, groupMetrics, metricLabel } from '../metrics'
import type { PerformanceMetric } from '../records'
import { scoreInk } from '../score-bands'

export function MetricGroups({ metrics }: { metrics: readonly PerformanceMetric[] }) {
  return (
    <div className="grid gap-3">
      {groupMetrics(metrics).map((group) => (
        <div key={group.dimension} className="min-w-0">
          <div className="mb-1 flex items-center gap-2 text-caption">
            <h4 className="font-semibold text-soft">{dimensionLabels[group.dimension]}</h4>
            <span className="h-px flex-1 bg-line" />
            <span className="text-muted">실측 · 정규화 · 백분위</span>
          </div>
          <ul>
            {group.metrics.map((metric) => (
              <MetricRow key={metric.key} metric={metric} />
            ))}
          </ul>
        </div>
      ))}
    </div>
  )
}

/**
 * Each row is a grid of its own, so the fixed column widths are what line the numbers up. A null
 * `normalized` shows a dash; a null `percentile` leaves its cell empty but in place. The
 * percentile is turned round for display: 88 reads as the top 12%.
 */
function MetricRow({ metric: { key, raw, normalized, percentile } }: { metric: PerformanceMetric }) {
  return (
    <li className="grid grid-cols-[minmax(0,1fr)_60px_28px_56px] items-baseline gap-2 py-0.5 text-right text-small">
      <span className="truncate text-left text-body">{metricLabel(key)}</span>
      <span className="text-muted">{formatMetricByKey(raw, key)}</span>
      <span className={`font-semibold ${scoreInk(normalized)}`}>{normalized === null ? '—' : Math.round(normalized)}</span>
      <span className="whitespace-nowrap text-caption text-muted">{percentile !== null && `상위 ${Math.round(100 - percentile)}%`}</span>
    </li>
  )
}

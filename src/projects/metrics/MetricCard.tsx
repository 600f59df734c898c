/*
 * Draws one metric as a button with its label, formatted value, an optional extra text and a hint,
 * and leaves to the caller what a click opens. The status decides the colours and whether the card
 * carries a rating at all.
 */
import { ChevronRight } from 'lucide-react'
import { formatMetricValue } from '~/foundation/dashboard/formats'
import { toneClasses } from '~/foundation/dashboard/tones'
import { classes } from '~/foundation/kit/classes'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import type { ProjectMetric } from '~/platform/bridge/tool-records/projects'
import { useProjectsT } from '../texts/use-projects-t'
import { metricText } from './catalogue'
import { metricExtraText } from './metric-lines'
import { valueInk } from './status-looks'

export function MetricCard({ metric, onClick }: { metric: ProjectMetric; onClick(): void }) {
  const t = useProjectsT()
  // The key finds both the label and the hint, so the card needs no texts from the server for
  // them.
  const { key, status } = metric
  // With a status of danger the card gets the coloured corner and the status word before its hint;
  // with neutral it has neither, and the hint stands alone.
  const isJudged = status !== 'neutral'
  // Repeated as its own tooltip, because the line is cut off where the card is too narrow for it.
  const extra = metricExtraText(metric, t)
  return (
    <button
      type="button"
      {...tooltip(t('projects.metrics.detail.openHint'))}
      onClick={onClick}
      className="group relative flex min-w-0 flex-col overflow-hidden rounded-8 border border-line-strong p-3 text-left text-muted text-small transition-colors hover:bg-sunken"
    >
      {isJudged && (
        <span className={classes('absolute top-0 right-0 size-4 [clip-path:polygon(0_0,100%_0,100%_100%)]', toneClasses(status).dot)} />
      )}
      <span className="pr-2 font-medium text-soft">{metricText(t, 'label', key)}</span>
      <span className="flex w-full flex-wrap items-baseline gap-x-2">
        <span className={classes('text-figure', valueInk(status))}>{formatMetricValue(metric.value, metric.format)}</span>
        {extra && (
          <span {...tooltip(extra)} className="truncate">
            {extra}
          </span>
        )}
      </span>
      <span className="mt-2 w-full border-well border-t pt-2">
        {isJudged && <span className={classes('font-semibold', valueInk(status))}>{t(`projects.metrics.status.${status}`)} · </span>}
        {metricText(t, 'hint', key)}
      </span>
      <ChevronRight size={16} className="absolute top-9 right-1.5 text-faint opacity-0 transition-opacity group-hover:opacity-100" />
    </button>
  )
}

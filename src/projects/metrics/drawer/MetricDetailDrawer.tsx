/*
 * Brings together the server's value and status, the catalogue's texts and inputs, and the
 * glossary's explanations of one metric. The same pieces make up the grounds that go with an
 * analysis request, so the analysis starts from what the reader sees. A click on an input is
 * passed up to the owner, which keeps the windows, and sections without content drop out by
 * themselves.
 */
import { List } from 'lucide-react'
import type { ReactNode } from 'react'
import { formatMetricValue } from '~/foundation/dashboard/formats'
import { useLocale } from '~/foundation/i18n/provider'
import { Button } from '~/foundation/kit/buttons/Button'
import { classes } from '~/foundation/kit/classes'
import { StatusDot } from '~/foundation/kit/marks/StatusDot'
import { Tag } from '~/foundation/kit/marks/Tag'
import { SideDrawer } from '~/foundation/kit/panels/SideDrawer'
import type { MetricGrounds, ProjectMetric, ProjectMetricTotals } from '~/platform/bridge/tool-records/projects'
import type { Year } from '../../service'
import { useProjectsT } from '../../texts/use-projects-t'
import { inputsOfMetric, type MetricInput, metricGroups, metricInputLabel, metricText } from '../catalogue'
import { metricGlossaryFor } from '../glossary/glossary'
import { metricBasisText } from '../metric-lines'
import { statusTones, valueInk } from '../status-looks'
import { MetricAiAnalysis } from './MetricAiAnalysis'

interface MetricDetailDrawerProps {
  metric: ProjectMetric
  totals: ProjectMetricTotals
  /**
   * The year that the shown figures belong to, which during a load may differ from the one
   * selected. Analyses are listed and requested under it.
   */
  year: Year
  onOpenComponent(input: MetricInput): void
  onClose(): void
}

/** Explains one metric: what it is, how it came about, and what to make of it. */
export function MetricDetailDrawer({ metric, totals, year, onOpenComponent, onClose }: MetricDetailDrawerProps) {
  const t = useProjectsT()
  const { locale } = useLocale()
  const { key, value, format, status } = metric
  // Looked up by locale, so the grounds carry the definition, formula and benchmark in the
  // language on screen.
  const { def, formula, data, bench } = metricGlossaryFor(key, locale)
  const label = metricText(t, 'label', key)
  const basis = metricBasisText(metric, totals)
  // The value goes in as a raw number with its format beside it, not as the formatted text shown
  // in the drawer.
  const grounds: MetricGrounds = { label, value, format, status, definition: def, formula, basis, dataNote: data, benchmark: bench }
  // Searching the known groups turns an unknown group into undefined, which leaves the subtitle
  // out instead of asking for a text that does not exist.
  const group = metricGroups.find((known) => known === metric.group)
  const inputs = inputsOfMetric(key)
  // One element serves as the drawer's icon, in the status tag and before the benchmark. The tag
  // goes without it when the status is neutral and is slate then.
  const dot = <StatusDot tone={statusTones[status]} />

  // The conditions inside the sections matter: an element counts as content even when it wraps an
  // empty text, so formula, basis and benchmark are tested before their markup is built. Otherwise
  // a metric without them would show bare captions.
  return (
    <SideDrawer
      beneathWindows
      width={400}
      icon={dot}
      title={label}
      subtitle={group && t(`projects.metrics.group.${group}`)}
      closeLabel={t('projects.metrics.detail.close')}
      onClose={onClose}
      bodyClassName="flex min-h-0 flex-1 flex-col gap-4 overflow-y-auto p-4 *:shrink-0"
    >
      <div>
        <div className="flex items-center gap-2">
          <span className={classes('text-display', valueInk(status))}>{formatMetricValue(value, format)}</span>
          <Tag tone={status === 'neutral' ? 'slate' : statusTones[status]}>
            {status !== 'neutral' && dot}
            {t(`projects.metrics.status.${status}`)}
          </Tag>
        </div>
        <p className="text-muted text-small">{metricText(t, 'hint', key)}</p>
      </div>
      <Section caption={t('projects.metrics.detail.definition')}>{def}</Section>
      <Section caption={t('projects.metrics.detail.formula')}>{formula && <p className="font-mono text-small">{formula}</p>}</Section>
      <Section caption={t('projects.metrics.detail.basis')}>
        {basis && <p className="rounded-8 border border-line bg-sunken px-3 py-2 font-medium text-ink">{basis}</p>}
      </Section>
      {inputs.length > 0 && (
        <Section caption={t('projects.metrics.detail.components')}>
          <div className="flex flex-wrap gap-1.5">
            {inputs.map((input) => (
              <Button key={input} size="small" icon={<List size={14} />} onClick={() => onOpenComponent(input)}>
                {metricInputLabel(input, locale)}
              </Button>
            ))}
          </div>
          <p className="mt-1.5 text-muted text-small">{t('projects.metrics.detail.componentsHint')}</p>
        </Section>
      )}
      <Section caption={t('projects.metrics.detail.data')}>{data}</Section>
      <Section caption={t('projects.metrics.detail.benchmark')}>
        {bench && (
          <p className="flex items-baseline gap-2">
            {dot}
            {bench}
          </p>
        )}
      </Section>
      <MetricAiAnalysis metric={metric} year={year} grounds={grounds} />
      <p className="text-muted text-small">{t('projects.metrics.detail.source')}</p>
    </SideDrawer>
  )
}

/** Left out where there is nothing to say, as of a metric that the glossary lacks. */
function Section({ caption, children }: { caption: string; children: ReactNode }) {
  // Catches undefined and the empty string alike, and so also what an expression such as formula
  // && … leaves when the formula is empty.
  if (!children) return null
  return (
    <section className="text-body">
      <h3 className="mb-1 font-semibold text-caption text-muted uppercase tracking-[0.06em]">{caption}</h3>
      {children}
    </section>
  )
}

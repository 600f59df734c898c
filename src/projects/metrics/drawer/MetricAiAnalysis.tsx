/*
 * Shows the analyses of one metric for one year and runs a new one on request. The history loads
 * by metric key and year, and a run sends the grounds that the drawer has put together. Its answer
 * goes to the head of the history, so the first entry is shown in full and the others fold away
 * beneath it.
 */
import { Sparkles } from 'lucide-react'
import { useState } from 'react'
import { LoadFailure } from '~/foundation/async/LoadFailure'
import { useAction } from '~/foundation/async/use-action'
import { useLoad } from '~/foundation/async/use-load'
import { Button } from '~/foundation/kit/buttons/Button'
import { classes } from '~/foundation/kit/classes'
import { Tag, type TagTone } from '~/foundation/kit/marks/Tag'
import { Loading } from '~/foundation/kit/states/Loading'
import type { MetricAnalysis, MetricGrounds, ProjectMetric } from '~/platform/bridge/tool-records/projects'
import { projectsApi, type Year } from '../../service'
import { useProjectsT } from '../../texts/use-projects-t'
import { analysisDay, analysisTime } from './analysis-time'

/**
 * Covers each verdict of the type, so one added there has to be given a tone here before the code
 * compiles.
 */
const verdictTones: Record<MetricAnalysis['verdict'], TagTone> = {
  healthy: 'emerald',
  caution: 'amber',
  critical: 'rose',
  unknown: 'indigo',
}

export function MetricAiAnalysis({ metric, year, grounds }: { metric: ProjectMetric; year: Year; grounds: MetricGrounds }) {
  const t = useProjectsT()
  // The order is taken as it arrives, and the first entry is treated as the latest; the view
  // depends on the newest coming first.
  const history = useLoad({ key: metric.key, year }, (asked) => projectsApi.metricAnalyses(asked.key, asked.year))
  // Without a loaded history there is no list to add the answer to, so the history is loaded
  // instead. That load is awaited, which keeps the button busy until it is done.
  const analyze = useAction(
    async () => {
      const analysis = await projectsApi.analyzeMetric(metric.key, year, grounds)
      // Entries with the answer's id are dropped first, so none shows twice: with ids 7 and 5
      // held, an answer of 8 gives 8, 7, 5, and an answer of 7 gives 7, 5.
      if (history.data) history.update((list) => [analysis, ...list.filter(({ id }) => id !== analysis.id)])
      else await history.reload()
    },
    { errorText: `${t('projects.metrics.detail.aiFailed')}: ` },
  )
  // With no data or an empty history, latest is undefined and earlier is empty. The empty note
  // therefore also checks that the data is there, so it does not appear during the first load.
  const [latest, ...earlier] = history.data ?? []
  const restingLabel = latest ? 'aiRerun' : 'aiRun'

  return (
    <section aria-label={t('projects.metrics.detail.ai')} className="flex flex-col gap-2 border-line border-y py-4">
      <header className="flex items-center gap-1.5">
        <Sparkles size={16} className="text-accent" />
        <h3 className="flex-1 font-semibold text-ink">{t('projects.metrics.detail.ai')}</h3>
        <Button variant="primary" size="small" busy={analyze.isBusy} onClick={() => void analyze.run()}>
          {t(`projects.metrics.detail.${analyze.isBusy ? 'aiRunning' : restingLabel}`)}
        </Button>
      </header>
      {history.isLoading && !history.data && <Loading text={t('projects.loading')} />}
      <LoadFailure load={history} />
      {history.data && !latest && <p className="text-muted text-small">{t('projects.metrics.detail.aiEmpty')}</p>}
      {latest && <Analysis analysis={latest} />}
      {earlier.length > 0 && <EarlierAnalyses analyses={earlier} />}
    </section>
  )
}

function Analysis({ analysis }: { analysis: MetricAnalysis }) {
  const t = useProjectsT()
  // An empty model name is replaced by AI in the closing line, and the summary keeps its line
  // breaks.
  const { verdict, summary, drivers, actions, created_by, created_at, model } = analysis
  return (
    <>
      <Tag tone={verdictTones[verdict]} className="self-start">
        {t(`projects.metrics.verdict.${verdict}`)}
      </Tag>
      <p className="whitespace-pre-wrap text-body">{summary}</p>
      <Points caption={t('projects.metrics.detail.aiDrivers')} ink="text-muted" mark="•" points={drivers} />
      <Points caption={t('projects.metrics.detail.aiActions')} ink="text-emerald-700" mark="→" points={actions} />
      <p className="text-muted text-small">
        {t('projects.metrics.detail.aiMeta', { by: created_by, when: analysisTime(created_at), model: model || 'AI' })}
      </p>
    </>
  )
}

/**
 * The points are plain strings that may repeat, so they are keyed by place. The mark is decoration
 * and hidden from screen readers.
 */
function Points({ caption, ink, mark, points }: { caption: string; ink: string; mark: string; points: readonly string[] }) {
  // Without points the caption would stand over an empty list.
  if (points.length === 0) return null
  return (
    <div>
      <h4 className={classes('font-semibold text-small', ink)}>{caption}</h4>
      <ul className="text-body">
        {points.map((point, place) => (
          <li key={place} className="flex gap-1.5">
            <span aria-hidden="true" className={ink}>
              {mark}
            </span>
            <span className="min-w-0">{point}</span>
          </li>
        ))}
      </ul>
    </div>
  )
}

function EarlierAnalyses({ analyses }: { analyses: readonly MetricAnalysis[] }) {
  const t = useProjectsT()
  // Kept here and not in the history, so the list stays open when a new run pushes another
  // analysis into it. The count on the button leaves out the latest: four analyses in all read as
  // three.
  const [isOpen, setIsOpen] = useState(false)
  return (
    <div className="text-small">
      <button type="button" aria-expanded={isOpen} onClick={() => setIsOpen(!isOpen)} className="text-accent-ink hover:underline">
        {t('projects.metrics.detail.aiHistory', { n: analyses.length })}
      </button>
      {isOpen && (
        <ul className="mt-1.5 grid gap-1.5 text-soft">
          {analyses.map(({ id, created_at, verdict, summary }) => (
            <li key={id}>
              {analysisDay(created_at)} · {t(`projects.metrics.verdict.${verdict}`)} — {summary}
            </li>
          ))}
        </ul>
      )}
    </div>
  )
}

/*
 * Lists the projects behind one metric input in a floating window, with their number and total
 * above them. The outer component supplies the frame and title, while InputList inside it loads by
 * input and year and draws the waiting, failed, empty and filled states. Whether the input counts
 * projects or sums money decides how the total reads and whether the rows carry amounts.
 */
import { List } from 'lucide-react'
import { LoadFailure } from '~/foundation/async/LoadFailure'
import { useLoad } from '~/foundation/async/use-load'
import { EmptyNote } from '~/foundation/dashboard/EmptyNote'
import { formatKrw } from '~/foundation/dashboard/formats'
import { useLocale } from '~/foundation/i18n/provider'
import { useEscape } from '~/foundation/kit/layers/keys'
import { FloatingPanel } from '~/foundation/kit/panels/FloatingPanel'
import { Loading } from '~/foundation/kit/states/Loading'
import { useIsNarrow } from '~/foundation/window/viewport'
import type { MetricFieldList } from '~/platform/bridge/tool-records/projects'
import { projectsApi, type Year } from '../service'
import { useProjectsT } from '../texts/use-projects-t'
import { isCountMetricInput, metricInputLabel } from './catalogue'
import type { InputWindow } from './input-windows'

interface MetricComponentWindowProps extends InputWindow {
  year: Year
  /** Escape does not close the window; pressed in it, the key is handed on to the drawer beneath. */
  onEscape: (() => void) | undefined
  onClose(): void
}

/** The projects behind one input of a metric. */
export function MetricComponentWindow({ corner, onClose, ...content }: MetricComponentWindowProps) {
  const { locale } = useLocale()
  return (
    <FloatingPanel
      title={metricInputLabel(content.input, locale)}
      icon={<List size={14} />}
      width={340}
      initial={corner}
      onClose={onClose}
      bodyClassName="flex min-h-0 flex-1 flex-col"
    >
      <InputList {...content} />
    </FloatingPanel>
  )
}

/**
 * Lets the header show zeros while there is no data. The empty note therefore tests the data
 * itself, since these items are empty too and would announce an empty result before any answer.
 */
const noList: MetricFieldList = { total: 0, count: 0, items: [] }

function InputList({ input, year, onEscape }: Pick<MetricComponentWindowProps, 'input' | 'year' | 'onEscape'>) {
  const t = useProjectsT()
  const { locale } = useLocale()
  const isSheet = useIsNarrow()
  // Listens only where there is a drawer to hand the key to and the viewport is not narrow.
  useEscape(onEscape !== undefined && !isSheet, () => onEscape?.())
  // The request reads its input and year from the key it is given, so an answer belongs to the key
  // it was loaded for.
  const load = useLoad({ input, year }, (key) => projectsApi.metricField(key.input, key.year))
  const { data, isLoading } = load
  const { total, count, items } = data ?? noList
  // For overdue, a total of 3 reads as three projects and the rows show no amount; for receivable,
  // the total and each row's value are formatted as won.
  const isCount = isCountMetricInput(input)
  // Rows are keyed and numbered by their place in the list. The client appears only beside a code,
  // and is left out where it merely repeats the name.
  return (
    <>
      <div className="flex shrink-0 items-baseline justify-between border-line border-b bg-sunken px-4 py-1.5">
        <span className="text-muted text-small">{t('projects.metrics.drill.count', { n: count })}</span>
        <strong className="font-semibold text-ink">
          {isCount ? t('projects.metrics.drill.countTotal', { n: total }) : formatKrw(total)}
        </strong>
      </div>
      {isLoading && <Loading text={t('projects.loading')} />}
      <LoadFailure load={load} />
      {data?.items.length === 0 && <EmptyNote text={t('projects.metrics.drill.empty')} />}
      {items.length > 0 && (
        <ol
          aria-label={metricInputLabel(input, locale)}
          // biome-ignore lint/a11y/noNoninteractiveTabindex: it scrolls
          tabIndex={0}
          className="max-h-vh-52 min-h-0 divide-y divide-well overflow-y-auto px-4 -outline-offset-2"
        >
          {items.map(({ name, code, client, value }, index) => (
            <li key={index} className="flex items-center gap-2.5 py-1.5 text-muted text-small">
              <span className="min-w-4 shrink-0 text-right">{index + 1}</span>
              <div className="min-w-0 flex-1">
                <div className="truncate text-base text-ink">{name}</div>
                {code && (
                  <div className="truncate">
                    <span className="font-mono">{code}</span>
                    {client && client !== name && ` · ${client}`}
                  </div>
                )}
              </div>
              {!isCount && <span className="shrink-0 font-semibold text-ink">{formatKrw(value)}</span>}
            </li>
          ))}
        </ol>
      )}
    </>
  )
}

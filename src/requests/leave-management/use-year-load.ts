import { useLoad } from '~/foundation/async/use-load'
import type { PluginContext } from '~/foundation/plugins/context'
import { errorMessage } from '~/platform/bridge/errors'

export type Notify = PluginContext['notify']

/** What every tab gets from the view. */
export interface YearScope {
  year: number
  /** Rises whenever everything is to be loaded again. */
  refreshCount: number
}

/** The `onFailure` of a load or action whose error becomes a notice. */
export const failureNotice = (notify: Notify) => (failure: unknown) => notify(errorMessage(failure), 'error')

/**
 * Loads something of the selected year, and again at each refresh. The data stays through a refresh and its failure, but
 * never stands under another year: a ledger edit would save one year's days into the other.
 */
export function useYearLoad<Data>(
  { year, refreshCount }: YearScope,
  fetch: (year: number) => Promise<Data>,
  notify?: Notify,
  onLoaded?: () => void,
) {
  const { data, isLoading, error, reload } = useLoad(
    { year, refreshCount },
    async (key) => ({ year: key.year, answer: await fetch(key.year) }),
    {
      keepPrevious: true,
      onLoaded,
      onFailure: notify && failureNotice(notify),
    },
  )
  return { data: data?.year === year ? data.answer : undefined, isLoading, error, reload }
}

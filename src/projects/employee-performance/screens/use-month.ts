import { useState } from 'react'
import { useLoad } from '~/foundation/async/use-load'
import { errorMessage } from '~/platform/bridge/errors'
import type { Notify } from '../notify'

/**
 * A screen's month and what was loaded for it. The last answer stays until the next is there; when a month fails to load,
 * `period` returns to the one on screen.
 */
export function useMonth<Answer extends { period: string }>(
  first: string | (() => string),
  fetch: (period: string) => Promise<Answer>,
  notify: Notify,
) {
  const [period, setPeriod] = useState(first)
  const [shown, setShown] = useState<Answer>()
  // Only a step asks the server; going back to the month on screen does not.
  const [steps, setSteps] = useState(0)
  const { isLoading, error, reload } = useLoad(steps, () => fetch(period), {
    onLoaded(answer) {
      setShown(answer)
      setPeriod(answer.period)
    },
    onFailure(failure) {
      notify(errorMessage(failure), 'error')
      if (shown) setPeriod(shown.period)
    },
  })
  const stepTo = (next: string) => {
    setPeriod(next)
    setSteps((count) => count + 1)
  }
  /** Only while there is nothing to show. */
  const failure = shown ? undefined : error
  return { period, stepTo, shown, setShown, isLoading, failure, reload }
}

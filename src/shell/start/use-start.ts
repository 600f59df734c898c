import { useLoad } from '~/foundation/async/use-load'

type StartState = 'running' | 'failed' | 'done'

/** Runs what a window needs before it can show anything, and on request again when that failed. */
export function useStart(task: () => Promise<void>): [state: StartState, retry: () => void] {
  const { isLoading, error, reload } = useLoad('start', () => task(), { onFailure: (failure) => console.error('[boot]', failure) })
  const outcome = error === undefined ? 'done' : 'failed'
  return [isLoading ? 'running' : outcome, () => void reload()]
}

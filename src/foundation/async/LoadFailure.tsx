import { ErrorStrip } from '~/foundation/kit/states/ErrorState'
import type { Load } from './use-load'

/** For a small list with a spinner of its own: says that it could not be read, where it would pass for an empty one. */
export function LoadFailure({ load: { error, reload } }: { load: Pick<Load<unknown>, 'error' | 'reload'> }) {
  return error !== undefined && <ErrorStrip text={`불러오지 못했습니다 — ${error}`} onRetry={() => void reload()} />
}

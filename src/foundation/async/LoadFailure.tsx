import { useKitTexts } from '~/foundation/i18n/kit-texts'
import { ErrorStrip } from '~/foundation/kit/states/ErrorState'
import type { Load } from './use-load'

/** For a small list with a spinner of its own: says that it could not be read, where it would pass for an empty one. */
export function LoadFailure({ load: { error, reload } }: { load: Pick<Load<unknown>, 'error' | 'reload'> }) {
  const texts = useKitTexts()
  return error !== undefined && <ErrorStrip text={`${texts.notLoaded} — ${error}`} onRetry={() => void reload()} />
}

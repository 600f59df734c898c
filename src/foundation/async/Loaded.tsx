import type { ReactNode } from 'react'
import { useKitTexts } from '~/foundation/i18n/kit-texts'
import { ErrorState, ErrorStrip } from '~/foundation/kit/states/ErrorState'
import { Loading } from '~/foundation/kit/states/Loading'
import type { Load } from './use-load'

interface LoadedProps<Data> {
  load: Load<Data>
  /** Above the error's own text, where there is nothing else to show. */
  errorTitle?: string
  /** In place of the usual spinner: a skeleton, or `Loading` with other words. */
  placeholder?: ReactNode
  children(data: Data): ReactNode
}

/** The data of a load, or what stands for it: a spinner, or the error with a retry. A failed reload is a strip above the old data. */
export function Loaded<Data>({ load, errorTitle, placeholder, children }: LoadedProps<Data>) {
  const texts = useKitTexts()
  const { data, error, isLoading } = load
  const retry = () => void load.reload()
  if (data === undefined) {
    if (error !== undefined) return <ErrorState title={errorTitle ?? texts.notLoaded} description={error} onRetry={retry} />
    return isLoading ? (placeholder ?? <Loading />) : null
  }
  return (
    <>
      {error !== undefined && (
        <div className="shrink-0 p-2">
          <ErrorStrip text={error} onRetry={retry} />
        </div>
      )}
      {children(data)}
    </>
  )
}

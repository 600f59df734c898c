import type { ReactNode } from 'react'
import type { Load } from '~/foundation/async/use-load'
import { classes } from '~/foundation/kit/classes'
import { ErrorState } from '~/foundation/kit/states/ErrorState'
import { Loading } from '~/foundation/kit/states/Loading'

interface TabContentProps<Data> {
  load: Load<Data>
  className?: string
  children(data: Data): ReactNode
}

/**
 * What a tab has loaded. During a reload the spinner covers it instead of replacing it, so that the page stays scrolled as it
 * was and a quick answer shows no flicker.
 */
export function TabContent<Data>({ load, className = 'grow', children }: TabContentProps<Data>) {
  const { data, isLoading } = load
  if (data === undefined) {
    return <div className="grid grow">{isLoading ? <Loading /> : <ErrorState title="불러오지 못했습니다" onRetry={load.reload} />}</div>
  }
  return (
    <div aria-busy={isLoading} className={classes('relative flex min-w-0 flex-col', className)}>
      {children(data)}
      {isLoading && (
        <div className="late absolute inset-0 z-2 bg-sheet">
          <div className="sticky top-0 h-full max-h-vh-60">
            <Loading />
          </div>
        </div>
      )}
    </div>
  )
}

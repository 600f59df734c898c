import type { ReactNode } from 'react'
import { ErrorBoundary } from '~/foundation/kit/states/ErrorBoundary'
import { ErrorState } from '~/foundation/kit/states/ErrorState'
import { errorMessage } from '~/platform/bridge/errors'

/** Keeps a plugin that fails while rendering from taking the window with it. */
export function PluginErrorBoundary({ pluginId, children }: { pluginId: string; children: ReactNode }) {
  return (
    <ErrorBoundary
      onError={(error, info) => console.error(`[plugin:${pluginId}] crash`, error, info.componentStack)}
      fallback={(error, retry) => <ErrorState title="플러그인 오류" description={errorMessage(error)} onRetry={retry} />}
    >
      {children}
    </ErrorBoundary>
  )
}

/*
 * Catches what the components below throw while rendering and shows a card with a retry button in
 * their place. The error goes two ways: `report` writes it down, and `WindowFailure` shows its
 * message to the user. The retry comes from the `ErrorBoundary` and is only handed through.
 */
import { RotateCcw, TriangleAlert } from 'lucide-react'
import type { ErrorInfo, ReactNode } from 'react'
import { Button } from '~/foundation/kit/buttons/Button'
import { ErrorBoundary } from '~/foundation/kit/states/ErrorBoundary'
import { errorMessage } from '~/platform/bridge/errors'
import { reportException, withErrorScope } from './error-reporter'

/**
 * The last net below the whole window. It stands outside the translations, which may be what failed, so its texts are
 * Korean in every language.
 */
export function RootErrorBoundary({ children }: { children: ReactNode }) {
  return (
    <ErrorBoundary onError={report} fallback={(error, retry) => <WindowFailure error={error} retry={retry} />}>
      {children}
    </ErrorBoundary>
  )
}

function report(error: unknown, info: ErrorInfo): void {
  // Written here with its `info`, since the scope used below drops the context it is given.
  console.error('App error:', error, info)
  // `withErrorScope` catches whatever its callback throws, so a failing report does not add a
  // second error to the one being handled.
  withErrorScope((scope) => {
    scope.setContext('react', { componentStack: info.componentStack })
    reportException(error)
  })
}

/**
 * Anything can be thrown, not just an `Error`, so the value stays `unknown` and `errorMessage`
 * turns it into text.
 */
function WindowFailure({ error, retry }: { error: unknown; retry(): void }) {
  return (
    <div role="alert" className="grid h-full place-items-center bg-frame p-4">
      <div className="flex w-full max-w-95 flex-col items-center gap-3 rounded-12 bg-sheet p-6 text-center shadow-3">
        <div className="grid size-11 place-items-center rounded-full bg-rose-50 text-rose-600">
          <TriangleAlert size={20} />
        </div>
        <div>
          <h1 className="text-ink text-title">화면 표시 중 문제가 발생했습니다</h1>
          <p className="mt-1 text-muted">{errorMessage(error)}</p>
        </div>
        <Button variant="primary" onClick={retry}>
          <RotateCcw size={14} />
          다시 시도
        </Button>
      </div>
    </div>
  )
}

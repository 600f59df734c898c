/**
 * Where failures that nobody handled end up. Reports stay in the console; a scope takes the context that a reporter
 * with a server behind it would want.
 */
const prefix = '[error-reporter]'

interface ErrorScope {
  setContext(name: string, context: Record<string, unknown>): void
}

const emptyScope: ErrorScope = { setContext: () => undefined }

export function reportException(error: unknown): void {
  console.error(prefix, 'reportException', error)
}

export function withErrorScope(use: (scope: ErrorScope) => void): void {
  try {
    use(emptyScope)
  } catch (failure) {
    console.error(prefix, 'withErrorScope: the scope callback threw', failure)
  }
}

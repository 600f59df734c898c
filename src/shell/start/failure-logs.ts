import { reportException } from './error-reporter'

function log(prefix: string, error: Error): void {
  console.error(prefix, error)
  try {
    reportException(error)
  } catch {
    // The console already has the failure itself.
  }
}

/** Writes what nobody caught to the console; the browser's own handling goes on as usual. */
export function installFailureLogs(): void {
  window.addEventListener('unhandledrejection', ({ reason }) => {
    log('[unhandledrejection]', reason instanceof Error ? reason : new Error(String(reason)))
  })
  window.addEventListener('error', ({ error }) => {
    // A resource that failed to load is reported as an event without an error.
    if (error) log('[window.error]', error)
  })
}

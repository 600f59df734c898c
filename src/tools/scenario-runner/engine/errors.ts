/** Whoever waited was told to stop, by a skip or an abort. */
export class ScenarioAbortError extends Error {
  override name = 'AbortError'

  constructor(message = 'aborted') {
    super(message)
  }
}

export class ScenarioTimeoutError extends Error {
  override name = 'TimeoutError'

  constructor(message = 'timeout') {
    super(message)
  }
}

export const scenarioErrorText = (thrown: unknown): string => (thrown instanceof Error ? thrown.message : String(thrown))

/** Rest after a failure, so that scrolling on does not ask for every pixel. */
const restMs = 3000

/** Loads one page at a time. */
export function createPageLoader(failureText: string) {
  let busy = false
  let restUntil = 0
  return {
    /** Answers nothing when a load is running already, or when this one fails. */
    async load<Answer>(read: () => Promise<Answer>, showBusy?: (busy: boolean) => void): Promise<Answer | undefined> {
      if (busy || Date.now() < restUntil) return undefined
      busy = true
      showBusy?.(true)
      try {
        return await read()
      } catch (failure) {
        restUntil = Date.now() + restMs
        console.error(failureText, failure instanceof Error ? failure.message : failure)
        return undefined
      } finally {
        busy = false
        showBusy?.(false)
      }
    },
  }
}

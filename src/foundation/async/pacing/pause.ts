/** Waits. With a signal it rejects as soon as that aborts, and leaves no timer behind. */
export function pause(ms: number, signal?: AbortSignal): Promise<void> {
  return new Promise((resume, reject) => {
    signal?.throwIfAborted()
    const abort = () => {
      clearTimeout(timer)
      reject(signal?.reason)
    }
    const timer = setTimeout(() => {
      signal?.removeEventListener('abort', abort)
      resume()
    }, ms)
    signal?.addEventListener('abort', abort, { once: true })
  })
}

import { type ReactNode, Suspense, useEffect, useState } from 'react'

/** At the latest then the rest is loaded, also while the page is busy. */
const patienceMs = 1000

function whenIdle(run: () => void): () => void {
  if (!globalThis.requestIdleCallback) {
    const timer = setTimeout(run, patienceMs / 4)
    return () => clearTimeout(timer)
  }
  const request = requestIdleCallback(run, { timeout: patienceMs })
  return () => cancelIdleCallback(request)
}

/** Mounts its children once the first screen stands, so that their code does not hold it up. */
export function Later({ children }: { children: ReactNode }) {
  const [isTime, setIsTime] = useState(false)
  useEffect(() => whenIdle(() => setIsTime(true)), [])
  return isTime && <Suspense fallback={null}>{children}</Suspense>
}

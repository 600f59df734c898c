import { useEffect, useState } from 'react'

/** The current time in epoch milliseconds, once a second while the view is shown. */
export function useClockTick(): number {
  const [now, setNow] = useState(Date.now)
  useEffect(() => {
    const timer = setInterval(() => setNow(Date.now()), 1000)
    return () => clearInterval(timer)
  }, [])
  return now
}

import { useEffect, useState } from 'react'

/** The current time in epoch milliseconds, once a second (or at the given pace) while the view is shown. */
export function useClockTick(everyMs = 1000): number {
  const [now, setNow] = useState(Date.now)
  useEffect(() => {
    const timer = setInterval(() => setNow(Date.now()), everyMs)
    return () => clearInterval(timer)
  }, [everyMs])
  return now
}

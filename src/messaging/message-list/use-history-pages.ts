import { useEffect, useLayoutEffect, useRef, useState } from 'react'
import { createPageLoader } from './page-loader'

/** A new list settles before it loads anything. */
const armingMs = 500

export interface HistoryPages {
  /** Null: nothing older can be loaded. */
  onLoadOlder(): Promise<{ inserted: number; has_more: boolean } | null>
  onLoadNewer?(): Promise<unknown>
}

/** Loads the pages above and below the list, one of each at a time. */
export function useHistoryPages({ onLoadOlder, onLoadNewer }: HistoryPages, oldestTime: number) {
  const [older] = useState(() => createPageLoader('[chat] load older failed'))
  const [newer] = useState(() => createPageLoader('[chat] load newer failed'))
  const [armed, setArmed] = useState(false)
  const [loadingOlder, setLoadingOlder] = useState(false)
  const [loadingNewer, setLoadingNewer] = useState(false)
  /** The oldest message when nothing older was left. A full store may drop it later; then older pages load again. */
  const [startTime, setStartTime] = useState<number | null>(null)
  const isStart = startTime !== null && oldestTime <= startTime

  const latestOldest = useRef(oldestTime)
  useLayoutEffect(() => {
    latestOldest.current = oldestTime
  })
  useEffect(() => {
    const timer = setTimeout(() => setArmed(true), armingMs)
    return () => clearTimeout(timer)
  }, [])

  return {
    armed,
    loadingOlder,
    loadingNewer,
    isStart,
    loadOlder: async () => {
      if (!armed || isStart) return
      const page = await older.load(onLoadOlder, setLoadingOlder)
      // By the next frame the page's messages are in the list.
      if (page === null || page?.has_more === false) requestAnimationFrame(() => setStartTime(latestOldest.current))
    },
    loadNewer: async () => {
      if (armed && onLoadNewer) await newer.load(onLoadNewer, setLoadingNewer)
    },
  }
}

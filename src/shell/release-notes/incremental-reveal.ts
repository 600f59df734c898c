import { useEffect, useState } from 'react'

/** More is shown before the reader gets to the end. */
const aheadMargin = '120px'

/**
 * Shows a long list step by step. While `hasMore`, the caller renders a marker element behind the visible items and hands it
 * to `setSentinel`; whenever that comes near the visible area, the next step follows.
 */
export function useIncrementalReveal<Item>(items: readonly Item[], step = 20) {
  const [sentinel, setSentinel] = useState<Element | null>(null)
  const [revealed, setRevealed] = useState({ count: step, step, length: items.length })
  const isOfThisList = revealed.length === items.length && revealed.step === step
  if (!isOfThisList) setRevealed({ count: step, step, length: items.length })
  const count = isOfThisList ? revealed.count : step
  const hasMore = count < items.length

  // Watching anew after each step lets a marker that is still near bring the next one at once.
  useEffect(() => {
    if (!hasMore || !sentinel) return
    const observer = new IntersectionObserver(
      (entries) => {
        if (!entries.some((entry) => entry.isIntersecting)) return
        observer.disconnect()
        setRevealed({ count: Math.min(count + step, items.length), step, length: items.length })
      },
      // The second margin is for lists that scroll inside a dialog.
      { rootMargin: aheadMargin, scrollMargin: aheadMargin },
    )
    observer.observe(sentinel)
    return () => observer.disconnect()
  }, [sentinel, hasMore, count, step, items.length])

  return { visible: items.slice(0, count), setSentinel, hasMore }
}

import { useEffect, useState, useSyncExternalStore } from 'react'
import { createReviews, type ReviewListeners } from './reviews'

/** The reviews of one view, which end with it. The listeners are those of the first render. */
export function useReviews(listeners: ReviewListeners) {
  const [reviews] = useState(() => createReviews(listeners))
  const shown = useSyncExternalStore(reviews.subscribe, reviews.current)
  useEffect(() => {
    reviews.resume()
    return reviews.clear
  }, [reviews])
  return { reviews, shown }
}

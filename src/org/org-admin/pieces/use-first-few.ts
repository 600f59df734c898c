import { useDeferredValue } from 'react'

/** How many entries of a long page to render: a screenful for its first paint, all of them right after. */
export function useFirstFew(screenful: number): number {
  return useDeferredValue(Infinity, screenful)
}

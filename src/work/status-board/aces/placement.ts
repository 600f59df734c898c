import { useState, useSyncExternalStore } from 'react'
import { readLocal, writeLocal } from '~/foundation/storage/local-storage'
import { watchQuery } from '~/foundation/window/viewport'

const railKey = 'status-board.aces-rail-open'

// Negated, so that a host without media queries counts as wide.
const tooNarrowForRail = watchQuery('not all and (min-width: 1280px)')

function useWideLayout(): boolean {
  return !useSyncExternalStore(tooNarrowForRail.subscribe, tooNarrowForRail.matches)
}

export interface HallPlacement {
  shownAs: 'rail' | 'drawer' | null
  toggle(): void
}

/** The hall of fame stands beside the board in a wide window, which the device remembers, and opens over it in others. */
export function useHallPlacement(): HallPlacement {
  const isWide = useWideLayout()
  const [isRailOpen, setRailOpen] = useState(() => readLocal(railKey) !== '0')
  const [isDrawerOpen, setDrawerOpen] = useState(false)
  if (!isWide) return { shownAs: isDrawerOpen ? 'drawer' : null, toggle: () => setDrawerOpen(!isDrawerOpen) }
  return {
    shownAs: isRailOpen ? 'rail' : null,
    toggle() {
      setRailOpen(!isRailOpen)
      writeLocal(railKey, isRailOpen ? '0' : '1')
    },
  }
}

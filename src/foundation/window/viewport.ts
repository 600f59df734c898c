import { useSyncExternalStore } from 'react'
import { isDesktopHost, isPhoneShell } from '~/platform/bridge/host'

interface WatchedQuery {
  matches(): boolean
  subscribe(listener: () => void): () => void
}

export function watchQuery(query: string): WatchedQuery {
  const media = globalThis.matchMedia?.(query)
  return {
    matches: () => media?.matches ?? false,
    subscribe: (listener) => {
      media?.addEventListener('change', listener)
      return () => media?.removeEventListener('change', listener)
    },
  }
}

const narrowScreen = watchQuery('(max-width: 767.98px)')
const coarsePointer = watchQuery('(hover: none) and (pointer: coarse)')

/** For code outside components. The desktop host's window stays wide at any size. */
export function isNarrow(): boolean {
  return !isDesktopHost && narrowScreen.matches()
}

export function useIsNarrow(): boolean {
  return useSyncExternalStore(narrowScreen.subscribe, isNarrow, () => false)
}

export function isCoarsePointer(): boolean {
  return isPhoneShell || coarsePointer.matches()
}

/** True where people type on a screen keyboard: Enter then breaks the line, and nothing may depend on hovering. */
export function useIsCoarsePointer(): boolean {
  return useSyncExternalStore(coarsePointer.subscribe, isCoarsePointer, () => false)
}

/** Lets style sheets follow the same decision, through the "narrow:" variant. Registered first, so styles change before the screens do. */
function markViewportMode() {
  globalThis.document?.documentElement.toggleAttribute('data-narrow', isNarrow())
}
narrowScreen.subscribe(markViewportMode)
markViewportMode()
globalThis.document?.documentElement.toggleAttribute('data-desktop-host', isDesktopHost)

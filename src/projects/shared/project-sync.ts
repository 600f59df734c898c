import { createWindowSignal } from '~/foundation/window/window-signal'
import type { Subscribe } from '~/platform/bridge/events'

const listeners = new Set<() => void>()
const otherWindows = createWindowSignal('projects-synced')

/** Tells whatever shows a project, in all windows, that the server has newer figures from the ERP. */
export function announceSync(): void {
  for (const listener of [...listeners]) listener()
  otherWindows.send()
}

export const onSync: Subscribe<void> = (listener) => {
  listeners.add(listener)
  const stopHearing = otherWindows.listen(listener)
  return () => {
    listeners.delete(listener)
    stopHearing()
  }
}

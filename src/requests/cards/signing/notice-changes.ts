import { createWindowSignal } from '~/foundation/window/window-signal'
import type { Subscribe } from '~/platform/bridge/events'

const listeners = new Set<(id: string) => void>()
const otherWindows = createWindowSignal<string>('notice-to-sign-changed')

/** Tells whatever shows or counts notices to sign, in all windows, that this one was signed or found changed. */
export function announceNoticeChange(id: string): void {
  for (const listener of [...listeners]) listener(id)
  otherWindows.send(id)
}

export const onNoticeChange: Subscribe<string> = (listener) => {
  listeners.add(listener)
  const stopHearing = otherWindows.listen(listener)
  return () => {
    listeners.delete(listener)
    stopHearing()
  }
}

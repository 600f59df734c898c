/*
 * Joins signalling and recordings into one set of call members, and keeps track of which windows
 * are in a call.
 */
import type { Desktop } from '../../process/desktop'
import type { HostWindow } from '../../process/windows'
import { recordings } from './recordings'
import { signalling } from './signalling'

/** Calls between installations. */
export function members(desktop: Desktop) {
  const { windows } = desktop
  // A set, so a window that reports itself active twice still counts once.
  const inCall = new Set<HostWindow>()
  // A window closed in mid-call may never call `setActive(false)`, and the host would stay busy.
  windows.onClose((window) => void inCall.delete(window))

  return {
    isBusy: () => ({ busy: inCall.size > 0 }),
    setActive(this: HostWindow, active: boolean) {
      if (active) inCall.add(this)
      else inCall.delete(this)
    },
    notifyHistoryChanged: () => windows.tell('voiceCall.onHistoryChanged'),
    ...signalling(desktop),
    ...recordings(desktop),
  }
}

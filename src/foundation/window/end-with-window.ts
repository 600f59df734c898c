import type { Unsubscribe } from '~/platform/bridge/events'

/** For an effect: ends with the view, and with a window that closes, whose views are not taken down. `end` runs once. */
export function endWithWindow(end: () => void): Unsubscribe {
  const finish = () => {
    window.removeEventListener('pagehide', finish)
    end()
  }
  window.addEventListener('pagehide', finish)
  return finish
}

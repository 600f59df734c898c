import type { Desktop } from '../../process/desktop'

/** Tells the windows when a day of the work board has changed; a browser has to poll for that. */
export function members({ windows, onFrame }: Desktop) {
  onFrame(({ type, date }) => {
    if (type === 'status.updated') windows.tell('statusBoard.onStatusUpdated', { date })
  })
  return {}
}

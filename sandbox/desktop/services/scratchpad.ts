import type { Service, WindowOrder } from '../process/desktop'

/** A second call finds the window that is open. */
export const service = (): Service => ({
  'open-window': (): WindowOrder => ({ opensWindow: { path: '#scratchpad', name: 'scratchpad', width: 460, height: 520 } }),
})

/*
 * Reports to the server whether the main window serves as a room's display, on each `announce` and
 * once more, as false, when that window closes.
 */
import type { Desktop } from '../../process/desktop'
import type { HostWindow } from '../../process/windows'

export function members({ ask, keychain, windows }: Desktop) {
  // The tail of a queue: each report waits for the one before, so the false of a closing window
  // can't be overtaken. Failures are swallowed, or one would block all later reports.
  let last: Promise<unknown> = Promise.resolve()
  async function tell(is_display: boolean): Promise<void> {
    const { room_label } = keychain.settings()
    // Without a sign-in nobody can cast to this machine anyway.
    last = last.then(() => ask('PUT', '/screens/display', { is_display, room_label })).catch(() => undefined)
    await last
  }
  windows.onClose(({ isMain }) => {
    if (isMain) void tell(false)
  })

  return {
    async announce(this: HostWindow): Promise<void> {
      // Either the saved setting or `display=1` in the window's address makes it a display.
      if (this.isMain) await tell(keychain.settings().display_mode === 'display' || this.query.get('display') === '1')
    },
  }
}

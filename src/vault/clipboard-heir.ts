import type { Unsubscribe } from '~/platform/bridge/events'
import { isDesktopHost } from '~/platform/bridge/host'
import { clearClipboardAt } from './secrets/clipboard'
import { clipboardChannelName, digestOf, readCopiedMark } from './secrets/handover'

/** The main window empties the clipboard of passwords for windows that closed before it was time. */
export function clearClipboardForOthers(): Unsubscribe | undefined {
  // A browser would ask its user for leave to read the clipboard.
  if (!isDesktopHost) return
  const closing = new BroadcastChannel(clipboardChannelName)
  closing.onmessage = ({ data }) => {
    const mark = readCopiedMark(data)
    if (mark) clearClipboardAt(mark.clearAt, async (held) => (await digestOf(held, mark.salt)) === mark.digest)
  }
  return () => closing.close()
}

import { createWindowSignal } from '~/foundation/window/window-signal'
import type { Unsubscribe } from '~/platform/bridge/events'
import { toast } from './toast'

const handedOver = createWindowSignal<{ message: string }>('toast')

let isMainWindow = false

/**
 * Tells the success of what closes its own window, and would take its notice along: the main window shows it. The message is
 * one of the interface's own texts, without names or content. To hand over an undo, a tool sends a signal with the ids that
 * it takes, as mail's `mailTrashed`, and `shell/events/other-windows` has the tool offer it.
 */
export function toastInMainWindow(message: string): void {
  if (isMainWindow) toast(message, 'success')
  else handedOver.send({ message })
}

/** For the start of the main window. */
export function showHandedToasts(): Unsubscribe {
  isMainWindow = true
  return handedOver.listen(({ message }) => toast(message, 'success'))
}

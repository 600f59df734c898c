/*
 * Decides which incoming frames become message notices and hands these to a popup window. A notice
 * is recorded in announced, waits a short time, and is shown only if no dismissal has removed it
 * by then. Without a popup it is queued and the main window is told to open one; the popup's call
 * to ready then takes over the queue.
 */
import type { ToastPopup } from '~/platform/bridge/bridge'
import type { LocalEvents } from '~/platform/bridge/events'
import type { MessageRecord } from '~/platform/bridge/records'
import { toMessageRecord } from '~/platform/socket/message-record'
import { type Fields, textOf, textsOf } from '../../../server/request-fields'
import type { Desktop } from '../installation'
import type { HostWindow } from '../windows'

export const popupHash = '#toast-stack'

/** A window that shows the message already says so within this time, and no notice flashes up. */
const settlingMs = 250

/** Message notices: which messages get one, and the popup window that shows them. */
export function createNotices({ windows, keychain }: Pick<Desktop, 'windows' | 'keychain'>) {
  const announced = new Map<string, MessageRecord>()
  /** For a popup that is still opening. */
  let waiting: MessageRecord[] = []
  let popup: HostWindow | undefined

  // Without this reset, later notices would go to the closed window, and show would no longer ask
  // for a new one.
  windows.onClose((window) => {
    if (window === popup) popup = undefined
  })

  const mainWindow = () => windows.all().findLast((window) => !window.hash)

  function show(message: MessageRecord): void {
    // The message may have been read or dismissed during the 250 ms since hear scheduled this
    // call.
    if (!announced.has(message.id)) return
    if (popup) popup.tell('toast.message', message)
    else {
      waiting.push(message)
      mainWindow()?.tell('toast.open')
    }
  }

  function dismiss(ids: string[]): void {
    // Deleting comes first, because the filter on the queue keeps whatever is still announced.
    for (const id of ids) announced.delete(id)
    waiting = waiting.filter((message) => announced.has(message.id))
    popup?.tell('toast.onDismissIds', ids)
  }

  function dismissAll(): void {
    announced.clear()
    waiting = []
    popup?.tell('toast.onDismissAll')
  }

  const members: Pick<ToastPopup, 'activate' | 'closeAll'> = {
    activate({ id, channel_slug, peer_tag }) {
      // For a notice dismissed in the meantime this is undefined, and the main window still
      // navigates to the message.
      const reply_to_id = announced.get(id)?.reply_to_id
      const place: LocalEvents['message:navigate'] = { channel_slug, peer_tag, message_id: id, reply_to_id }
      mainWindow()?.tell('message:navigate', place)
    },
    closeAll: dismissAll,
  }

  return {
    members: {
      ...members,
      // The calling window arrives as this, so the method can't be an arrow function.
      ready(this: HostWindow): void {
        popup = this
        for (const message of waiting) popup.tell('toast.message', message)
        waiting = []
      },
    },
    dismiss,
    dismissAll,

    hear(frame: Fields): void {
      const channel = textOf(frame.channel)
      if (frame.type === 'notifications.read-all') dismissAll()
      if (frame.type === 'message.read') dismiss([...textsOf(frame.notification_ids), textOf(frame.notification_id) ?? ''])
      if (frame.type === 'message.read' && channel) popup?.tell('toast.onDismissConv', { channel_slug: channel })
      if (frame.type === 'thread.unread' && frame.unread_count === 0)
        popup?.tell('toast.onDismissConv', { thread_parent_id: frame.parent_id })

      const message = frame.type === 'notification' && toMessageRecord(frame.notification)
      if (!message || message.muted || keychain.settings().mute_all || message.sender?.id === keychain.session()?.me) return
      // Recorded before the timer starts, so that a dismissal within the delay finds it and show
      // drops it.
      announced.set(message.id, message)
      setTimeout(show, settlingMs, message)
    },
  }
}

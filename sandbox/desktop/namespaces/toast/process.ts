/*
 * Turns incoming notification frames into notices and withdraws them when messages are read or
 * deleted. A notice is entered in `announced`, shown after a short wait if it is still there, and
 * sent to the popup or queued until the popup calls `ready`. The delayed `show`, the queue,
 * `isDue` and `activate` all rely on `announced`, so removing an id there is what cancels a
 * notice.
 */
import type { ToastPopup } from '~/platform/bridge/bridge'
import type { LocalEvents } from '~/platform/bridge/events'
import type { MessageRecord } from '~/platform/bridge/records'
import { toMessageRecord } from '~/platform/socket/message-record'
import { textOf, textsOf } from '../../../server/request-fields'
import type { Desktop } from '../../process/desktop'
import type { HostWindow } from '../../process/windows'

/** A window that shows the message already says so within this time, and no notice flashes up. */
const settlingMs = 250

/** Message notices: which messages get one, and the popup window that shows them. */
export function members({ windows, keychain, onFrame, onForgetUser }: Desktop) {
  // Notices by message id. They stay after being shown, because `activate` still needs the
  // message's `reply_to_id`.
  const announced = new Map<string, MessageRecord>()
  /** For a popup that is still opening. */
  let waiting: MessageRecord[] = []
  // Set when the popup calls `ready`, not when it is asked to open; until then messages collect in
  // `waiting`.
  let popup: HostWindow | undefined

  windows.onClose((window) => {
    // Later messages are queued again and ask for a new popup, instead of going to a closed
    // window.
    if (window === popup) popup = undefined
  })

  function show(message: MessageRecord): void {
    // The message may have been read, deleted or dismissed during the wait.
    if (!announced.has(message.id)) return
    if (popup) popup.tell('toast.message', message)
    else {
      waiting.push(message)
      // Asked for with each queued message; the page ignores it when the popup's frame already
      // exists.
      windows.main()?.tell('toast.open')
    }
  }

  /** The popup drops by itself what is deleted while it shows. */
  function forget(ids: string[]): void {
    for (const id of ids) announced.delete(id)
    // Filtering by `announced` keeps the queue from delivering a message that was just forgotten.
    waiting = waiting.filter((message) => announced.has(message.id))
  }

  // Unlike `forget`, this also tells an open popup to take the notices down.
  function dismiss(ids: string[]): void {
    forget(ids)
    popup?.tell('toast.onDismissIds', ids)
  }

  function dismissAll(): void {
    announced.clear()
    waiting = []
    popup?.tell('toast.onDismissAll')
  }

  // The next user must not see notices meant for the previous one.
  onForgetUser(dismissAll)
  onFrame((frame) => {
    const channel = textOf(frame.channel)
    if (frame.type === 'notifications.read-all') dismissAll()
    if (frame.type === 'message.deleted') forget([textOf(frame.notification_id) ?? ''])
    // A frame may name several ids, a single one, or both; ids that were never announced do no
    // harm.
    if (frame.type === 'message.read') dismiss([...textsOf(frame.notification_ids), textOf(frame.notification_id) ?? ''])
    if (frame.type === 'message.read' && channel) popup?.tell('toast.onDismissConv', { channel_slug: channel })
    if (frame.type === 'thread.unread' && frame.unread_count === 0)
      popup?.tell('toast.onDismissConv', { thread_parent_id: frame.parent_id })

    const message = frame.type === 'notification' && toMessageRecord(frame.notification)
    // No notice for muted messages, while everything is muted, or for what the user sent.
    if (!message || message.muted || keychain.settings().mute_all || message.sender?.id === keychain.session()?.me) return
    // Entered before the timer starts, so a read frame can cancel it: read after 100 ms, the
    // message is gone when `show` runs at 250 ms.
    announced.set(message.id, message)
    setTimeout(show, settlingMs, message)
  })

  const activate: ToastPopup['activate'] = ({ id, channel_slug, peer_tag }) => {
    // Undefined if the message is no longer announced; navigation then goes ahead without the
    // thread.
    const reply_to_id = announced.get(id)?.reply_to_id
    const place: LocalEvents['message:navigate'] = { channel_slug, peer_tag, message_id: id, reply_to_id }
    windows.main()?.tell('message:navigate', place)
  }

  return {
    ready(this: HostWindow): void {
      // `this` is the calling window. The queue is delivered once and then emptied, so a second
      // `ready` doesn't repeat it.
      popup = this
      for (const message of waiting) popup.tell('toast.message', message)
      waiting = []
    },
    activate,
    isDue: (id: string) => announced.has(id),
    closeAll: dismissAll,
    dismiss,
    dismissAll,
  }
}

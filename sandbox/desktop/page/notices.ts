/*
 * Holds both ends of the notice popup, which is an iframe in the corner of the main window. The
 * host's "toast.open" makes the main window add the frame. The page inside it works through
 * `toast`: it takes messages from the host, turns them into notices and sets the height of its own
 * frame. `noticeMembers` lets the application take notices away through the host.
 */
import { useAppStore } from '~/foundation/store/app-store'
import type { PopupNotice, ToastPopup } from '~/platform/bridge/bridge'
import type { CoreBridge } from '~/platform/bridge/core'
import type { Unsubscribe } from '~/platform/bridge/events'
import type { MessageRecord } from '~/platform/bridge/records'
import { noticeOf } from '~/platform/notices/message-notice'
import { channelMembers } from '~/platform/web-bridge/core/channels'
import { getSettings } from '~/platform/web-bridge/core/settings'
import { inProcess, listen } from './process'

interface Notices {
  dismiss(ids: string[]): Promise<void>
  dismissAll(): Promise<void>
}

const notices = inProcess<Notices>('notices')
const popup = inProcess<ToastPopup>('toast')
const popupWidth = '392'

/** The screen's corner, in which the popup stands, is the corner of the main window here. */
listen('toast.open', () => {
  // One frame serves all notices, so a further "toast.open" changes nothing while it stands.
  if (document.getElementById('notice-popup')) return
  const frame = document.createElement('iframe')
  frame.id = 'notice-popup'
  frame.title = '알림 팝업'
  frame.src = '/desktop/#toast-stack'
  frame.width = popupWidth
  // Without height the frame covers nothing until the page inside calls `resize`.
  frame.height = '0'
  frame.style.cssText = 'position:fixed;right:0;bottom:0;border:0;z-index:2147483000'
  document.body.append(frame)
})

function onAdd(callback: (notice: PopupNotice) => void): Unsubscribe {
  return listen<MessageRecord>('toast.message', async (message) => {
    // Both are asked for again at each message, and the callback waits for both.
    const [settings, channels] = await Promise.all([getSettings(), channelMembers.fetchChannels()])
    // Pictures are loaded with the user's token.
    useAppStore.setState({ settings })
    callback({ ...noticeOf(message, channels), sound: settings.notification_sound })
  })
}

export const toast: ToastPopup = {
  ready: popup.ready,
  activate: popup.activate,
  closeAll: popup.closeAll,
  resize(height) {
    // `frameElement` is the iframe seen from inside; in a window of its own it is null and nothing
    // happens.
    frameElement?.setAttribute('height', String(height))
  },
  onAdd,
  onDismissIds: popup.onDismissIds,
  onDismissConv: popup.onDismissConv,
  onDismissAll: popup.onDismissAll,
}

export const noticeMembers = {
  dismissToasts: (ids) => {
    if (ids.length) void notices.dismiss(ids)
  },
  dismissAllToasts: () => void notices.dismissAll(),
} satisfies Partial<CoreBridge>

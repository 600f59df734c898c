import { oneAtATime } from '~/foundation/async/pacing/one-at-a-time'
import { useAppStore } from '~/foundation/store/app-store'
import type { NotificationToast, ToastPopup } from '~/platform/bridge/bridge'
import type { Unsubscribe } from '~/platform/bridge/events'
import type { ChannelRecord, MessageRecord } from '~/platform/bridge/records'
import { noticeOf } from '~/platform/notices/message-notice'
import { channelMembers } from '~/platform/web-bridge/core/channels'
import { getSettings } from '~/platform/web-bridge/core/settings'
import type { PageMembers } from '../../page/members'
import { inProcess, listen } from '../../page/process'

interface Popup extends ToastPopup {
  /** Whether the message still waits for its notice. */
  isDue(id: string): Promise<boolean>
  dismiss(ids: string[]): Promise<void>
  dismissAll(): Promise<void>
}

const popup = inProcess<Popup>('toast')
const popupWidth = '392'

/** The screen's corner, in which the popup stands, is the corner of the main window here. */
listen('toast.open', () => {
  if (document.getElementById('notice-popup')) return
  const frame = document.createElement('iframe')
  frame.id = 'notice-popup'
  frame.title = '알림 팝업'
  frame.src = '/desktop/#toast-stack'
  frame.width = popupWidth
  frame.height = '0'
  frame.style.cssText = 'position:fixed;right:0;bottom:0;border:0;z-index:2147483000'
  document.body.append(frame)
})

let knownChannels: ChannelRecord[] = []

/** A notice is shown also when the server can't be asked what its channel is called now. */
const learnChannels = oneAtATime(async () => {
  knownChannels = await channelMembers.fetchChannels().catch(() => knownChannels)
})

function onAdd(callback: (notice: NotificationToast) => void): Unsubscribe {
  return listen<MessageRecord>('toast.message', async (message) => {
    const [settings] = await Promise.all([getSettings(), learnChannels()])
    // Pictures are loaded with the user's token.
    useAppStore.setState({ settings })
    // It may have been read meanwhile.
    if (await popup.isDue(message.id)) callback({ ...noticeOf(message, knownChannels), sound: settings.notification_sound })
  })
}

globalThis.toast = {
  ready: popup.ready,
  activate: popup.activate,
  closeAll: popup.closeAll,
  resize(height) {
    frameElement?.setAttribute('height', String(height))
  },
  onAdd,
  onDismissIds: popup.onDismissIds,
  onDismissConv: popup.onDismissConv,
  onDismissAll: popup.onDismissAll,
}

export const members: PageMembers = () => ({
  dismissToasts: (ids) => {
    if (ids.length) void popup.dismiss(ids)
  },
  dismissAllToasts: () => void popup.dismissAll(),
})

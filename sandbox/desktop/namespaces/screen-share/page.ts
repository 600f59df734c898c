/*
 * Forwards signalling and broadcast calls to the process, and handles the share windows in the
 * page. Sender and viewer windows get their request through the address; resizing and closing act
 * on whichever window makes the call.
 */
import type { ScreenShareBridge } from '~/platform/bridge/namespaces/desktop/calls'
import type { PageMembers } from '../../page/members'
import { openWindow } from '../../page/open-window'
import { inProcess } from '../../page/process'

const host = inProcess<ScreenShareBridge>('screenShare')

const choosing = { width: 620, height: 780 }
/** While the screen is shared. */
const compact = { width: 480, height: 76 }

/**
 * Empty and missing values are dropped, or they would arrive as the text "undefined". A sender for
 * channel 'sales' without a peer gives '/desktop/#screen-share-sender?channel_slug=sales'.
 */
function addressOf(kind: string, request: Record<string, string | undefined>): string {
  const shown = new URLSearchParams(Object.entries(request).flatMap(([name, value]) => (value ? [[name, value]] : [])))
  return `/desktop/#screen-share-${kind}?${shown}`
}

export const members: PageMembers = () => ({
  screenShare: {
    sendSignal: host.sendSignal,
    onSignal: host.onSignal,
    takePendingInvite: host.takePendingInvite,
    sdpExchange: host.sdpExchange,
    selfInfo: host.selfInfo,
    setActive: host.setActive,
    listDisplays: host.listDisplays,
    createBroadcast: host.createBroadcast,
    getBroadcast: host.getBroadcast,
    getBroadcastViewers: host.getBroadcastViewers,
    endBroadcast: host.endBroadcast,
    endCard: host.endCard,
    openSender: async (target) => {
      openWindow(addressOf('sender', target), `share:${target.channel_slug ?? target.peer_tag ?? ''}`, choosing, false)
    },
    openViewer: async (request) => {
      openWindow(addressOf('viewer', request), `watch:${request.call_id}`, { width: 1040, height: 640 })
    },
    setSenderCompact: async (isCompact) => {
      const { width, height } = isCompact ? compact : choosing
      // `resizeTo` takes the outer size, so the window's frame is added: with 16 pixels of frame
      // in width, the compact 480 becomes 496.
      resizeTo(width + outerWidth - innerWidth, height + outerHeight - innerHeight)
    },
    closeSender: async () => close(),
    closeViewer: async () => close(),
  },
})

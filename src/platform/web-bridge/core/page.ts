/*
 * Answers the bridge calls that need no server: page zoom, app information and the dismissal of
 * notices, plus fixed empty results for work that a browser tab does not do. The zoom factor is
 * the only state; it lives in this module, starts at 1 after each load and is mirrored into the
 * styles of the root element.
 */
import { clamp } from '~/foundation/geometry/clamp'
import type { CoreBridge, HydrationResult } from '~/platform/bridge/core'
import { dismissAllNotifications, dismissNotifications } from '~/platform/notices/message-notices'

let webZoomFactor = 1

function setZoomFactor(factor: number): void {
  // Zero and anything that is not a number become 1 before the limits apply, so 0 gives 1, 0.1
  // gives 0.5 and 5 gives 3.
  webZoomFactor = clamp(Number(factor) || 1, 0.5, 3)
  // An empty value removes the property, so at factor 1 the page carries no zoom style at all.
  document.documentElement.style.setProperty('zoom', webZoomFactor === 1 ? '' : String(webZoomFactor))
  // For the styles that measure by the window, which must undo it.
  document.documentElement.style.setProperty('--zoom', String(webZoomFactor))
}

export const pageMembers = {
  zoom: { getFactor: () => webZoomFactor, setFactor: setZoomFactor },
  getAppInfo: async () => ({
    platform: 'web',
    version: 'web',
    hostname: globalThis.location?.host || 'web',
    user_data_path: '',
  }),
  dismissToasts: (messageIds) => {
    if (Array.isArray(messageIds) && messageIds.length > 0) dismissNotifications(messageIds)
  },
  dismissAllToasts: () => dismissAllNotifications(),
} satisfies Partial<CoreBridge>

/**
 * One object shared by both hydrate calls, so callers must not change it.
 */
const nothingHydrated: HydrationResult = { inserted: 0, updated: 0, total_fetched: 0, has_more: false, oldest_at: null }

/** What only a host with a message cache, a file system and several windows has work for. */
export const desktopOnlyMembers = {
  searchMessages: async () => [],
  syncDmConversations: async () => ({ conversations: 0, inserted: 0 }),
  hydrateInbox: async () => nothingHydrated,
  hydrateChannelHistory: async () => nothingHydrated,
  syncChannelReplyMeta: async () => ({ ok: true }),
  outboxCount: async () => 0,
  outboxFlush: async () => ({ flushed: 0 }),
  notifyNotificationsRead: () => undefined,
  showItemInFolder: async () => ({ ok: false }),
  fetchAttachment: async () => ({ cached: false }),
} satisfies Partial<CoreBridge>

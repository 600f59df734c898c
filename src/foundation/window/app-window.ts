import { hostCapabilities } from '~/platform/bridge/host'
import type { AppWindowKind, AppWindowRequest } from '~/platform/bridge/namespaces/desktop/members'
import { reportRefusedWindow } from './refused-window'

const conversationKinds: AppWindowKind[] = ['channel', 'project', 'proposal', 'pending']
const kinds: AppWindowKind[] = [...conversationKinds, 'notifications', 'dm', 'calendar', 'mail', 'plugin']

const hashPrefix = '#app-window'

/** What a window with this location hash was opened for; null when it is no pop-out window, or names no known kind. */
export function parseAppWindowHash(hash: string): Required<AppWindowRequest> | null {
  if (!hash.startsWith(hashPrefix)) return null
  const parameters = new URLSearchParams(hash.slice(hash.indexOf('?') + 1))
  const kind = kinds.find((known) => known === parameters.get('kind'))
  if (!kind) return null
  return {
    kind,
    arg: parameters.get('arg'),
    focusMessageId: parameters.get('focusMsg'),
    focusReplyId: parameters.get('focusReply'),
  }
}

/** The conversation that a window is about; null for the kinds without one. */
export function conversationOfWindow(request: Required<AppWindowRequest>): string | null {
  return conversationKinds.includes(request.kind) ? request.arg : null
}

// Which window a page is does not change while it lives, whatever a link does to its address.
const startHash = globalThis.location?.hash ?? ''

/** This page is a pop-out window. */
export const isAppWindow = startHash.startsWith(hashPrefix)

/** What this pop-out window was opened for. */
export const appWindowRequest = parseAppWindowHash(startHash)

/** This page is the pop-out window of one conversation. */
export const isChannelAppWindow = appWindowRequest !== null && conversationKinds.includes(appWindowRequest.kind)

export function canOpenAppWindow(): boolean {
  return hostCapabilities.multiWindow && Boolean(api.openAppWindow)
}

let isLed = false

/** While something leads the user through this window, what they open stays in it, where the next step can be shown. */
export function keepViewsInPlace(keep: boolean): void {
  isLed = keep
}

export const keepsViewsInPlace = (): boolean => isLed

/** Opens the conversation or tool in a window of its own; false when the caller is to open it in place. */
export function openInAppWindow(kind: AppWindowKind, arg: string | null | undefined): boolean {
  if (!arg || !canOpenAppWindow()) return false
  reportRefusedWindow(api.openAppWindow?.({ kind, arg }))
  return true
}

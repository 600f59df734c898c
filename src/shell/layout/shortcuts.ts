/*
 * Turns Command or Control key presses into actions on the document. One listener asks a lookup
 * function for an action; null leaves the key to the browser, while an action suppresses the
 * browser's default and runs. The main window's lookup covers settings, search, channels and zoom,
 * the other windows' only zoom.
 */
import { openConversation } from '~/foundation/conversations/message-navigation'
import { useAppStore } from '~/foundation/store/app-store'
import type { Unsubscribe } from '~/platform/bridge/events'
import { channelsByDigit } from '~/shell/channel-list'
import { changeZoom, type ZoomChange } from '~/shell/zoom'

/** The element around the sidebar; its search field can be reached from anywhere. */
export const sidebarAreaId = 'sidebar-area'

const zoomKeys: Record<string, ZoomChange> = { '=': 'in', '+': 'in', '-': 'out', '0': 'reset' }

function isTyping(): boolean {
  const focused = document.activeElement
  return focused instanceof HTMLElement && (focused.matches('input, textarea') || focused.isContentEditable)
}

/**
 * Looked up at each press, because the sidebar may not be in the document.
 */
const searchField = () => document.querySelector<HTMLInputElement>(`#${sidebarAreaId} input[placeholder]`)

function focusSearch(): void {
  const field = searchField()
  field?.focus()
  field?.select()
}

function openByDigit(digit: number): void {
  // Digits count from 1: 3 reads index 2. With only two channels that is undefined and nothing
  // opens.
  const channel = channelsByDigit(useAppStore.getState().channels)[digit - 1]
  if (channel) openConversation(channel.slug)
}

/** What Command or Control and a key do; none for a key that is not ours. */
type ActionFor = (event: KeyboardEvent) => (() => void) | null

function zoomActionFor({ key }: KeyboardEvent) {
  const change = zoomKeys[key]
  return change ? () => changeZoom(change) : null
}

/** For the main window. */
export const listenForShortcuts = (openSettings: () => void): Unsubscribe =>
  listenForKeys((event) => {
    const { key, shiftKey } = event
    if (key === ',') return openSettings
    if (key.toLowerCase() === 'k' && !shiftKey) return searchField() ? focusSearch : null
    // While the user types, a digit falls through to the zoom lookup, which knows only 0 and so
    // returns null.
    if (/^[1-9]$/.test(key) && !isTyping()) return () => openByDigit(Number(key))
    return zoomActionFor(event)
  })

/** For a window beside the main one. */
export const listenForZoomKeys = (): Unsubscribe => listenForKeys(zoomActionFor)

function listenForKeys(actionFor: ActionFor): Unsubscribe {
  const press = (event: KeyboardEvent) => {
    // A key that another handler has already dealt with is left alone.
    if (event.defaultPrevented || (!event.metaKey && !event.ctrlKey)) return
    const action = actionFor(event)
    if (!action) return
    event.preventDefault()
    action()
  }
  document.addEventListener('keydown', press)
  // Removal needs the very same function object that was added.
  return () => document.removeEventListener('keydown', press)
}

import { openConversation } from '~/foundation/conversations/message-navigation'
import { useAppStore } from '~/foundation/store/app-store'
import { channelsByDigit } from '~/shell/channel-list'
import { changeZoom, type ZoomChange } from '~/shell/zoom'

/** The element around the sidebar; its search field can be reached from anywhere. */
export const sidebarAreaId = 'sidebar-area'

const zoomKeys: Record<string, ZoomChange> = { '=': 'in', '+': 'in', '-': 'out', '0': 'reset' }

function isTyping(): boolean {
  const focused = document.activeElement
  return focused instanceof HTMLElement && (focused.matches('input, textarea') || focused.isContentEditable)
}

const searchField = () => document.querySelector<HTMLInputElement>(`#${sidebarAreaId} input[placeholder]`)

function focusSearch(): void {
  const field = searchField()
  field?.focus()
  field?.select()
}

function openByDigit(digit: number): void {
  const channel = channelsByDigit(useAppStore.getState().channels)[digit - 1]
  if (channel) openConversation(channel.slug)
}

/** What Command or Control and a key do in the main window; none for a key that is not ours. */
function actionFor({ key, shiftKey }: KeyboardEvent, openSettings: () => void): (() => void) | null {
  if (key === ',') return openSettings
  if (key.toLowerCase() === 'k' && !shiftKey) return searchField() ? focusSearch : null
  const zoom = zoomKeys[key]
  if (zoom) return () => changeZoom(zoom)
  if (/^[1-9]$/.test(key) && !isTyping()) return () => openByDigit(Number(key))
  return null
}

export function listenForShortcuts(openSettings: () => void): () => void {
  const press = (event: KeyboardEvent) => {
    if (event.defaultPrevented || (!event.metaKey && !event.ctrlKey)) return
    const action = actionFor(event, openSettings)
    if (!action) return
    event.preventDefault()
    action()
  }
  document.addEventListener('keydown', press)
  return () => document.removeEventListener('keydown', press)
}

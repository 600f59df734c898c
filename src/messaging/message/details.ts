import { useSyncExternalStore } from 'react'
import { readLocal, writeLocal } from '~/foundation/local-storage'

const storageKey = 'parlora:show-message-details'
const changeEvent = 'parlora:dev-prefs-changed'

/** Whether rows offer the raw data of their message, for developers. */
export function getShowMessageDetails(): boolean {
  return readLocal(storageKey) === '1'
}

export function setShowMessageDetails(show: boolean): void {
  writeLocal(storageKey, show ? '1' : '0')
  window.dispatchEvent(new Event(changeEvent))
}

function subscribe(listener: () => void): () => void {
  window.addEventListener(changeEvent, listener)
  window.addEventListener('storage', listener)
  return () => {
    window.removeEventListener(changeEvent, listener)
    window.removeEventListener('storage', listener)
  }
}

export function useShowMessageDetails(): boolean {
  return useSyncExternalStore(subscribe, getShowMessageDetails, () => false)
}

/** What the row shows anyway. */
const hiddenPayloadKeys = new Set([
  'msg_type',
  'notification_id',
  'channel_slug',
  'sender_type',
  'sender_id',
  'sender_display_name',
  'attachments',
])

/** The message's data without what the row shows anyway; null when nothing is left. */
export function visiblePayload(payload: Record<string, unknown> | null): Record<string, unknown> | null {
  const entries = Object.entries(payload ?? {}).filter(
    ([key, value]) => !hiddenPayloadKeys.has(key) && value !== null && value !== undefined,
  )
  return entries.length > 0 ? Object.fromEntries(entries) : null
}

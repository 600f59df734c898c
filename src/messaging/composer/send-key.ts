import { useSyncExternalStore } from 'react'
import { readLocal, writeLocal } from '~/foundation/local-storage'

/** Which key sends: Enter, or Enter with Cmd or Ctrl held. The other one breaks the line. */
export type SendKeyMode = 'enter' | 'mod-enter'

const storageKey = 'parlora:send-key-mode'
const changedEvent = 'parlora:send-key-mode-changed'

export function getSendKeyMode(): SendKeyMode {
  return readLocal(storageKey) === 'mod-enter' ? 'mod-enter' : 'enter'
}

export function setSendKeyMode(mode: SendKeyMode): void {
  writeLocal(storageKey, mode)
  window.dispatchEvent(new Event(changedEvent))
}

function subscribe(listener: () => void): () => void {
  window.addEventListener(changedEvent, listener)
  window.addEventListener('storage', listener)
  return () => {
    window.removeEventListener(changedEvent, listener)
    window.removeEventListener('storage', listener)
  }
}

/** Follows changes made here and in other windows. */
export function useSendKeyMode(): SendKeyMode {
  return useSyncExternalStore(subscribe, getSendKeyMode)
}

import { useSyncExternalStore } from 'react'
import { readLocal, writeLocal } from './local-storage'

/**
 * A setting of this device. Views follow changes made in this window, which `changedEvent` announces, and in others.
 * `read` makes a value of what is stored, and gives the standard for nothing or nonsense.
 */
export function createLocalSetting<Value extends string | number | boolean>(
  key: string,
  changedEvent: string,
  read: (stored: string | null) => Value,
) {
  const getValue = () => read(readLocal(key))
  const subscribe = (listener: () => void) => {
    window.addEventListener(changedEvent, listener)
    window.addEventListener('storage', listener)
    return () => {
      window.removeEventListener(changedEvent, listener)
      window.removeEventListener('storage', listener)
    }
  }
  return {
    getValue,
    useValue: () => useSyncExternalStore(subscribe, getValue),
    store: (text: string) => {
      writeLocal(key, text)
      window.dispatchEvent(new Event(changedEvent))
    },
  }
}

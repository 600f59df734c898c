import { useState } from 'react'
import { useSubscription } from '~/foundation/async/use-subscription'
import type { Unsubscribe } from '~/platform/bridge/events'
import { readLocalRecord, writeLocal } from './local-storage'

/**
 * The settings of a tool on this device, as one record, which the open views of all windows follow. `read` makes it of what is
 * stored, with the standard for whatever is missing or nonsense.
 */
export function createPluginSettings<Settings extends object>(pluginId: string, read: (stored: unknown) => Settings) {
  const storageKey = `plugin.${pluginId}.settings.v1`
  /** Carries the whole record to the open views of this window; the others hear of it from the storage. */
  const changedEvent = `plugin.${pluginId}.settings.changed`

  /** Read anew each time, since another window may have changed them. */
  const load = (): Settings => read(readLocalRecord(storageKey))

  const follow = (onChange: (settings: Settings) => void): Unsubscribe => {
    const listening = new AbortController()
    const { signal } = listening
    window.addEventListener(changedEvent, (event) => event instanceof CustomEvent && onChange(read(event.detail)), { signal })
    window.addEventListener('storage', ({ key }) => key === storageKey && onChange(load()), { signal })
    return () => listening.abort()
  }

  return {
    load,
    /** What can't be stored still holds in the open views. */
    save(changes: Partial<Settings>): void {
      const settings = { ...load(), ...changes }
      writeLocal(storageKey, JSON.stringify(settings))
      window.dispatchEvent(new CustomEvent(changedEvent, { detail: settings }))
    },
    useSettings(): Settings {
      const [settings, setSettings] = useState(load)
      useSubscription(follow, setSettings)
      return settings
    },
  }
}

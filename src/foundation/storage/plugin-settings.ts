import { useEffect, useState } from 'react'
import { readLocalRecord, writeLocal } from './local-storage'

/**
 * The settings of a tool on this device, as one record. `read` makes it of what is stored, with the standard for whatever is
 * missing or nonsense.
 */
export function createPluginSettings<Settings extends object>(pluginId: string, read: (stored: unknown) => Settings) {
  const storageKey = `plugin.${pluginId}.settings.v1`
  /** Carries the whole record to the open views of this window. */
  const changedEvent = `plugin.${pluginId}.settings.changed`

  /** Read anew each time, since another window may have changed them. */
  const load = (): Settings => read(readLocalRecord(storageKey))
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
      useEffect(() => {
        const follow = (event: Event) => {
          if (event instanceof CustomEvent) setSettings(read(event.detail))
        }
        window.addEventListener(changedEvent, follow)
        return () => window.removeEventListener(changedEvent, follow)
      }, [changedEvent, read])
      return settings
    },
  }
}

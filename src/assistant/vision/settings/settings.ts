import { useEffect, useState } from 'react'
import { readLocalRecord, writeLocal } from '~/foundation/storage/local-storage'
import { fieldsOf, oneOf, orElse, type Read, recordOrDefaults } from '~/platform/bridge/json-fields'

const storageKey = 'plugin.vision.settings.v1'
/** Carries the whole record to the open views of this window. */
const changedEvent = 'plugin.vision.settings.changed'

export const visionAiProviders = ['none', 'ollama', 'claude'] as const
export type VisionAiProvider = (typeof visionAiProviders)[number]

const withDefaults = recordOrDefaults({
  publishOnChange: false,
  /** The slug of the channel for the briefing, and for the changes of projects without a channel of their own. */
  publishChannel: 'roadmap',
  briefingEnabled: false,
  /** "HH:MM" of this machine's clock. */
  briefingTime: '09:00',
  fileAgentEnabled: false,
  fileAgentPollMs: 2000,
  aiProvider: orElse(oneOf(visionAiProviders), 'none'),
  ollamaEndpoint: 'http://localhost:11434',
  ollamaModel: 'llama3.2',
  /** Empty for the messenger's own server. */
  claudeEndpoint: '',
  claudeModel: 'sonnet',
})
export type VisionSettingsRecord = Read<typeof withDefaults>

/** What a later release has stored beside the known fields stays in the record. */
const readSettings = (stored: unknown): VisionSettingsRecord => ({ ...fieldsOf(stored), ...withDefaults(stored) })

/** Read anew each time, since another window may have changed them. */
export const loadVisionSettings = (): VisionSettingsRecord => readSettings(readLocalRecord(storageKey))

/** What can't be stored still holds in the open views. */
export function saveVisionSettings(changes: Partial<VisionSettingsRecord>): void {
  const settings = { ...loadVisionSettings(), ...changes }
  writeLocal(storageKey, JSON.stringify(settings))
  window.dispatchEvent(new CustomEvent(changedEvent, { detail: settings }))
}

export function useVisionSettings(): VisionSettingsRecord {
  const [settings, setSettings] = useState(loadVisionSettings)
  useEffect(() => {
    const follow = (event: Event) => {
      if (event instanceof CustomEvent) setSettings(readSettings(event.detail))
    }
    window.addEventListener(changedEvent, follow)
    return () => window.removeEventListener(changedEvent, follow)
  }, [])
  return settings
}

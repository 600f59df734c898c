import { createPluginSettings } from '~/foundation/storage/plugin-settings'
import { fieldsOf, oneOf, orElse, type Read, recordOrDefaults } from '~/platform/bridge/json-fields'

const visionAiProviders = ['none', 'ollama', 'claude'] as const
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

const stored = createPluginSettings('vision', readSettings)

export const loadVisionSettings = stored.load
export const saveVisionSettings = stored.save
export const useVisionSettings = stored.useSettings

import { createPluginSettings } from '~/foundation/storage/plugin-settings'
import { recordOrDefaults } from '~/platform/bridge/json-fields'

export interface ApprovalAiSettings {
  /** Every new-draft form shows the AI panel. */
  aiDraftEnabled: boolean
  /** "webllm" is the desktop host's own model; anything else means an Ollama server. */
  provider: string
  webllmModel: string
  ollamaEndpoint: string
  ollamaModel: string
}

export const approvalSettingsDefaults = {
  aiDraftEnabled: false,
  provider: 'webllm',
  webllmModel: 'gemma-2-2b-it-q4f16_1-MLC',
  ollamaEndpoint: 'http://localhost:11434',
  ollamaModel: 'gemma2:2b',
} satisfies ApprovalAiSettings

const stored = createPluginSettings<ApprovalAiSettings>('approval', recordOrDefaults(approvalSettingsDefaults))

export const saveApprovalSettings = stored.save
export const useApprovalSettings = stored.useSettings

export const runsOnDevice = ({ provider }: Pick<ApprovalAiSettings, 'provider'>): boolean => provider === 'webllm'

/** An address or model name that was left empty means the default. */
export function settingOrDefault<Name extends 'webllmModel' | 'ollamaEndpoint' | 'ollamaModel'>(
  settings: Pick<ApprovalAiSettings, Name>,
  name: Name,
): string {
  return settings[name] || approvalSettingsDefaults[name]
}

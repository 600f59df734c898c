import { useEffect, useState } from 'react'
import { readLocalJson, writeLocal } from '~/foundation/storage/local-storage'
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

const storageKey = 'plugin.approval.settings.v1'
const changedEvent = 'plugin.approval.settings.changed'
const readSettings = recordOrDefaults(approvalSettingsDefaults)

export const loadApprovalSettings = (): ApprovalAiSettings => readSettings(readLocalJson(storageKey))

/** The event carries the settings, so that the window follows them even where they can't be stored. */
export function saveApprovalSettings(change: Partial<ApprovalAiSettings>): void {
  const settings = { ...loadApprovalSettings(), ...change }
  writeLocal(storageKey, JSON.stringify(settings))
  window.dispatchEvent(new CustomEvent(changedEvent, { detail: settings }))
}

export function useApprovalSettings(): ApprovalAiSettings {
  const [settings, setSettings] = useState(loadApprovalSettings)
  useEffect(() => {
    const follow = (event: Event) => event instanceof CustomEvent && setSettings(readSettings(event.detail))
    window.addEventListener(changedEvent, follow)
    return () => window.removeEventListener(changedEvent, follow)
  }, [])
  return settings
}

export const runsOnDevice = ({ provider }: Pick<ApprovalAiSettings, 'provider'>): boolean => provider === 'webllm'

/** An address or model name that was left empty means the default. */
export function settingOrDefault<Name extends 'webllmModel' | 'ollamaEndpoint' | 'ollamaModel'>(
  settings: Pick<ApprovalAiSettings, Name>,
  name: Name,
): string {
  return settings[name] || approvalSettingsDefaults[name]
}

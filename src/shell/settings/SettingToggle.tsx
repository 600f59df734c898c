import { SettingsToggleRow } from '~/foundation/kit/settings/SettingsToggleRow'
import type { AppSettings } from '~/platform/bridge/records'
import { saveSettings, useSavedMark } from './saving'

interface SettingToggleProps {
  label: string
  description: string
  value: boolean
  /** What is saved when the switch is turned on or off. */
  patch(isOn: boolean): Partial<AppSettings>
  disabled?: boolean
}

/** A switch for one field of the settings record. */
export function SettingToggle({ patch, ...row }: SettingToggleProps) {
  const [isSaved, markWhile] = useSavedMark()
  return <SettingsToggleRow {...row} saving={isSaved} onChange={(isOn) => void markWhile(() => saveSettings(patch(isOn)))} />
}

/*
 * Shows the picker's one setting as a checkbox and saves a change at once, with no separate
 * confirming step.
 */
import { Pipette } from 'lucide-react'
import { SettingsCheckbox } from '~/foundation/kit/settings/SettingsCheckbox'
import type { PluginContext } from '~/foundation/plugins/context'
import { ToolSettings } from '../pieces/ToolSettings'
import { saveColorPickerSettings, useColorPickerSettings } from './settings'

export function ColorPickerSettings({ onClose }: { ctx: PluginContext; onClose(): void }) {
  // The checkbox has no state of its own: it shows what this hook returns, so a saved change
  // appears through the hook.
  const { autoCopy } = useColorPickerSettings()
  return (
    <ToolSettings icon={<Pipette />} title="컬러 픽커 설정" onClose={onClose}>
      <SettingsCheckbox
        label="픽업 시 자동 복사"
        hint="EyeDropper 로 색상 선택하면 HEX 가 클립보드에 자동 복사됩니다."
        checked={autoCopy}
        onChange={(checked) => saveColorPickerSettings({ autoCopy: checked })}
      />
    </ToolSettings>
  )
}

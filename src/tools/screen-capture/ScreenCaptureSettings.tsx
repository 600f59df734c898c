/*
 * Shows the one setting of the capture tool as a checkbox and saves it on each change, with no
 * separate step to confirm.
 */
import { Scan } from 'lucide-react'
import { SettingsCheckbox } from '~/foundation/kit/settings/SettingsCheckbox'
import type { PluginContext } from '~/foundation/plugins/context'
import { ToolSettings } from '../pieces/ToolSettings'
import { saveCaptureSettings, useCaptureSettings } from './settings'

export function ScreenCaptureSettings({ onClose }: { ctx: PluginContext; onClose(): void }) {
  // The checkbox has no state of its own: a change is saved, and shows when the hook answers the
  // new value.
  const { autoCopy } = useCaptureSettings()
  return (
    <ToolSettings icon={<Scan />} title="스크린 캡쳐 설정" onClose={onClose}>
      <SettingsCheckbox
        label="캡쳐 직후 클립보드 자동 복사"
        hint="캡쳐된 이미지가 즉시 클립보드에 복사되어 다른 앱에 붙여넣을 수 있습니다."
        checked={autoCopy}
        onChange={(checked) => saveCaptureSettings({ autoCopy: checked })}
      />
    </ToolSettings>
  )
}

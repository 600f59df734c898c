/*
 * Shows the settings of the AI draft: whether it is used, which backend runs it, and the chosen
 * backend's own options. Each change is saved at once as a partial update and comes back through
 * the settings hook, so there is no save button and no local copy. Only the options of the current
 * backend are mounted.
 */
import { ArrowLeft } from 'lucide-react'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { SelectField } from '~/foundation/kit/fields/SelectField'
import { useEscape } from '~/foundation/kit/layers/keys'
import { SettingsCheckbox } from '~/foundation/kit/settings/SettingsCheckbox'
import { SettingsSection } from '~/foundation/kit/settings/SettingsSection'
import type { PluginContext } from '~/foundation/plugins/context'
import { runsOnDevice, saveApprovalSettings, useApprovalSettings } from './ai-settings'
import { OllamaSettings } from './OllamaSettings'
import { OnDeviceModelSettings } from './OnDeviceModelSettings'

export function ApprovalSettings({ onClose }: { ctx: PluginContext; onClose(): void }) {
  const settings = useApprovalSettings()
  // Switching the feature off does more than dim the options. The flag is also passed down, where
  // it keeps the backend from being asked anything while the feature is off.
  const enabled = settings.aiDraftEnabled
  // A stored provider other than 'webllm' counts as Ollama, so the select below shows one of its
  // two options even for an unknown value.
  const isOnDevice = runsOnDevice(settings)
  // Nothing unsaved is held here, so closing needs no question first.
  useEscape(true, onClose)
  return (
    <div className="max-w-160 space-y-4 px-5 pt-2 pb-5 narrow:px-4">
      <header className="-ml-1.5 flex items-center gap-1">
        <IconButton label="뒤로" onClick={onClose}>
          <ArrowLeft />
        </IconButton>
        <h2 className="text-heading text-ink">전자결재 설정</h2>
      </header>
      <SettingsSection title="AI 초안">
        <SettingsCheckbox
          label="AI 초안 사용"
          hint="자유롭게 적은 내용을 결재 양식에 맞춰 자동으로 채워줍니다. 새 기안 화면에 입력란이 나타납니다."
          checked={enabled}
          onChange={(aiDraftEnabled) => saveApprovalSettings({ aiDraftEnabled })}
        />
      </SettingsSection>
      <div inert={!enabled} className="space-y-4 inert:opacity-50">
        <SelectField
          label="추론 백엔드"
          value={isOnDevice ? 'webllm' : 'ollama'}
          onChange={(event) => saveApprovalSettings({ provider: event.target.value })}
        >
          <option value="webllm">이 PC · WebGPU (설치 불필요, 기본)</option>
          <option value="ollama">Ollama 서버 (별도 구축)</option>
        </SelectField>
        {isOnDevice ? <OnDeviceModelSettings enabled={enabled} /> : <OllamaSettings enabled={enabled} />}
        <p className="border-line border-t pt-4 text-muted text-small">
          {isOnDevice
            ? '기안 내용은 이 컴퓨터의 브라우저 안에서만 처리되며 외부로 전송되지 않습니다(모델 가중치만 최초 1회 다운로드).'
            : '기안 내용은 지정한 Ollama 서버로만 전송됩니다. 외부 클라우드 AI 가 아닙니다.'}{' '}
          AI 결과는 초안일 뿐이니 상신 전 반드시 검토하세요.
        </p>
      </div>
    </div>
  )
}

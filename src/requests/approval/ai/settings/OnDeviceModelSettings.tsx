/*
 * Lets the user pick the model that runs on this machine and load it ahead of use. The chosen name
 * goes into the model hook, whose answers drive the WebGPU line, the model list, the button and
 * the progress display.
 */
import { Button } from '~/foundation/kit/buttons/Button'
import { loadLabel, ModelLoadState } from '../ModelLoadState'
import { useOnDeviceModel } from '../use-on-device-model'
import { approvalSettingsDefaults, saveApprovalSettings, settingOrDefault, useApprovalSettings } from './ai-settings'
import { ModelChoice } from './ModelChoice'

export function OnDeviceModelSettings({ enabled }: { enabled: boolean }) {
  // An empty setting becomes the default here, so the list, the status and the load all speak of
  // the same model.
  const modelId = settingOrDefault(useApprovalSettings(), 'webllmModel')
  const model = useOnDeviceModel(modelId, enabled)
  // Undefined means that the host hasn't answered yet, hence the strict comparisons below. Only a
  // definite false blocks loading, and a host that fails to answer also counts as false.
  const { gpu, phase } = model
  return (
    <>
      <div role="status" className="text-small">
        {gpu === undefined && <span className="text-muted">WebGPU 확인 중…</span>}
        {gpu === true && <span className="text-emerald-700">WebGPU 사용 가능</span>}
        {gpu === false && <span className="text-amber-700">WebGPU 사용 불가 — 이 기기/그래픽에서 지원되지 않습니다</span>}
      </div>
      <div>
        <ModelChoice models={model.models} chosen={modelId} onChoose={(webllmModel) => saveApprovalSettings({ webllmModel })} />
        <p className="mt-1 text-muted text-small">
          아주 가벼운 모델 권장 (기본 {approvalSettingsDefaults.webllmModel}, ~1.5GB). 최초 1회만 다운로드되어 이 컴퓨터에 캐시됩니다.
          {model.cached && ' · 다운로드됨'}
        </p>
      </div>
      <div className="flex items-center gap-3">
        <Button busy={phase === 'loading'} disabled={!enabled || gpu === false} onClick={model.load}>
          {phase === 'ready' ? '모델 준비됨' : phase === 'loading' ? '준비 중…' : loadLabel(model)}
        </Button>
        {phase === 'ready' && <span className="text-emerald-700 text-small">모델 준비 완료</span>}
      </div>
      <ModelLoadState model={model} />
    </>
  )
}

/*
 * Puts the state of the on-device model into words and a progress bar: an error gives its message,
 * loading gives the percentage, and other phases show nothing.
 */
import { NoticeStrip } from '~/foundation/kit/states/NoticeStrip'
import { ProgressBar } from '~/foundation/kit/states/ProgressBar'
import type { OnDeviceModel } from './use-on-device-model'

/**
 * Only a definite false promises a download; an unknown cache state reads as plain loading.
 */
export const loadLabel = ({ cached }: OnDeviceModel): string => (cached === false ? '모델 다운로드 (~1.5GB)' : '모델 불러오기')

/** How far the model's load is, or why it failed. */
export function ModelLoadState({ model }: { model: OnDeviceModel }) {
  if (model.phase === 'error') return <NoticeStrip level="error">{model.error}</NoticeStrip>
  if (model.phase !== 'loading') return null
  // Progress is a fraction, so 0.426 becomes 43.
  const percent = Math.round(model.progress * 100)
  return (
    <div className="space-y-1">
      <ProgressBar label="모델 준비" value={percent} />
      <p className="truncate text-muted text-small">
        {percent}% · {model.progressText || (model.cached === false ? '다운로드 중…' : '불러오는 중…')}
      </p>
    </div>
  )
}

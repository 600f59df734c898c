/*
 * Draws two rows of tabs, one for resolution and one for frame rate, and keeps no state: the
 * current values come in and each pick goes out through a callback. The tabs work with string
 * keys, so the frame rate becomes text on the way in and a number again on the way out.
 */
import { SegmentedTabs } from '~/foundation/kit/tabs/SegmentedTabs'
import { screenFpsOptions, screenResolutionOptions } from '../quality'

interface QualityChoiceProps {
  resolution: string
  onResolution(key: string): void
  /**
   * Has to equal one of screenFpsOptions for a tab to be marked. Were 30 an option, its key would
   * be "30", and picking it would call onFps(30).
   */
  fps: number
  onFps(fps: number): void
  /** A live presentation gives way by itself. */
  adaptsItself: boolean
}

export function QualityChoice({ resolution, onResolution, fps, onFps, adaptsItself }: QualityChoiceProps) {
  return (
    <div className="flex flex-col gap-2">
      <div className="flex flex-wrap items-center gap-x-6 gap-y-2">
        <div className="flex items-center gap-2.5">
          <span className="text-small text-soft">해상도</span>
          <SegmentedTabs label="해상도" items={screenResolutionOptions} selected={resolution} onSelect={onResolution} />
        </div>
        <div className="flex items-center gap-2.5">
          <span className="text-small text-soft">프레임 (fps)</span>
          <SegmentedTabs
            label="프레임 (fps)"
            items={screenFpsOptions.map((option) => ({ key: String(option), label: `${option}fps` }))}
            selected={String(fps)}
            onSelect={(key) => onFps(Number(key))}
          />
        </div>
      </div>
      <p className="text-muted text-small">
        해상도가 높을수록 글자가 또렷하고, fps 가 높을수록 부드럽습니다.
        {adaptsItself && ' 발표 송출은 보는 기기가 버거우면 해상도는 유지한 채 fps 만 자동으로 낮춥니다.'}
      </p>
    </div>
  )
}

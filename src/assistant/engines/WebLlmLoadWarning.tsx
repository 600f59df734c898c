import { Button } from '~/foundation/kit/buttons/Button'
import { NoticeStrip } from '~/foundation/kit/states/NoticeStrip'
import { webllmDownloadSize, webllmMemoryNeed } from './on-device-model'

interface WebLlmLoadWarningProps {
  /** Whether the model's files are on this machine, where that is known. */
  cached: boolean | undefined
  onCancel(): void
  onContinue(): void
}

/** Asks before the model on the device takes up memory. */
export function WebLlmLoadWarning({ cached, onCancel, onContinue }: WebLlmLoadWarningProps) {
  return (
    <NoticeStrip level="warn" title="온디바이스 AI 모델을 불러옵니다">
      모델 로딩 중에는 이 컴퓨터의 메모리/그래픽 메모리를 <b className="font-semibold">{webllmMemoryNeed}</b> 사용할 수 있어 다른 앱이
      느려질 수 있습니다.
      {cached === false
        ? ` 최초 1회 모델 파일(${webllmDownloadSize})도 다운로드합니다.`
        : ' 다운로드된 모델을 메모리에 올린 뒤 응답을 생성합니다.'}
      <div className="mt-2 flex flex-wrap gap-1">
        <Button size="small" onClick={onContinue}>
          이해했습니다. 계속 진행
        </Button>
        <Button size="small" variant="plain" onClick={onCancel}>
          취소
        </Button>
      </div>
    </NoticeStrip>
  )
}

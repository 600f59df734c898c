import { ErrorState } from '~/foundation/kit/states/ErrorState'

/** Without the settings a window cannot tell whether anybody is signed in. */
export function StartFailed({ onRetry }: { onRetry(): void }) {
  return (
    <ErrorState
      title="Parlora를 시작하지 못했습니다"
      description="설정을 읽을 수 없습니다. 잠시 후 다시 시도해 주세요."
      onRetry={onRetry}
    />
  )
}

import { Spinner } from '~/foundation/kit/states/Spinner'

interface MessageListTopProps {
  loading: boolean
  /** Nothing older exists. */
  isStart: boolean
}

/** Stands above the oldest message, always as high, so that the rows below it stay where they are. */
export function MessageListTop({ loading, isStart }: MessageListTopProps) {
  return (
    <div data-no-anchor className="h-12.5">
      {loading && <PageOnItsWay text="이전 메시지 불러오는 중..." />}
      {!loading && isStart && <p className="py-4 text-center text-muted text-small">- 채널의 시작 -</p>}
    </div>
  )
}

export function PageOnItsWay({ text }: { text: string }) {
  return (
    <div role="status" className="flex items-center justify-center gap-2 py-4 text-muted text-small">
      <Spinner />
      {text}
    </div>
  )
}

import { Spinner } from '~/foundation/kit/Spinner'

interface MessageListTopProps {
  loading: boolean
  /** Nothing older exists. */
  isStart: boolean
}

/** Stands above the oldest message. */
export function MessageListTop({ loading, isStart }: MessageListTopProps) {
  if (loading) return <PageOnItsWay text="이전 메시지 불러오는 중..." />
  return isStart && <p className="py-4 text-center text-muted text-small">- 채널의 시작 -</p>
}

export function PageOnItsWay({ text }: { text: string }) {
  return (
    <div role="status" className="flex items-center justify-center gap-2 py-4 text-muted text-small">
      <Spinner />
      {text}
    </div>
  )
}

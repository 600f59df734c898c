import { useT } from '~/foundation/i18n/provider'
import { Button } from '~/foundation/kit/buttons/Button'
import { Spinner } from '~/foundation/kit/states/Spinner'

interface MessageListTopProps {
  loading: boolean
  /** Nothing older exists. */
  isStart: boolean
  /** For a list that may be too short to be scrolled for more. */
  onLoadOlder?(): void
}

/** Stands above the oldest message, always as high, so that the rows below it stay where they are. */
export function MessageListTop({ loading, isStart, onLoadOlder }: MessageListTopProps) {
  return (
    <div data-no-anchor className="grid h-12.5 items-center">
      {loading && <PageOnItsWay text="이전 메시지 불러오는 중..." />}
      {!loading && isStart && <p className="py-4 text-center text-muted text-small">- 채널의 시작 -</p>}
      {!loading && !isStart && onLoadOlder && <EarlierButton onClick={onLoadOlder} />}
    </div>
  )
}

function EarlierButton({ onClick }: { onClick(): void }) {
  const t = useT()
  return (
    <Button className="justify-self-center" onClick={onClick}>
      {t('message.loadEarlier')}
    </Button>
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

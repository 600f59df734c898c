/*
 * Explains in a popover what a summary does and asks for consent, while it checks whether the
 * assistant can be used. The availability picks the status line and enables the start button; the
 * request itself is left to `onConfirm`.
 */
import { CircleCheck, CircleSlash, Sparkles } from 'lucide-react'
import { useLoad } from '~/foundation/async/use-load'
import { Button } from '~/foundation/kit/buttons/Button'
import { Popover } from '~/foundation/kit/popups/Popover'
import { Spinner } from '~/foundation/kit/states/Spinner'
import { hostPart } from '~/platform/bridge/host-part'

interface MailSummaryConfirmProps {
  /** The button that asked. */
  anchor: Element
  /**
   * Called by the cancel button and also when the popover closes itself.
   */
  onCancel(): void
  onConfirm(): void
}

type Availability = 'asking' | 'available' | 'unavailable'

/**
 * Looked up by `Availability`, so a new state needs a line here too.
 */
const availabilityLines = {
  asking: (
    <span className="flex items-center gap-1.5 text-muted">
      <Spinner /> AI 사용 가능 여부 확인 중…
    </span>
  ),
  available: (
    <span className="flex items-center gap-1.5 text-emerald-700">
      <CircleCheck size={14} /> AI 요약을 사용할 수 있습니다.
    </span>
  ),
  unavailable: (
    <span className="flex items-center gap-1.5 text-rose-700">
      <CircleSlash size={14} /> 현재 AI 요약을 사용할 수 없습니다(관리자 설정 필요).
    </span>
  ),
}

/** Tells what a summary does before it is made, since the whole channel will see it. */
export function MailSummaryConfirm({ anchor, onCancel, onConfirm }: MailSummaryConfirmProps) {
  const availability = useAvailability()
  return (
    <Popover anchor={anchor} onClose={onCancel} placement="top-start" label="AI 메일 요약" className="w-75 p-4">
      <p className="flex items-center gap-1.5 font-semibold text-ink">
        <Sparkles size={16} className="text-accent" /> AI 메일 요약
      </p>
      <p className="mt-2 text-small text-soft">
        메일 본문을 AI가 읽고 핵심을 3~5개 항목으로 정리합니다. 보통 몇 초가 걸리며, 결과는 저장되어 이 카드를 보는 채널 구성원 모두에게
        동일하게 표시됩니다.
      </p>
      <p className="mt-2 text-muted text-small">요약은 채널에 공유됩니다. 메일 원문은 이미 이 채널에 등록된 상태입니다.</p>
      <p role="status" className="mt-2 text-small">
        {availabilityLines[availability]}
      </p>
      <div className="mt-3 flex justify-end gap-2">
        <Button onClick={onCancel}>취소</Button>
        <Button variant="primary" disabled={availability !== 'available'} onClick={onConfirm}>
          <Sparkles size={14} />
          요약 시작
        </Button>
      </div>
    </Popover>
  )
}

function useAvailability(): Availability {
  // A host part without `aiStatus`, or one that answers null, counts as enabled: having no check
  // is not taken for a refusal. A check that fails is different, as it leaves no data at all.
  const { data, isLoading } = useLoad('status', async () => (await hostPart('mail').card.aiStatus?.()) ?? { enabled: true })
  // Has to come first: while loading there is no data yet, which the next line would report as
  // unavailable.
  if (isLoading) return 'asking'
  // Only exactly `true` enables the start button. After a failed check `data` is undefined, so the
  // result is 'unavailable'.
  return data?.enabled === true ? 'available' : 'unavailable'
}

/*
 * Fills the history page when no call is saved, and points to the button that starts one.
 */
import { Phone } from 'lucide-react'
import { EmptyState } from '~/foundation/kit/states/EmptyState'

export function NoCalls() {
  return (
    <EmptyState
      icon={<Phone size={20} />}
      title="아직 통화 기록이 없습니다."
      description={
        <>
          위의 <b className="font-semibold">새 통화</b> 버튼으로 시작해 보세요.
        </>
      }
    />
  )
}

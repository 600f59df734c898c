/*
 * Turns a shared phone test into a message card, which offers joining while the test is live and
 * is marked as ended otherwise.
 */
import { Smartphone } from 'lucide-react'
import { CardAction, MessageCard } from '~/foundation/kit/cards/MessageCard'
import type { AndroidMirrorPayload } from '~/platform/bridge/card-records'

/** A phone that several people test together, to be joined while the test lasts. */
export function AndroidMirrorMessageCard({ mirror, onOpen }: { mirror: AndroidMirrorPayload; onOpen(): void }) {
  // Any status other than "live" counts as ended.
  const live = mirror.status === 'live'
  // A missing device label is filtered out below, so no stray separator is left.
  const detail = [
    mirror.device_label,
    mirror.screen_call_id ? '화면 송출' : '제어 세션',
    mirror.control_allowed ? '제어 허용' : '보기 전용',
  ]
  return (
    <MessageCard
      icon={<Smartphone size={18} />}
      title="Android 공동 테스트"
      detail={detail.filter(Boolean).join(' · ')}
      endElement={live ? <CardAction>참여</CardAction> : '종료'}
      tip={live ? 'Android 공동 테스트 열기' : '종료된 Android 공동 테스트'}
      ended={!live}
      onOpen={onOpen}
    />
  )
}

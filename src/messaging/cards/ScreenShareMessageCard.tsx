/*
 * Shows a shared screen as a card in one of three states: ended, shared from this device, or open
 * to be watched. `shareState` picks the tip and the end element, and the card adds title and
 * detail.
 */
import { MonitorUp } from 'lucide-react'
import { CardAction, MessageCard } from '~/foundation/kit/cards/MessageCard'
import type { ScreenSharePayload } from '~/platform/bridge/card-records'

interface ScreenShareMessageCardProps {
  share: ScreenSharePayload
  /** This device shares its screen here. */
  isOwnShareDevice: boolean
  onOpen(): void
}

/**
 * The order matters: an ended share reads as ended even on the device that shared it.
 */
function shareState({ status }: ScreenSharePayload, isOwnShareDevice: boolean) {
  if (status === 'ended') return { tip: '종료된 공유', end: '종료' }
  if (isOwnShareDevice) return { tip: '내가 공유 중', end: <Pulse>내가 공유 중</Pulse> }
  const end = (
    <>
      <Pulse>LIVE</Pulse>
      <CardAction>보기</CardAction>
    </>
  )
  return { tip: '화면 공유 보기 (새 창)', end }
}

/** A shared screen, to be watched while it lasts. */
export function ScreenShareMessageCard({ share, isOwnShareDevice, onOpen }: ScreenShareMessageCardProps) {
  const { tip, end } = shareState(share, isOwnShareDevice)
  // On the sharing device the card stays disabled in either state, so nobody opens their own
  // screen.
  const ended = share.status === 'ended'
  // The source label, when known, comes before the running state.
  const live = share.source_label ? `${share.source_label} · 공유 중` : '공유 중'
  return (
    <MessageCard
      icon={<MonitorUp size={18} />}
      title={isOwnShareDevice ? '내 화면 공유' : `${share.sharer_name || share.sharer_tag || ''} 님의 화면 공유`}
      detail={ended ? '공유 종료됨' : live}
      endElement={end}
      tip={tip}
      ended={ended}
      disabled={isOwnShareDevice}
      onOpen={onOpen}
    />
  )
}

function Pulse({ children }: { children: string }) {
  return (
    <span className="flex items-center gap-2 font-semibold text-caption text-rose-700">
      <span aria-hidden className="size-2 animate-[breathe_1.6s_ease-in-out_infinite] rounded-full bg-rose-500 ring-3 ring-rose-500/20" />
      {children}
    </span>
  )
}

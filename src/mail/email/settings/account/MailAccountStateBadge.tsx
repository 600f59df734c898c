/*
 * Draws the small tags for an account: one for POP3 receiving, with its effects in a tooltip, and
 * one for the connection state.
 */
import { Check, TriangleAlert } from 'lucide-react'
import { Tag } from '~/foundation/kit/marks/Tag'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'

export function Pop3Badge() {
  return (
    <Tag tone="amber" {...tooltip('POP3 수신 — 읽음은 이 앱에서만, 삭제는 영구')}>
      POP3
    </Tag>
  )
}

export function MailAccountStateBadge({ state }: { state: string }) {
  if (state === 'connected') {
    return (
      <Tag tone="emerald">
        <Check size={12} strokeWidth={2.5} />
        연결됨
      </Tag>
    )
  }
  if (state === 'authError') {
    return (
      <Tag tone="rose">
        <TriangleAlert size={12} />
        인증 오류
      </Tag>
    )
  }
  // A state not named here reads as an error, so an unknown one does not pass for connected.
  return <Tag>{state === 'new' ? '대기' : '오류'}</Tag>
}

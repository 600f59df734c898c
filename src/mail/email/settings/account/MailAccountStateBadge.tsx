import { Check, TriangleAlert } from 'lucide-react'
import { Tag } from '~/foundation/kit/marks/Tag'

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
  return <Tag>{state === 'new' ? '대기' : '오류'}</Tag>
}

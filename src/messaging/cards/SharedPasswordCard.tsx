import { KeyRound } from 'lucide-react'
import { CardAction, MessageCard } from '~/foundation/kit/cards/MessageCard'
import type { SecretCard } from '~/platform/bridge/card-records'

/** A password that somebody shared; it is shown by the vault alone. */
export function SharedPasswordCard({ secret, onOpen }: { secret: SecretCard; onOpen(): void }) {
  const { entry_title, username } = secret
  return (
    <MessageCard
      icon={<KeyRound size={18} />}
      title={entry_title}
      detail={username ? `${username} · 공유된 비밀번호` : '공유된 비밀번호'}
      endElement={<CardAction>보기</CardAction>}
      tip="공유된 비밀번호 보기"
      onOpen={onOpen}
    />
  )
}

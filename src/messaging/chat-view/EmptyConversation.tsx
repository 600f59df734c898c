import { CheckCheck, CircleAlert, MessageSquare, MessagesSquare } from 'lucide-react'
import { useT } from '~/foundation/i18n/provider'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import type { MessageFilter } from '~/messaging/chat-header/ChatFilterBar'

interface EmptyConversationProps {
  filter: MessageFilter
  /** The other person's name in a direct conversation, else null. */
  peerName: string | null
}

/** Stands in place of the list when the conversation, or what the filter leaves of it, is empty. */
export function EmptyConversation({ filter, peerName }: EmptyConversationProps) {
  const t = useT()
  if (filter === 'unread') return <EmptyState icon={<CheckCheck size={20} />} title={t('message.emptyUnreadTitle')} />
  if (filter === 'high') return <EmptyState icon={<CircleAlert size={20} />} title={t('message.emptyHighTitle')} />
  const icon = <MessageSquare size={20} />
  if (peerName !== null) return <EmptyState icon={icon} title={t('dm.emptyTitle')} description={t('dm.emptyDesc', { name: peerName })} />
  return <EmptyState icon={icon} title={t('message.emptyAllTitle')} description={t('message.emptyChannelDesc')} />
}

export function NoConversation() {
  const t = useT()
  return <EmptyState icon={<MessagesSquare size={20} />} title={t('message.selectChannel')} description={t('message.selectChannelDesc')} />
}

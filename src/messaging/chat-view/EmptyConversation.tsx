import { CheckCheck, CircleAlert, MessageSquare, MessagesSquare } from 'lucide-react'
import { useAction } from '~/foundation/async/use-action'
import { useT } from '~/foundation/i18n/provider'
import { Button } from '~/foundation/kit/buttons/Button'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import type { MessageFilter } from '~/messaging/chat-header/ChatFilterBar'

interface EmptyConversationProps {
  filter: MessageFilter
  /** The other person's name in a direct conversation, else null. */
  peerName: string | null
  /** Earlier messages exist, which are not loaded. */
  hasEarlier: boolean
  onLoadEarlier(): Promise<unknown>
}

/** Stands in place of the list when the conversation, or what the filter leaves of it, is empty. */
export function EmptyConversation({ filter, peerName, hasEarlier, onLoadEarlier }: EmptyConversationProps) {
  const t = useT()
  const { run: loadEarlier, isBusy } = useAction(onLoadEarlier)
  if (filter === 'unread') return <EmptyState icon={<CheckCheck size={20} />} title={t('message.emptyUnreadTitle')} />
  if (filter === 'high') {
    const more = hasEarlier && (
      <Button busy={isBusy} onClick={() => loadEarlier()}>
        {t('message.loadEarlier')}
      </Button>
    )
    return (
      <EmptyState
        icon={<CircleAlert size={20} />}
        title={t(hasEarlier ? 'message.emptyLoadedTitle' : 'message.emptyHighTitle')}
        action={more}
      />
    )
  }
  const icon = <MessageSquare size={20} />
  if (peerName !== null) return <EmptyState icon={icon} title={t('dm.emptyTitle')} description={t('dm.emptyDesc', { name: peerName })} />
  return <EmptyState icon={icon} title={t('message.emptyAllTitle')} description={t('message.emptyChannelDesc')} />
}

export function NoConversation() {
  const t = useT()
  return <EmptyState icon={<MessagesSquare size={20} />} title={t('message.selectChannel')} description={t('message.selectChannelDesc')} />
}

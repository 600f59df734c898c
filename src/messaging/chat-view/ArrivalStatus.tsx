import { useState } from 'react'
import { useDebouncedCall } from '~/foundation/async/pacing/debounce'
import { useSubscription } from '~/foundation/async/use-subscription'
import { isInConversation } from '~/foundation/conversations/conversation-keys'
import { isOnScreen } from '~/foundation/conversations/shown-conversation'
import { useT } from '~/foundation/i18n/provider'
import { displayNameOf } from '~/foundation/people/names'
import { useAppStore } from '~/foundation/store/app-store'
import { senderFallbackName } from '../message/header/sender'

interface ArrivalStatusProps {
  conversationKey: string
  channelName: string | null
}

/** Messages that come closer together than this are told of once. */
const burstMs = 3000

/** Tells a screen reader who writes in the open conversation, while that is seen. */
export function ArrivalStatus({ conversationKey, channelName }: ArrivalStatusProps) {
  const t = useT()
  const [names, setNames] = useState<readonly string[]>([])
  // With a text that stayed, the same person's next message would change nothing and be silent.
  const endBurst = useDebouncedCall(() => setNames([]), burstMs)
  useSubscription(api.onMessage, (message) => {
    const state = useAppStore.getState()
    const me = state.settings?.user_tag
    const { sender, reply_to_id } = message
    if (reply_to_id || sender?.id === me || !isInConversation(conversationKey, message, me)) return
    endBurst()
    const name = displayNameOf(state, sender?.id, senderFallbackName(message, channelName))
    if (!names.includes(name) && isOnScreen(message)) setNames((now) => [...new Set([...now, name])])
  })
  return (
    <p role="status" className="sr-only">
      {names.length > 0 && t('message.arrived', { name: names.join(', ') })}
    </p>
  )
}

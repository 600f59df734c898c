import { useEffect, useState } from 'react'
import { useConversationChosen } from '~/foundation/conversations/conversation-chosen'
import { onDemand } from '~/foundation/on-demand/on-demand'

const AssistantOverlay = onDemand(async () => (await import('./screen/AssistantOverlay')).AssistantOverlay, 'dialog')

/**
 * Opens the assistant over the whole page, where the host has no window for it. For a message whose notice is pressed it steps
 * aside, with its conversations.
 */
export function MobileAiOverlay() {
  const [place, setPlace] = useState<'open' | 'aside' | 'closed'>('closed')
  const isOpen = place === 'open'
  useConversationChosen(isOpen, () => setPlace('aside'))
  useEffect(() => {
    const open = () => setPlace('open')
    window.addEventListener('parlora:open-ai', open)
    return () => window.removeEventListener('parlora:open-ai', open)
  }, [])
  return place !== 'closed' && <AssistantOverlay open={isOpen} onClose={() => setPlace('closed')} />
}

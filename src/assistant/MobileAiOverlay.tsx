import { useEffect, useState } from 'react'
import { onDemand } from '~/foundation/on-demand/on-demand'

const AssistantOverlay = onDemand(async () => (await import('./screen/AssistantOverlay')).AssistantOverlay, 'dialog')

/** Opens the assistant over the whole page, where the host has no window for it. */
export function MobileAiOverlay() {
  const [isOpen, setIsOpen] = useState(false)
  useEffect(() => {
    const open = () => setIsOpen(true)
    window.addEventListener('parlora:open-ai', open)
    return () => window.removeEventListener('parlora:open-ai', open)
  }, [])
  return isOpen && <AssistantOverlay onClose={() => setIsOpen(false)} />
}

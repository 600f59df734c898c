import { useEffect, useEffectEvent } from 'react'

const chosen = 'parlora:open-channel'

/** Tells the phone layout to show the conversation, also when it is the current one already. */
export function announceOpenChannel(slug: string): void {
  window.dispatchEvent(new CustomEvent(chosen, { detail: { slug } }))
}

/** For a panel that lies over the conversation: one that is chosen, as by its notice, comes out from under it. */
export function useConversationChosen(isOver: boolean, giveWay: () => void): void {
  const onChosen = useEffectEvent(giveWay)
  useEffect(() => {
    if (!isOver) return
    const listen = () => onChosen()
    window.addEventListener(chosen, listen)
    return () => window.removeEventListener(chosen, listen)
  }, [isOver])
}

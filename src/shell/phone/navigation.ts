import { useEffect, useEffectEvent, useState } from 'react'
import { directInboxKey, isDmKey } from '~/foundation/conversations/conversation-keys'
import { goBackWithinView, useBackButton } from '~/foundation/kit/layers/back-button'
import { useAppStore } from '~/foundation/store/app-store'

const store = useAppStore.getState

function selectConversation(key: string): void {
  store().setCurrentChannel(key)
  // From there, back leads to the other people one writes with.
  if (isDmKey(key)) store().setView('dm')
}

/** Calls back when another conversation is chosen, or the same one after none was. */
function onConversationChosen(choose: () => void): () => void {
  let last = store().currentChannel
  // What the start restores, sooner or later, is there to come back to and leaves the list on screen.
  let isStarting = last === null
  return useAppStore.subscribe(({ currentChannel, view }) => {
    if (currentChannel === last) return
    last = currentChannel
    if (!currentChannel) return
    if (!isStarting && view === 'channel') choose()
    isStarting = false
  })
}

interface PhoneNavigation {
  /** The channel list is on screen; otherwise the content of the current view is. */
  isListShown: boolean
  /** One conversation fills the screen. */
  isConversationShown: boolean
  showList(): void
}

/** Which of its two halves the narrow layout shows. In a wide window both are there, and what was read stays when it turns. */
export function usePhoneNavigation(isNarrow: boolean): PhoneNavigation {
  const view = useAppStore((state) => state.view)
  const conversation = useAppStore((state) => (isNarrow ? state.currentChannel : null))
  const [isListWanted, setIsListWanted] = useState(isNarrow)
  const isListShown = isNarrow && view === 'channel' && (isListWanted || conversation === null)
  const isDirect = view === 'dm' && isDmKey(conversation)

  const showList = () => {
    store().setCurrentChannel(null)
    setIsListWanted(true)
  }
  const goBack = () => {
    if (!isDirect) return showList()
    store().setCurrentChannel(null)
    store().setView('dm')
  }
  useBackButton(isNarrow && !isListShown, goBack, true)

  useEffect(() => onConversationChosen(() => setIsListWanted(false)), [])
  const onBack = useEffectEvent(goBack)
  useEffect(() => {
    if (!isNarrow) return
    const open = (event: Event) => {
      const slug: unknown = event instanceof CustomEvent ? event.detail?.slug : null
      if (typeof slug !== 'string') return
      selectConversation(slug)
      setIsListWanted(false)
    }
    const back = () => goBackWithinView() || onBack()
    window.addEventListener('parlora:open-channel', open)
    window.addEventListener('parlora:mobile-back', back)
    return () => {
      window.removeEventListener('parlora:open-channel', open)
      window.removeEventListener('parlora:mobile-back', back)
    }
  }, [isNarrow])

  const isChannel = view === 'channel' && !isListShown && conversation !== directInboxKey
  return { isListShown, isConversationShown: isChannel || isDirect, showList }
}

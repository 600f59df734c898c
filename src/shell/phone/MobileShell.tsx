import { ChevronLeft } from 'lucide-react'
import { type ReactNode, useEffect, useEffectEvent, useState } from 'react'
import { useBackButton } from '~/foundation/back-button'
import { directInboxKey, isDmKey } from '~/foundation/conversation-keys'
import { classes } from '~/foundation/kit/classes'
import { IconButton } from '~/foundation/kit/IconButton'
import { useAppStore } from '~/foundation/store/app-store'

interface MobileShellProps {
  sidebar: ReactNode
  content: ReactNode
}

type Direction = 'forward' | 'back'

/** The narrow layout: the channel list or the current view, one at a time. */
export function MobileShell({ sidebar, content }: MobileShellProps) {
  const view = useAppStore((state) => state.view)
  const conversation = useAppStore((state) => state.currentChannel)
  const [isListWanted, setIsListWanted] = useState(true)
  const [direction, setDirection] = useState<Direction | null>(null)
  const isListShown = view === 'channel' && isListWanted

  const open = () => {
    setDirection('forward')
    setIsListWanted(false)
  }
  const goBack = () => {
    const { setCurrentChannel, setView } = useAppStore.getState()
    setDirection('back')
    setCurrentChannel(null)
    // From a conversation that was opened in the list of direct messages, back leads to that list.
    if (view === 'dm' && isDmKey(conversation)) setView('dm')
    else setIsListWanted(true)
  }
  useBackButton(!isListShown, goBack)

  const onOpen = useEffectEvent(open)
  const onBack = useEffectEvent(goBack)
  useEffect(() => {
    // The conversation that is current at the start leaves the list on screen; another one pushes it aside.
    const unsubscribe = useAppStore.subscribe((state, previous) => {
      if (state.currentChannel && state.currentChannel !== previous.currentChannel && state.view === 'channel') onOpen()
    })
    const openChannel = (event: Event) => {
      const slug: unknown = event instanceof CustomEvent ? event.detail?.slug : null
      if (typeof slug !== 'string') return
      useAppStore.getState().setCurrentChannel(slug)
      onOpen()
    }
    const back = () => onBack()
    window.addEventListener('parlora:open-channel', openChannel)
    window.addEventListener('parlora:mobile-back', back)
    return () => {
      unsubscribe()
      window.removeEventListener('parlora:open-channel', openChannel)
      window.removeEventListener('parlora:mobile-back', back)
    }
  }, [])

  const isConversation = view === 'channel' && conversation !== null && conversation !== directInboxKey
  return (
    <div className="h-full overflow-hidden bg-frame pt-[env(safe-area-inset-top)]">
      <div
        key={isListShown ? 'list' : view}
        className={classes(
          'flex h-full flex-col',
          direction && 'transition duration-180 ease-move starting:opacity-0',
          direction === 'forward' && 'motion-safe:starting:translate-x-4.5',
          direction === 'back' && 'motion-safe:starting:-translate-x-4.5',
        )}
      >
        {isListShown ? (
          sidebar
        ) : (
          <main className="flex min-h-0 flex-1 flex-col bg-sheet">
            {!isConversation && (
              <div className="flex h-12 shrink-0 items-center border-line border-b px-1">
                <IconButton label="뒤로" onClick={goBack}>
                  <ChevronLeft />
                </IconButton>
              </div>
            )}
            <div className="flex min-h-0 flex-1">{content}</div>
          </main>
        )}
      </div>
    </div>
  )
}

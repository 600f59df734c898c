import { useEffect } from 'react'
import { useSubscription } from '~/foundation/async/use-subscription'
import { announceUserChange } from '~/foundation/store/user-change'
import { ToastViewport } from '~/foundation/toast/ToastViewport'
import { AssistantScreen } from './screen/AssistantScreen'

/** Nobody else is to read on here, also where the host leaves the window open. */
function closeSignedOut(): void {
  announceUserChange()
  window.close()
}

/** The assistant in a window of its own. */
export function AiAssistant() {
  useEffect(() => {
    document.title = 'AI 비서'
  }, [])
  useSubscription(api.onLoggedOut, closeSignedOut)
  return (
    <>
      <main className="h-full">
        <AssistantScreen />
      </main>
      <ToastViewport />
    </>
  )
}

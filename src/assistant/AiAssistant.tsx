import { useEffect } from 'react'
import { ToastViewport } from '~/foundation/toast/ToastViewport'
import { AssistantScreen } from './screen/AssistantScreen'

/** The assistant in a window of its own. */
export function AiAssistant() {
  useEffect(() => {
    document.title = 'AI 비서'
  }, [])
  return (
    <>
      <main className="h-full">
        <AssistantScreen />
      </main>
      <ToastViewport atTop />
    </>
  )
}

import { useEffect } from 'react'
import { setAiContext } from '~/foundation/assistant/context'
import { openAssistant } from '~/foundation/assistant/open-assistant'
import { useAction } from '~/foundation/async/use-action'
import { type CalendarView, periodTitle } from './periods'

const tellAssistant = (view: CalendarView, cursor: Date) =>
  setAiContext({ kind: 'calendar', calendar: { title: periodTitle(view, cursor), view, cursor: cursor.toISOString() } })

/** Tells the assistant which period is shown, again whenever the user comes back to this window. Gives the way to open it. */
export function useAssistant(view: CalendarView, cursor: Date): () => void {
  useEffect(() => {
    const tell = () => void tellAssistant(view, cursor)
    tell()
    window.addEventListener('focus', tell)
    return () => window.removeEventListener('focus', tell)
  }, [view, cursor])

  const opening = useAction(() => tellAssistant(view, cursor).then(openAssistant), { errorText: 'AI 창을 열 수 없습니다: ' })
  return () => void opening.run()
}

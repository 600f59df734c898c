import { type RefObject, useEffect, useLayoutEffect, useState, useSyncExternalStore } from 'react'
import { isNarrow } from '~/foundation/window/viewport'
import { createDraft } from './draft'
import { focusNextFrame } from './field-editing'

/** Fired by the shell before it loads the window anew. */
const reloadEvent = 'parlora:ota-apply'

/** What is written under the scope. Changing the scope changes the text before the next frame is rendered. */
export function useDraft(scope: string, field: RefObject<HTMLTextAreaElement | null>) {
  const [draft] = useState(createDraft)
  const { text, isSending, isLocked } = useSyncExternalStore(draft.subscribe, draft.getState)
  const attachments = useSyncExternalStore(draft.tray.subscribe, draft.tray.getAttachments)

  useLayoutEffect(() => draft.open(scope), [draft, scope])
  // biome-ignore lint/correctness/useExhaustiveDependencies: each conversation begins with the focus here
  useEffect(() => {
    // On a phone this would bring up the keyboard.
    if (!isNarrow()) focusNextFrame(field.current)
  }, [scope])
  useEffect(() => {
    window.addEventListener(reloadEvent, draft.keep)
    return () => window.removeEventListener(reloadEvent, draft.keep)
  }, [draft])

  return { draft, text, isSending, isLocked, attachments }
}

import { type RefObject, useEffect, useLayoutEffect, useSyncExternalStore } from 'react'
import { focusAtEnd } from '~/foundation/kit/fields/focus-at-end'
import { focusWhenFree } from '~/foundation/kit/layers/focus'
import { isNarrow } from '~/foundation/window/viewport'
import { draftOf } from './draft'

/** A dialog above, as when its user presses a notice, keeps the keys until it closes. */
function typeOn(field: HTMLTextAreaElement | null): void {
  if (field && field !== document.activeElement) focusWhenFree(field, () => focusAtEnd(field, { preventScroll: true }))
}

/** What is written under the scope. Changing the scope changes the text before the next frame is rendered. */
export function useMessageDraft(scope: string, field: RefObject<HTMLTextAreaElement | null>) {
  const draft = draftOf(scope)
  const { text, isSending, isLocked } = useSyncExternalStore(draft.subscribe, draft.getState)
  const attachments = useSyncExternalStore(draft.tray.subscribe, draft.tray.getAttachments)

  useLayoutEffect(() => draft.open(), [draft])
  // Whoever has just opened a thread or a panel types on at once, behind what waits there.
  useLayoutEffect(() => {
    const isTypingElsewhere = document.activeElement?.closest('[data-message-field]')
    if (!isNarrow() || isTypingElsewhere) typeOn(field.current)
  }, [field])
  // biome-ignore lint/correctness/useExhaustiveDependencies: each conversation begins with the focus here
  useEffect(() => {
    // On a phone this would bring up the keyboard.
    if (!isNarrow()) requestAnimationFrame(() => typeOn(field.current))
  }, [scope])

  return { draft, text, isSending, isLocked, attachments }
}

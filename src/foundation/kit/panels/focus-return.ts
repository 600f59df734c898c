import { useLayoutEffect, useRef } from 'react'
import { isCoarsePointer } from '~/foundation/window/viewport'
import { isFocusLost, returnFocus, useOpeners } from '../layers/focus'

/** The message fields, that of the same conversation or thread first. */
function messageFields(element: HTMLElement | null): HTMLElement[] {
  // On a touch screen a field would call up the keyboard.
  if (isCoarsePointer()) return []
  const around = element?.parentElement?.closest('aside, section')
  return [around, document].flatMap((place) => [...(place?.querySelectorAll<HTMLElement>('[data-message-field] textarea') ?? [])])
}

/**
 * The `ref` of a panel or bar beside the conversation: one that closes with the focus in it gives that to what opened it, or else
 * to the message field.
 */
export function useFocusReturn<Element extends HTMLElement>(visible: boolean, to: 'opener' | 'messageField' = 'opener') {
  const panel = useRef<Element>(null)
  const openers = useOpeners(visible)
  useLayoutEffect(() => {
    const element = panel.current
    if (!visible) return
    return () => {
      if (!element?.contains(document.activeElement) && !isFocusLost()) return
      const candidates = [...(to === 'opener' ? openers : []), ...messageFields(element)]
      returnFocus(candidates.filter((candidate) => !element?.contains(candidate)))
    }
  }, [visible, openers, to])
  return panel
}

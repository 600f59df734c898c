import { type RefObject, useEffectEvent, useLayoutEffect, useRef, useState } from 'react'

const focusable =
  'button:not(:disabled), input:not(:disabled), select:not(:disabled), textarea:not(:disabled), a[href], [tabindex]:not([tabindex="-1"])'
const firstChoice =
  '[autofocus], input:not(:disabled), textarea:not(:disabled), select:not(:disabled), button:not(:disabled), [tabindex]:not([tabindex="-1"])'

/** Holds the focus inside the dialog of the returned ref while it is open, and gives it back to where it was afterwards. */
export function useDialogFocus(open: boolean): RefObject<HTMLDivElement | null> {
  const dialog = useRef<HTMLDivElement>(null)
  // Read while drawing: by the time effects run, a field with autofocus has the focus already.
  const [opener] = useState(() => document.activeElement)
  const onKeyDown = useEffectEvent((event: KeyboardEvent) => {
    if (event.key === 'Tab' && dialog.current) keepTabInside(event, dialog.current)
  })
  useLayoutEffect(() => {
    if (!open) return
    const listener = (event: KeyboardEvent) => onKeyDown(event)
    document.addEventListener('keydown', listener, true)
    const timer = setTimeout(() => dialog.current && focusFirst(dialog.current), 30)
    return () => {
      clearTimeout(timer)
      document.removeEventListener('keydown', listener, true)
      if (opener instanceof HTMLElement) opener.focus({ preventScroll: true })
    }
  }, [open, opener])
  return dialog
}

function focusFirst(dialog: HTMLElement) {
  if (!dialog.contains(document.activeElement)) dialog.querySelector<HTMLElement>(firstChoice)?.focus()
}

/** From the last element on to the first, and back. */
function keepTabInside(event: KeyboardEvent, dialog: HTMLElement) {
  const elements = [...dialog.querySelectorAll<HTMLElement>(focusable)].filter((element) => element.tabIndex !== -1)
  const [edge, other] = event.shiftKey ? [elements[0], elements.at(-1)] : [elements.at(-1), elements[0]]
  if (!edge || document.activeElement !== edge) return
  event.preventDefault()
  other?.focus()
}

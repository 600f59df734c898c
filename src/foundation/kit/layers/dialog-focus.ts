import { type RefObject, useEffectEvent, useLayoutEffect, useState } from 'react'

const focusable =
  'button:not(:disabled), input:not(:disabled), select:not(:disabled), textarea:not(:disabled), a[href], [tabindex]:not([tabindex="-1"])'
const firstChoice =
  '[autofocus], input:not(:disabled), textarea:not(:disabled), select:not(:disabled), button:not(:disabled), [tabindex]:not([tabindex="-1"])'

/** Holds the focus inside the dialog while it is open, and gives it back to where it was afterwards. */
export function useDialogFocus(open: boolean, dialogRef: RefObject<HTMLElement | null>) {
  // Read while rendering: by the time effects run, a field with autofocus has the focus already.
  const [opener] = useState(() => document.activeElement)
  const onKeyDown = useEffectEvent((event: KeyboardEvent) => {
    if (event.key === 'Tab' && dialogRef.current) keepTabInside(event, dialogRef.current)
  })
  useLayoutEffect(() => {
    const dialog = dialogRef.current
    if (!open || !dialog) return
    const listener = (event: KeyboardEvent) => onKeyDown(event)
    document.addEventListener('keydown', listener, true)
    const timer = setTimeout(focusFirst, 30, dialog)
    return () => {
      clearTimeout(timer)
      document.removeEventListener('keydown', listener, true)
      if (isFocusFree(dialog) && opener instanceof HTMLElement) opener.focus({ preventScroll: true })
    }
  }, [open, opener, dialogRef])
}

/** Not when whatever closed the dialog has put the focus elsewhere already. */
function isFocusFree(dialog: HTMLElement): boolean {
  const focused = document.activeElement
  return !focused || focused === document.body || dialog.contains(focused)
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

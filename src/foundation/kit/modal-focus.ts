/**
 * Brings the focus into a dialog unless it is there already, and lets Tab go round within it.
 */
const focusable = 'button:enabled, input:enabled, select:enabled, textarea:enabled, a[href], [tabindex]:not([tabindex="-1"])'
const firstChoice = '[autofocus], input:enabled, textarea:enabled, select:enabled, button:enabled, [tabindex]:not([tabindex="-1"])'

/**
 * An element without client rects is not rendered and cannot take the focus, so it must not count
 * as first or last.
 */
const isReachable = (element: HTMLElement) => element.tabIndex !== -1 && element.getClientRects().length > 0

export function focusFirst(dialog: HTMLElement) {
  if (dialog.contains(document.activeElement)) return
  dialog.querySelector<HTMLElement>(firstChoice)?.focus()
}

/** Keeps Tab inside the dialog: from the last element to the first, and back. */
export function keepTabInside(event: KeyboardEvent, dialog: HTMLElement) {
  const elements = [...dialog.querySelectorAll<HTMLElement>(focusable)].filter(isReachable)
  const first = elements[0]
  const last = elements.at(-1)
  if (!first || !last) return
  const from = event.shiftKey ? first : last
  // Between the two ends the browser moves the focus itself.
  if (document.activeElement !== from) return
  event.preventDefault()
  const to = event.shiftKey ? last : first
  to.focus()
}

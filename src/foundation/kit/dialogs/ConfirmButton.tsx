import type { ComponentProps } from 'react'
import { Button } from '../buttons/Button'
import { useShortcuts } from '../layers/keys'

/** Where Enter has a meaning of its own. */
const ownEnter = 'textarea, [contenteditable="true"], a[href], button:not([data-confirm])'

/** The button that answers a question. Enter presses it from anywhere, while nothing lies above the question. */
export function ConfirmButton({ onConfirm, ...button }: Omit<ComponentProps<typeof Button>, 'onClick'> & { onConfirm(): void }) {
  useShortcuts((event) => {
    if (event.key !== 'Enter' || (event.target instanceof Element && event.target.closest(ownEnter))) return
    event.preventDefault()
    // A key still held from opening the question is no answer to it.
    if (!event.repeat && !button.disabled && !button.busy) onConfirm()
  })
  return <Button data-confirm {...button} onClick={onConfirm} />
}

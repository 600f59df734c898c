import { noteTouch } from '~/foundation/kit/buttons/double-click'
import { returnFocus } from '~/foundation/kit/layers/focus'
import { isCoarsePointer } from '~/foundation/window/viewport'

const pressable = 'button, a'

/** Where the last key came down; unknown when that was in another window. */
let keyedAt: EventTarget | null = null

/** What the finger came down on, with all around it. */
let touched: readonly Element[] = []

/**
 * An Enter that is held down presses no button again and counts only where it came down, and a finger presses what lay under it
 * when it came down. To be called before anything is shown.
 */
export function refuseStrayPresses(): void {
  window.addEventListener('keydown', refuseHeldEnter, true)
  window.addEventListener('blur', () => (keyedAt = null))
  window.addEventListener('pointerdown', noteTouched, true)
  window.addEventListener('click', pressTouched, true)
}

/**
 * A button that has done its work takes the focus back, and a list hands it on to the next row: a second Enter is a deed of its own.
 * What Enter has opened may give the focus to a field whose text waits there, and would send it.
 */
function refuseHeldEnter(event: KeyboardEvent): void {
  // Any key, since an input method may have the first Enter as a key of its own.
  if (!event.repeat) keyedAt = event.target
  else if (event.key !== 'Enter') return
  else if (event.target instanceof Element && event.target.matches(pressable)) event.preventDefault()
  else if (keyedAt && event.target !== keyedAt) {
    event.preventDefault()
    event.stopPropagation()
  }
}

function noteTouched(event: PointerEvent): void {
  noteTouch(event)
  touched = event.composedPath().filter((one) => one instanceof Element)
}

/** With a mouse beside the touch screen a tap first hovers, which brings up a row's buttons, and then presses the one under the finger. */
function pressTouched(click: PointerEvent): void {
  // On a phone nothing hovers, and a tap just beside a small button presses it, as it should.
  if (isCoarsePointer()) return
  // What has left the page meanwhile, such as a changed icon, leaves the press to what it was in.
  const meant = touched.filter((one) => one.isConnected)
  // One click for each touch: a label passes on a second one to its control.
  touched = []
  const pressed = click.target instanceof Element && click.target.closest<HTMLElement>(pressable)
  if (click.pointerType !== 'touch' || !pressed || !meant[0] || meant[0].closest(pressable) === pressed) return
  click.preventDefault()
  click.stopImmediatePropagation()
  // It has taken the focus too, and the next Enter would press it after all.
  pressed.blur()
  returnFocus(meant.filter((one) => one instanceof HTMLElement))
  meant[0].dispatchEvent(new PointerEvent('click', click))
}

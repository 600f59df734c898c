// @vitest-environment happy-dom
import { fireEvent } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { refuseStrayPresses } from './stray-presses'

// Called once for all cases, since its listeners stay on the window and the place of the last key
// carries over from case to case.
refuseStrayPresses()

test.each([
  ['in one field', 'Enter', 'first', true],
  ['that has opened another field', 'Enter', 'second', false],
  ['whose first press was the one that ends a Korean syllable', 'Process', 'first', true],
  ['that began in another window', '', 'second', true],
])('an Enter held down %s', (_case, firstKey, heldIn, counts) => {
  document.body.innerHTML = '<textarea id="first"></textarea><textarea id="second"></textarea>'
  const field = (id: string) => document.querySelector(`#${id}`) ?? document.body
  // Sets the remembered place to the second field, so each case starts alike whatever the one
  // before left.
  fireEvent.keyDown(field('second'), { key: 'a' })
  // Without a first key the window loses focus instead, which makes the place unknown; a held
  // Enter then counts anywhere.
  if (firstKey) fireEvent.keyDown(field('first'), { key: firstKey })
  else fireEvent.blur(window)
  const hear = vi.fn()
  field(heldIn).addEventListener('keydown', hear)
  // `fireEvent` answers false when the default was prevented. A refused Enter is also stopped at
  // the window, in the capture phase, so the field's own listener hears nothing.
  const isTyped = fireEvent.keyDown(field(heldIn), { key: 'Enter', repeat: true })
  expect([isTyped, hear.mock.calls.length > 0]).toEqual([counts, counts])
})

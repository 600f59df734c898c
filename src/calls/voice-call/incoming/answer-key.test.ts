// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { acceptsCall } from './answer-key'

test.each<[string, string, KeyboardEventInit, ringingMs: number, accepted: boolean]>([
  ['anywhere on the page', 'button', {}, 10, true],
  ['in a message begun before the call', 'textarea', {}, 999, false],
  ['in a field, once the call was seen', 'input', {}, 1000, true],
  ['held down since before the call', 'button', { repeat: true }, 2000, false],
  ['ending a Korean syllable', 'textarea', { isComposing: true }, 2000, false],
  ['another key', 'button', { key: ' ' }, 2000, false],
])('an Enter %s', (_name, place, press, ringingMs, accepted) => {
  const element = document.createElement(place)
  document.body.append(element)
  const event = new KeyboardEvent('keydown', { key: 'Enter', bubbles: true, ...press })
  element.dispatchEvent(event)
  expect(acceptsCall(event, ringingMs)).toBe(accepted)
})

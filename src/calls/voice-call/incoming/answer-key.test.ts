// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { acceptsCall, isTyping } from './answer-key'

// The rows stand on both sides of the first second: in a field 999 ms is too early and 1000 ms is
// enough, while on a button 10 ms will do.
test.each<[string, string, KeyboardEventInit, ringingMs: number, accepted: boolean]>([
  ['anywhere on the page', 'button', {}, 10, true],
  ['in a message begun before the call', 'textarea', {}, 999, false],
  ['in a field, once the call was seen', 'input', {}, 1000, true],
  ['held down since before the call', 'button', { repeat: true }, 2000, false],
  ['ending a Korean syllable', 'textarea', { isComposing: true }, 2000, false],
  ['another key', 'button', { key: ' ' }, 2000, false],
])('an Enter %s', (_name, place, press, ringingMs, accepted) => {
  // Only performance is faked, the clock by which answer-key dates the last input.
  vi.useFakeTimers({ toFake: ['performance'] })
  vi.advanceTimersByTime(60_000)
  const { event } = pressIn(place, { key: 'Enter', ...press })
  expect(acceptsCall(event, ringingMs)).toBe(accepted)
  vi.advanceTimersByTime(60_000)
})

test('for three seconds after each letter or paste, Enter and Escape are the text’s', () => {
  vi.useFakeTimers({ toFake: ['performance'] })
  vi.advanceTimersByTime(60_000)
  // The key press alone does not count as typing; the input event after it sets the time.
  const { element } = pressIn('textarea', { key: 'v', ctrlKey: true })
  element.dispatchEvent(new InputEvent('input', { bubbles: true, inputType: 'insertFromPaste' }))
  // The steps add up: 2900 ms after the paste is within the 3000, and 200 more make 3100, which is
  // past it.
  for (const [laterMs, isSpared] of [
    [2900, true],
    [200, false],
  ] as const) {
    vi.advanceTimersByTime(laterMs)
    // A ringing time of 20 seconds rules out the first-second rule, so only the time since the
    // paste decides.
    expect(acceptsCall(pressAt(element, { key: 'Enter' }), 20_000)).toBe(!isSpared)
    expect(isTyping(pressAt(element, { key: 'Escape' }), 20_000)).toBe(isSpared)
  }
})

function pressIn(place: string, press: KeyboardEventInit) {
  const element = document.createElement(place)
  document.body.append(element)
  return { element, event: pressAt(element, press) }
}

/**
 * Dispatched before it is returned, since an event has no target until then and the checks read
 * it.
 */
function pressAt(element: Element, press: KeyboardEventInit): KeyboardEvent {
  const event = new KeyboardEvent('keydown', { bubbles: true, ...press })
  element.dispatchEvent(event)
  return event
}

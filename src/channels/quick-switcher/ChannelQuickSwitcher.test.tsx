/*
 * Drives the switcher with key events and reads the result from the dialog, the selected option,
 * the focus and the store. Every test begins with the channels a, b and c, the initial state of
 * the store and a closed dialog. A listener on document stands in for the window's own shortcuts
 * and hears just what the switcher lets through.
 */
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { useAppStore } from '~/foundation/store/app-store'
import { sampleChannel } from '~/foundation/store/testing/sample-channel'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { ChannelQuickSwitcher } from './ChannelQuickSwitcher'

const windowShortcut = vi.fn()
/**
 * The event starts at the focused element, as a real key press does. Once the dialog is open, that
 * is its search field.
 */
const press = (key: string, more: object = {}) => fireEvent.keyDown(document.activeElement ?? document.body, { key, ...more })
const isOpen = () => screen.queryByRole('dialog', { name: '채널 이동' }) !== null
const highlighted = () => screen.queryByRole('option', { selected: true })?.textContent

beforeEach(() => {
  standInApi()
  useAppStore.setState({ ...useAppStore.getInitialState(), channels: ['a', 'b', 'c'].map((slug) => sampleChannel(slug)) })
  // The switcher listens on window in the capture phase, which comes before this listener, so a
  // key it stops is never counted here.
  document.addEventListener('keydown', windowShortcut)
  render(<ChannelQuickSwitcher />)
})
afterEach(() => {
  document.removeEventListener('keydown', windowShortcut)
  windowShortcut.mockReset()
  cleanup()
})

// A repeated key opens nothing but is still kept from the window, so the count is 0 in all three
// cases.
it.each([
  ['Control and K', { ctrlKey: true }, true],
  ['Command and K', { metaKey: true }, true],
  ['a held key, once', { ctrlKey: true, repeat: true }, false],
])('opens on %s, before the window sees the key', (_case, keys, opens) => {
  press('k', keys)
  expect([isOpen(), windowShortcut.mock.calls.length]).toEqual([opens, 0])
})

it.each([{ ctrlKey: true, shiftKey: true }, { ctrlKey: true, altKey: true }, {}])('leaves K with %j to others', (keys) => {
  press('k', keys)
  expect([isOpen(), windowShortcut.mock.calls.length]).toEqual([false, 1])
})

it('goes through the list with the arrow keys, and closes by its own shortcut from within its field', () => {
  press('k', { ctrlKey: true })
  expect(highlighted()).toBe('a')
  // ArrowUp on the first row stays at a. The three ArrowDown then go to b, to c and stay at c,
  // since the list doesn't wrap around.
  for (const key of ['ArrowUp', 'ArrowDown', 'ArrowDown', 'ArrowDown']) press(key)
  expect(highlighted()).toBe('c')
  press('k', { ctrlKey: true })
  expect(isOpen()).toBe(false)
})

it('keeps its choice when a message that arrives reorders the list', () => {
  act(() => useAppStore.setState({ unreadByChannel: { b: 1, c: 2 } }))
  press('k', { ctrlKey: true })
  // The order changes from c, b to a, c, b. A choice kept by position would now be a.
  act(() => useAppStore.setState({ unreadByChannel: { a: 3, b: 1, c: 2 } }))
  // The text of a row can go on with its unread count, so only the beginning is compared.
  expect(highlighted()).toMatch(/^c/)
  press('ArrowDown')
  // Now b moves from the last place to the first and has to stay marked.
  act(() => useAppStore.setState({ unreadByChannel: { a: 3, b: 4, c: 2 } }))
  expect(highlighted()).toMatch(/^b/)
  fireEvent.change(screen.getByRole('combobox'), { target: { value: 'a' } })
  expect(highlighted()).toMatch(/^a/)
})

it('leads from anywhere into the message field, also of the channel that is open already', () => {
  useAppStore.setState({ currentChannel: 'a' })
  render(
    <>
      <button type="button">목록</button>
      <div data-message-field>
        <textarea />
      </div>
    </>,
  )
  // The focus is outside both the dialog and the message field, so it can reach the textarea only
  // through the pick.
  screen.getByRole('button', { name: '목록' }).focus()
  press('k', { ctrlKey: true })
  press('Enter')
  expect(document.activeElement?.tagName).toBe('TEXTAREA')
})

it('opens the chosen channel and then announces it', () => {
  const announced: unknown[] = []
  // The current channel is read while the event is being handled, so the pair b, b proves that the
  // store had changed before the announcement.
  const listen = (event: Event) =>
    announced.push([event instanceof CustomEvent && event.detail.slug, useAppStore.getState().currentChannel])
  window.addEventListener('parlora:open-channel', listen)
  press('k', { ctrlKey: true })
  const field = screen.getByRole('combobox')
  fireEvent.change(field, { target: { value: '없는 채널' } })
  press('Enter')
  // Without a match there is no marked row, so Enter neither closes the dialog nor announces
  // anything.
  expect([isOpen(), announced]).toEqual([true, []])
  fireEvent.change(field, { target: { value: 'b' } })
  press('Enter')
  expect([isOpen(), announced]).toEqual([false, [['b', 'b']]])
  window.removeEventListener('parlora:open-channel', listen)
})

/*
 * Exercises the frame with a stub sidebar and a stub input as content, so what is on screen can be
 * told from one text and one text box. Tests drive it through the real store, a synthetic back
 * event and viewport changes, and read back the pane, the tabs and the store. Every test starts
 * from a fresh store at a width of 390, which counts as narrow; 844 counts as wide.
 */
import { act, fireEvent, render, screen } from '@testing-library/react'
import { beforeEach, expect, it } from 'vitest'
import { openConversation } from '~/foundation/conversations/message-navigation'
import { useAppStore } from '~/foundation/store/app-store'
import { sampleChannel } from '~/foundation/store/testing/sample-channel'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { WindowFrame } from './WindowFrame'

const store = useAppStore.getState
/**
 * Says 'list' whenever the sidebar is rendered, so in the wide layout too, where the content
 * stands beside it.
 */
const onScreen = () => (screen.queryByText('목록') ? 'list' : 'content')
const hasTabs = () => screen.queryByRole('navigation') !== null
const goBack = () => act(() => void window.dispatchEvent(new Event('parlora:mobile-back')))
/** An animation that is over before it begins. */
const atOnce = {
  // Assigning the handler calls it right away, so a pane change finishes within the same act call.
  set onfinish(end: () => void) {
    end()
  },
}
const resize = (width: number) => act(() => void Reflect.get(window, 'happyDOM').setViewport({ width }))
const start = () => render(<WindowFrame sidebar={<p>목록</p>} content={<input aria-label="내용" />} />)

beforeEach(() => {
  standInApi()
  Reflect.set(Element.prototype, 'animate', () => atOnce)
  // The store is a module singleton; without this reset a view or channel would leak into the next
  // test.
  useAppStore.setState(useAppStore.getInitialState())
  resize(390)
})

it('leaves the list on screen for a restored conversation, however late, and opens what the user chooses', () => {
  start()
  // Setting the channel directly stands for a restore; only openConversation counts as the user's
  // choice.
  act(() => store().setCurrentChannel('design'))
  expect(onScreen()).toBe('list')
  act(() => openConversation('design'))
  expect([onScreen(), hasTabs()]).toEqual(['content', false])
  goBack()
  expect([onScreen(), hasTabs(), store().currentChannel]).toEqual(['list', true, null])
  // After going back, the channel is null, and a channel set from then on does open.
  act(() => store().setCurrentChannel('lunch'))
  expect(onScreen()).toBe('content')
})

it('leads back from a person to the other people, and from there to the channels', () => {
  start()
  act(() => openConversation('dm:minjun'))
  expect([store().view, hasTabs()]).toEqual(['dm', false])
  goBack()
  expect([store().view, store().currentChannel, onScreen(), hasTabs()]).toEqual(['dm', null, 'content', true])
  goBack()
  expect(onScreen()).toBe('list')
})

it('keeps the tabs below the notices, and counts everything unread on the first one', () => {
  // 90 + 60 = 150 unread, over the cap, hence the 99+ looked for below.
  useAppStore.setState({ channels: [sampleChannel('design'), sampleChannel('lunch')], unreadByChannel: { design: 90, lunch: 60 } })
  start()
  act(() => openConversation('__direct__'))
  expect([onScreen(), hasTabs()]).toEqual(['content', true])
  fireEvent.click(screen.getByRole('button', { name: '캘린더' }))
  expect(screen.getByRole('button', { current: 'page' }).textContent).toBe('캘린더')
  fireEvent.click(screen.getByRole('button', { name: /99\+ *채널/ }))
  expect(onScreen()).toBe('list')
})

it('keeps what is typed in a tool when the window crosses the narrow width, and starts from the list when a conversation is open', () => {
  start()
  act(() => store().setView('calendar'))
  const field = screen.getByRole('textbox')
  resize(844)
  // Identity of the DOM node is compared, not its value: a remounted input would be a new element
  // and would have lost its text.
  expect([screen.getByRole('textbox') === field, onScreen(), hasTabs()]).toEqual([true, 'list', false])
  act(() => store().setView('browse'))
  resize(390)
  expect([screen.getByRole('textbox') === field, onScreen()]).toEqual([true, 'content'])
  resize(844)
  act(() => openConversation('design'))
  resize(390)
  expect([onScreen(), hasTabs()]).toEqual(['list', true])
})

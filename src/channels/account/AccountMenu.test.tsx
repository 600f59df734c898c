/*
 * Renders the account menu over a connected store with one channel, and checks signing out,
 * closing and the connection text.
 */
import { act, fireEvent, render, screen } from '@testing-library/react'
import { beforeEach, expect, it, vi } from 'vitest'
import { useAppStore } from '~/foundation/store/app-store'
import { sampleChannel } from '~/foundation/store/testing/sample-channel'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { AccountMenu } from './AccountMenu'

const openSettings = vi.fn()
/**
 * The button is found by its connection text; "연결" occurs in both of the lost states.
 */
const account = () => screen.getByRole('button', { name: /온라인|연결/ })
const isOpen = () => screen.queryByRole('menu') !== null

beforeEach(() => {
  // The store outlives a test, and signing out empties its channels, so each test starts from the
  // initial state.
  useAppStore.setState({ ...useAppStore.getInitialState(), connection: 'connected', channels: [sampleChannel('design')] })
  render(<AccountMenu onOpenSettings={openSettings} />)
})

it('signs out once, after a question, and keeps the menu until that is done', async () => {
  // Calling logout puts the promise's resolver here, which lets the test decide when signing out
  // ends.
  let answer = (_settings: undefined) => {}
  const logout = vi.fn(() => new Promise<undefined>((resolve) => (answer = resolve)))
  standInApi({ logout })
  fireEvent.click(account())
  const entry = screen.getByRole('menuitem', { name: '로그아웃' })
  fireEvent.click(entry)
  fireEvent.click(entry)
  // findByRole fails on two matches, so this also proves that two clicks raised one question.
  const agree = await screen.findByRole('button', { name: '로그아웃' })
  expect(logout).not.toHaveBeenCalled()
  await act(async () => fireEvent.click(agree))
  fireEvent.click(entry)
  // The host hasn't answered yet: the third click added no call, and the menu and the channel are
  // still there.
  expect([logout.mock.calls.length, isOpen(), useAppStore.getState().channels.length]).toEqual([1, true, 1])
  await act(async () => answer(undefined))
  expect([isOpen(), useAppStore.getState().channels]).toEqual([false, []])
})

it('closes on Escape from anywhere, and before it opens the settings', () => {
  fireEvent.click(account())
  fireEvent.keyDown(document.body, { key: 'Escape' })
  expect(isOpen()).toBe(false)
  fireEvent.click(account())
  fireEvent.click(screen.getByRole('menuitem', { name: '설정' }))
  expect([isOpen(), openSettings.mock.calls.length]).toEqual([false, 1])
})

it('tells a lost connection from a lost network', () => {
  act(() => useAppStore.setState({ connection: 'disconnected' }))
  expect(account().textContent).toContain('서버 연결 안 됨')
  vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false)
  // The spied getter holds the new value; the event is what announces the change.
  act(() => void window.dispatchEvent(new Event('offline')))
  expect(account().textContent).toContain('인터넷 연결 없음')
})

/*
 * Checks which tools the chat header offers in each setting, and how screen sharing, keeping the
 * window on top and namesakes behave. The host's abilities sit in one changeable object, which a
 * test fills before it renders; `show` then renders the header with the search closed.
 */
import { act, fireEvent, render, screen } from '@testing-library/react'
import { beforeEach, expect, it, vi } from 'vitest'
import { I18nProvider } from '~/foundation/i18n/provider'
import { localeStorageKey } from '~/foundation/i18n/translate'
import { useAppStore } from '~/foundation/store/app-store'
import { sampleMessage } from '~/foundation/store/testing/sample-message'
import type { ChannelRecord } from '~/platform/bridge/records'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { ChatHeader } from './ChatHeader'
import { screenShareIntroLocalKey } from './screen-share-intro'

/**
 * `vi.mock` is moved above the imports, so the object its factories use has to be created by
 * `vi.hoisted`.
 */
const host = vi.hoisted(() => ({ multiWindow: false, screenShareSend: false, isChannelAppWindow: false }))
vi.mock('~/platform/bridge/host', async (original) => ({ ...(await original<object>()), hostCapabilities: host }))
// A getter reads the flag at each access; a plain value would keep what it was when the mock was
// made.
vi.mock('~/foundation/window/app-window', () => ({
  get isChannelAppWindow() {
    return host.isChannelAppWindow
  },
}))

const openSender = vi.fn()
/**
 * By default the host agrees and answers with what was asked.
 */
const setWindowAlwaysOnTop = vi.fn(async (onTop: boolean) => onTop)
/**
 * Each set names all three flags, so assigning it also undoes what an earlier test left in `host`.
 */
const browser = { multiWindow: false, screenShareSend: false, isChannelAppWindow: false }
const desktop = { ...browser, multiWindow: true, screenShareSend: true }

// The labels are compared in Korean, so the language is fixed after storage is emptied. Emptying
// it also forgets that the sharing explanation was dismissed.
beforeEach(() => {
  vi.clearAllMocks()
  localStorage.clear()
  localStorage.setItem(localeStorageKey, 'ko')
  standInApi({
    openChannelWindow: vi.fn(),
    screenShare: { openSender },
    setWindowAlwaysOnTop,
    prefs: { get: async () => ({}), set: async () => ({}) },
    capture: { permission: async () => ({ status: 'denied' }) },
  })
})

const channel = (subscribed: boolean): ChannelRecord => ({
  slug: 'design',
  name: '디자인',
  visibility: 'public',
  subscription: { subscribed },
})
const inChannel = { isDm: false, dmPeer: null, dmPeerName: '', conversationKey: 'design', channel: channel(true), canShowInfo: true }
const withPerson = { isDm: true, dmPeer: 'lee', dmPeerName: '이도윤', conversationKey: 'dm:lee', channel: undefined, canShowInfo: false }

/**
 * `goTo` renders into the same tree, so the header keeps its state as it does when the user
 * changes conversations.
 */
function show(conversation: typeof inChannel | typeof withPerson) {
  const report = {
    onToggleInfo: vi.fn(),
    onOpenSearch: vi.fn(),
    onCloseSearch: vi.fn(),
    onSearchQueryChange: vi.fn(),
    onGotoMatch: vi.fn(),
  }
  const search = { searchOpen: false, searchQuery: '', totalMatches: 0, activeMatchIdx: 0, hasEarlier: false }
  const header = (shown: typeof conversation) => (
    <I18nProvider>
      <ChatHeader {...shown} {...search} {...report} connection="connected" infoOpen={false} />
    </I18nProvider>
  )
  const { rerender } = render(header(conversation))
  return { goTo: (next: typeof conversation) => rerender(header(next)) }
}
/**
 * Leaves out the header's first button and gives the names of the rest in order.
 */
const tools = () =>
  screen
    .getAllByRole('button')
    .slice(1)
    .map((button) => button.getAttribute('aria-label'))
const search = '메시지 검색 (⌘F)'

// A window of its own swaps pinning and opening a new window for staying on top. A channel not
// joined can't be pinned, and a direct conversation has neither pinning nor channel information.
it.each([
  ['a browser', browser, inChannel, [search, 'AI 비서', '고정', '채널 정보']],
  ['the desktop', desktop, inChannel, [search, 'AI 비서', '화면 공유', '새 창으로 열기', '고정', '채널 정보']],
  [
    'a window of its own',
    { ...desktop, isChannelAppWindow: true },
    inChannel,
    [search, 'AI 비서', '화면 공유', '항상 위에 표시', '채널 정보'],
  ],
  ['a channel not joined', browser, { ...inChannel, channel: channel(false) }, [search, 'AI 비서', '채널 정보']],
  ['a direct conversation', desktop, withPerson, [search, 'AI 비서', '화면 공유']],
])('offers in %s what works there', (_, capabilities, conversation, labels) => {
  Object.assign(host, capabilities)
  show(conversation)
  expect(tools()).toEqual(labels)
})

it.each([
  [inChannel, { channel_slug: 'design' }],
  [withPerson, { peer_tag: 'lee', peer_name: '이도윤' }],
])('shares the screen with whom the conversation is, after explaining it once', async (conversation, target) => {
  Object.assign(host, desktop)
  show(conversation)
  const share = screen.getByRole('button', { name: '화면 공유' })
  fireEvent.click(share)
  fireEvent.click(await screen.findByLabelText('다시 보지 않기'))
  expect(await screen.findByText('화면 기록 권한이 꺼져 있습니다')).toBeTruthy()
  expect(openSender).not.toHaveBeenCalled()
  fireEvent.click(screen.getByRole('button', { name: '화면 공유 시작' }))
  // With the explanation dismissed, the second click opens the sender directly. The calls are
  // checked without waiting, so it has to happen within the click.
  fireEvent.click(share)
  expect(openSender.mock.calls).toEqual([[target], [target]])
  expect(localStorage.getItem(screenShareIntroLocalKey)).toBe('1')
})

// The dialog keeps the target it was opened with. After the switch to a direct conversation it
// still names the channel, and starting shares with the channel alone.
it('shares the screen with those it was begun for, also when a notice has opened another conversation', async () => {
  Object.assign(host, desktop)
  const { goTo } = show(inChannel)
  fireEvent.click(screen.getByRole('button', { name: '화면 공유' }))
  const start = await screen.findByRole('button', { name: '화면 공유 시작' })
  goTo(withPerson)
  expect(screen.getByText(/내 화면을 디자인에/)).toBeTruthy()
  fireEvent.click(start)
  expect(openSender).toHaveBeenCalledExactlyOnceWith({ channel_slug: 'design' })
})

it('shows whether the window stays above the others, as the host answers', async () => {
  Object.assign(host, desktop, { isChannelAppWindow: true })
  show(inChannel)
  const pressed = () => screen.getByRole('button', { name: /항상 위/ }).getAttribute('aria-pressed')
  // The asynchronous `act` lets the host's answer arrive before the button is read again.
  const press = () => act(async () => void fireEvent.click(screen.getByRole('button', { name: /항상 위/ })))
  await press()
  expect(pressed()).toBe('true')
  // This press would turn the setting off, but the host answers that it is still on, and the
  // button must follow the answer.
  setWindowAlwaysOnTop.mockResolvedValueOnce(true)
  await press()
  expect(pressed()).toBe('true')
})

// The alias gives "kim" the same name as the person written to, so the header adds the tag "lee"
// to tell them apart.
it('tells to whom the first message to a namesake goes', () => {
  const earlier = { peer_tag: 'kim', display_name: '김서연', last_message: sampleMessage({}), last_at: 1, unread: 0, total: 1 }
  useAppStore.setState({ directConversations: [earlier], aliases: { kim: '이도윤' } })
  show(withPerson)
  expect(screen.getByRole('button', { name: '이도윤 (lee)' })).toBeTruthy()
})

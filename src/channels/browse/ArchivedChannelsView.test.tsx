/*
 * Runs the archive page against two archived channels, spring and summer, and checks which
 * conversation is on screen and what Escape does. The conversation itself is replaced by a plain
 * paragraph, so the tests look at the store to learn which channel it stands for.
 */
import { act, fireEvent, render, screen } from '@testing-library/react'
import { beforeEach, expect, it, vi } from 'vitest'
import { I18nProvider } from '~/foundation/i18n/provider'
import { useAppStore } from '~/foundation/store/app-store'
import { sampleChannel } from '~/foundation/store/testing/sample-channel'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { ArchivedChannelsView } from './ArchivedChannelsView'

// The page takes both the component and the width from this module, so the mock has to supply
// both.
vi.mock('~/messaging/chat-view/ChatView', () => ({ ChatView: () => <p>대화</p>, listBesideConversationPx: 680 }))

const store = useAppStore.getState
const channels = ['spring', 'summer'].map((slug) => sampleChannel(slug, { archived: true }))
const pressEscape = () => act(() => void fireEvent.keyDown(document.body, { key: 'Escape' }))
const search = (value: string) => fireEvent.change(screen.getByRole('textbox'), { target: { value } })
/**
 * The store keeps its last channel when nothing is selected any more, so it only counts while the
 * conversation is rendered.
 */
const shown = () => (screen.queryByText('대화') ? store().currentChannel : null)

beforeEach(() => {
  localStorage.setItem('relay-desk.locale', 'ko')
  standInApi({ fetchChannels: async () => channels })
  useAppStore.setState({ ...useAppStore.getInitialState(), channels, view: 'archived-channels' })
  render(<ArchivedChannelsView />, { wrapper: I18nProvider })
})

it('shows one of the listed channels in place, whatever is searched for', () => {
  expect(shown()).toBe('spring')
  fireEvent.click(screen.getByRole('button', { name: 'summer' }))
  expect(shown()).toBe('summer')
  // Summer is not among the hits for 'spr', so the selection moves to the first that is. With
  // 'winter' there is no hit, and the conversation goes away.
  search('spr')
  expect(shown()).toBe('spring')
  search('winter')
  expect(shown()).toBe(null)
  expect(screen.getByText("'winter' 와 일치하는 보관 채널이 없습니다.")).toBeTruthy()
  expect(store().view).toBe('archived-channels')
})

it('Escape clears the search first, and then leaves the archive', () => {
  search('spr')
  pressEscape()
  expect([screen.getByRole<HTMLInputElement>('textbox').value, store().view]).toEqual(['', 'archived-channels'])
  pressEscape()
  expect(store().view).toBe('channel')
})

/*
 * Checks that a view which throws while rendering is contained by the error boundary, and that
 * both leaving and retrying recover.
 */
import { act, fireEvent, render, screen } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { useAppStore } from '~/foundation/store/app-store'
import { MainContent } from './views'

/**
 * Mock factories are hoisted above ordinary declarations, so the flag they share must be hoisted
 * as well.
 */
const browser = vi.hoisted(() => ({ isBroken: true }))
vi.mock('~/messaging/chat-view/ChatView', () => ({ ChatView: () => '대화' }))
vi.mock('~/channels/browse/ChannelBrowser', () => ({
  ChannelBrowser() {
    if (browser.isBroken) throw new Error('malformed channel')
    return '둘러보기'
  },
}))

const show = (view: 'channel' | 'browse') => act(async () => useAppStore.setState({ view }))

it('keeps the failure of a view to that view, which can be left and tried again', async () => {
  // React logs errors that a boundary catches; this keeps the expected ones out of the output.
  vi.spyOn(console, 'error').mockImplementation(() => {})
  render(<MainContent />)
  await show('browse')
  await screen.findByText('화면을 표시하지 못했습니다')
  await show('channel')
  expect(screen.getByText('대화')).toBeDefined()

  await show('browse')
  const retry = await screen.findByRole('button', { name: '다시 시도' })
  // Repaired before the click, since retrying renders the browser again.
  browser.isBroken = false
  fireEvent.click(retry)
  expect(await screen.findByText('둘러보기')).toBeDefined()
})

import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { useAppStore } from '~/foundation/store/app-store'
import { sampleMessage } from '~/foundation/store/testing/sample-message'
import { toast } from '~/foundation/toast/toast'
import type { AiAnswer } from '~/platform/bridge/namespaces/assistant'
import { ThreadPanel } from './ThreadPanel'

vi.mock('~/foundation/toast/toast', () => ({ toast: vi.fn() }))
vi.mock('~/messaging/composer/MessageComposer', () => ({ MessageComposer: () => null }))

const chat = vi.fn<() => Promise<AiAnswer>>()
const unmute = vi.fn<() => Promise<unknown>>()
const inbox = async () => ({ threads: [{ parent_id: 'p', unread_count: 0, muted: true }] })
const replies = async () => ({ replies: ['a', 'b'].map((id) => ({ ...sampleMessage({ id, body: id }), created_at: null })) })

beforeEach(() => {
  const people = { resolveProfiles: async () => [], onWelcome: () => {} }
  vi.stubGlobal('api', { ai: { chat }, threads: { replies, inbox, unmute }, ...people })
  Object.assign(useAppStore.getState(), useAppStore.getInitialState(), { messages: ['p', 'q'].map((id) => sampleMessage({ id })) })
})
afterEach(cleanup)

const thread = (parentId: string) => <ThreadPanel parentId={parentId} visible onClose={() => {}} />

it('shows whether the thread is muted, also after the server refused a change', async () => {
  unmute.mockRejectedValue(new Error('HTTP 500'))
  render(thread('p'))
  const muted = await screen.findByRole('button', { name: '스레드 음소거 해제' })
  await act(async () => muted.click())
  expect(muted.getAttribute('aria-pressed')).toBe('true')
  expect(toast).toHaveBeenCalledExactlyOnceWith('스레드 음소거 해제 실패: HTTP 500', 'error')
})

it('keeps a late summary out of the thread that was opened meanwhile', async () => {
  let answer = (_: AiAnswer) => {}
  chat.mockImplementation(() => new Promise((resolve) => (answer = resolve)))
  const { rerender } = render(thread('p'))
  fireEvent.click(await screen.findByRole('button', { name: 'AI 요약' }))
  rerender(thread('q'))
  expect(await screen.findByRole('button', { name: 'AI 요약' })).toHaveProperty('disabled', false)
  await act(async () => answer({ ok: true, text: '다른 스레드의 요약' }))
  expect(screen.queryByText('다른 스레드의 요약')).toBeNull()
})

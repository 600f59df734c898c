import { act, render, screen } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { I18nProvider } from '~/foundation/i18n/provider'
import { toast } from '~/foundation/toast/toast'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { ThreadPanel } from './ThreadPanel'
// Loaded on demand; here at once, so that no test waits for it.
import './OpenThread'

// With spy the real toast still runs while its calls are recorded.
vi.mock('~/foundation/toast/toast', { spy: true })

it('shows whether the thread is muted, also after the server refused a change', async () => {
  const unmute = async () => {
    throw new Error('HTTP 500')
  }
  const replies = async () => ({ replies: [] })
  // The panel learns from this inbox that "p" is muted; without it the button would offer to mute.
  const inbox = async () => ({ threads: [{ parent_id: 'p', unread_count: 0, muted: true }] })
  standInApi({ threads: { replies, inbox, unmute } })
  render(<ThreadPanel parentId="p" visible onClose={() => {}} />, { wrapper: I18nProvider })
  const muted = await screen.findByRole('button', { name: '스레드 음소거 해제' })
  await act(async () => muted.click())
  expect(muted.getAttribute('aria-pressed')).toBe('true')
  expect(toast).toHaveBeenCalledExactlyOnceWith('스레드 음소거 해제 실패: HTTP 500', 'error', {})
})

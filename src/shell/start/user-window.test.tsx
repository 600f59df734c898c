// @vitest-environment happy-dom

import { act, fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { writeDraft } from '~/foundation/drafts/drafts'
import { useAppStore } from '~/foundation/store/app-store'
import { emit, standInApi } from '~/platform/bridge/testing/stand-in-api'
import { userWindow } from './user-window'

test('a window ends what it was doing when its user signs out, also where the host leaves it open', async () => {
  // The stubbed close does nothing, so the window stays open after sign-out and the signed-out
  // card can be looked for.
  const close = vi.fn()
  vi.stubGlobal('close', close)
  standInApi({ getSettings: async () => ({}) })
  const Call = userWindow(async () => () => <p>통화 중</p>)
  render(<Call />)
  await screen.findByText('통화 중')
  writeDraft('reply', '쓰다 만 답장')

  act(() => emit(api.onLoggedOut, {}))
  await screen.findByText('로그인이 필요합니다')
  expect(screen.queryByText('통화 중')).toBeNull()
  expect(close).toHaveBeenCalledOnce()
  // Sign-out ends the window's content but must leave the stored draft alone.
  expect(localStorage, 'The main window knows whether its user comes back').toHaveProperty(['parlora.draft.reply'])
})

test("a window knows the server and its user's token before it shows anything, and says so when it can't", async () => {
  vi.spyOn(console, 'error').mockImplementation(() => undefined)
  // The first read rejects and later ones give the token, so the window starts in failure and the
  // press on retry succeeds.
  const getSettings = vi.fn(async () => ({ client_token: 'secret' })).mockRejectedValueOnce(new Error('locked'))
  standInApi({ getSettings })
  // Reading the store while rendering shows the order: content drawn before the settings arrive
  // would read "unknown", which the pattern below also finds and the comparison then rejects.
  const Mail = userWindow(async () => () => <p>{useAppStore((state) => state.settings?.client_token ?? 'unknown')}</p>)
  render(<Mail />)
  fireEvent.click(await screen.findByRole('button', { name: '다시 시도' }))
  expect((await screen.findByText(/secret|unknown/)).textContent).toBe('secret')
})

// @vitest-environment happy-dom

import { act, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { emit, standInApi } from '~/platform/bridge/testing/stand-in-api'
import { userWindow } from './user-window'

test('a window ends what it was doing when its user signs out, also where the host leaves it open', async () => {
  const close = vi.fn()
  vi.stubGlobal('close', close)
  standInApi({})
  const Call = userWindow(async () => () => <p>통화 중</p>)
  render(<Call />)
  await screen.findByText('통화 중')

  act(() => emit(api.onLoggedOut, {}))
  await screen.findByText('로그인이 필요합니다')
  expect(screen.queryByText('통화 중')).toBeNull()
  expect(close).toHaveBeenCalledOnce()
})

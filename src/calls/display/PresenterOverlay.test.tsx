import { act, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { emit, listenerCount, standInApi } from '~/platform/bridge/testing/stand-in-api'
import { ScreenShareViewerWindow } from '../screen-share/ScreenShareViewerWindow'
import { PresenterOverlay } from './PresenterOverlay'

const setActive = vi.fn(async () => undefined)
const closeViewer = vi.fn(async () => undefined)
const expired = '공유 초대를 찾을 수 없습니다 (만료되었거나 이미 종료됨).'

test('the wall comes back from a cast that cannot be taken', async () => {
  let expire = () => {}
  // The call swaps `expire` for the function that resolves its promise with null, so the test
  // decides when the invite turns out to be gone and can check the heading before that.
  const takePendingInvite = () => new Promise<null>((resolve) => (expire = () => resolve(null)))
  standInApi({ screenShare: { takePendingInvite, setActive } })
  const { unmount, container } = render(<PresenterOverlay />)
  act(() => emit(api.screenShare.onSignal, { type: 'screen:invite', call_id: 'c', target_kind: 'display', from_display_name: '박하린' }))
  expect(screen.getByRole('heading').textContent).toBe('박하린 님의 화면')
  await act(async () => expire())
  expect(container.childElementCount).toBe(0)
  unmount()
  // An overlay that shows nothing is still subscribed; unmounting has to give that back.
  expect(listenerCount(api.screenShare.onSignal)).toBe(0)
})

test.each([
  ['#screen-share-viewer?call_id=c&mode=push', expired],
  ['#screen-share-viewer?call_id=c', '공유자 정보를 찾을 수 없습니다.'],
  ['#screen-share-viewer?from_name=x', '잘못된 공유 세션입니다.'],
])('a window of its own stays open on what it has to say: %s', async (hash, notice) => {
  location.hash = hash
  standInApi({ screenShare: { takePendingInvite: async () => null, setActive, closeViewer } })
  render(<ScreenShareViewerWindow />)
  expect(await screen.findByText(notice)).toBeTruthy()
  expect(closeViewer).not.toHaveBeenCalled()
})

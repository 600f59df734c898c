// @vitest-environment happy-dom

import { act, renderHook } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { useAppStore } from '~/foundation/store/app-store'
import { getToasts } from '~/foundation/toast/toast'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { useAddressCopy } from './use-address-copy'

/**
 * The token ends up as the last part of the expected address.
 */
const webhook = { _id: 'w1', name: 'CI', channel_slug: 'hall', token: 'abc' }

// Each case gives the result of the write, the id then marked as copied, and the toasts expected.
it.each([
  [true, 'w1', []],
  [false, null, ['복사에 실패했습니다.']],
])('marks a webhook as copied only if it was (%s)', async (ok, copiedId, notices) => {
  const writeTextToClipboard = vi.fn(async () => ({ ok }))
  standInApi({ writeTextToClipboard })
  vi.stubGlobal('isSecureContext', false)
  document.execCommand = () => false
  // The trailing slash is deliberate: the copied address must not contain a double one.
  Object.assign(useAppStore.getState(), { settings: { server_url: 'https://talk.example/' } })
  const { result } = renderHook(useAddressCopy)
  await act(() => result.current.copy(webhook))
  expect(writeTextToClipboard).toHaveBeenCalledWith('https://talk.example/api/v1/webhooks/incoming/abc')
  expect(result.current.copiedId).toBe(copiedId)
  expect(getToasts().map(({ message }) => message)).toEqual(notices)
})

// @vitest-environment happy-dom

import { expect, test, vi } from 'vitest'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { copyText } from './clipboard'

test('a host that could not copy leaves it to the browser', async () => {
  const writeText = vi.fn(async () => {})
  standInApi({ writeTextToClipboard: async () => ({ ok: false }) })
  // Outside a secure context the browser's clipboard is skipped, and `writeText` would not be
  // called.
  vi.stubGlobal('isSecureContext', true)
  vi.stubGlobal('navigator', { clipboard: { writeText } })
  expect(await copyText('주소')).toBe(true)
  expect(writeText).toHaveBeenCalledWith('주소')
})

// The host throws, the insecure context rules out the browser's clipboard, and `execCommand`
// refuses. The last way has added a textarea by then, which must be removed even though the copy
// failed.
test('with no clipboard at all the answer is no, and nothing stays on the page', async () => {
  standInApi({
    writeTextToClipboard: async () => {
      throw new Error('not available')
    },
  })
  vi.stubGlobal('isSecureContext', false)
  document.execCommand = () => false
  expect(await copyText('주소')).toBe(false)
  expect(document.querySelector('textarea')).toBeNull()
})

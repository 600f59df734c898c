/*
 * Checks that a rendered view takes over settings saved in its own window and those written by
 * another.
 */
import { act, renderHook } from '@testing-library/react'
import { expect, test } from 'vitest'
import { recordOrDefaults } from '~/platform/bridge/json-fields'
import { createPluginSettings } from './plugin-settings'

test('open views follow a change of this window and of others', () => {
  const stored = createPluginSettings('memo', recordOrDefaults({ size: 12, wide: false }))
  const { result } = renderHook(stored.useSettings)
  act(() => stored.save({ size: 14 }))
  expect(result.current).toEqual({ size: 14, wide: false })

  const key = 'plugin.memo.settings.v1'
  localStorage.setItem(key, '{"size":14,"wide":true}')
  // Browsers send `storage` only to the other windows, so the test writes the value and raises the
  // event itself.
  act(() => void window.dispatchEvent(new StorageEvent('storage', { key })))
  expect(result.current).toEqual({ size: 14, wide: true })
})

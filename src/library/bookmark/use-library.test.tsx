/*
 * Checks that a reconnect makes the hook pull the shared bookmarks again, and that one failed pull
 * does not end the attempt.
 */
import { renderHook, waitFor } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { createPluginContext } from '~/foundation/plugins/plugin-context'
import { memoryDatabase } from '~/foundation/storage/testing/memory-database'
import { emit, standInApi } from '~/platform/bridge/testing/stand-in-api'
import { manifest } from './index'
import { useBookmarkLibrary } from './use-library'

test('what colleagues shared while there was no connection comes with the next one', async () => {
  const list = vi.fn(async (): Promise<object[]> => [])
  standInApi({ plugin: { storage: memoryDatabase(), shared: { list } }, getSettings: async () => ({ user_tag: 'me' }) })
  const context = createPluginContext({ ...manifest, platforms: ['desktop'], requiresDesktopHost: true })
  const { result } = renderHook(() => useBookmarkLibrary(context))
  // The pull on opening must have asked already, or it would use up the 503 meant for the one
  // after the reconnect.
  await waitFor(() => expect(list).toHaveBeenCalledOnce())

  list.mockRejectedValueOnce(new Error('HTTP 503')).mockResolvedValue([{ key: 'bookmark:a', value: { url: 'a.example' } }])
  emit(api.onWsReconnected, {})
  // The row can only come from a further try after the 503, hence the longer wait.
  await waitFor(() => expect(result.current.bookmarks).toHaveLength(1), { timeout: 5000 })
})

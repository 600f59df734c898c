import { act, renderHook, waitFor } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { useCoEditing } from './use-co-editing'

test('what is typed during a save still counts as unsaved', async () => {
  const editRelease = vi.fn(async () => ({}))
  const get = async () => ({ versions: [] })
  standInApi({ vault: { get, editAcquire: async () => ({ ok: true, content: '가' }), editSave: async () => ({ ok: true }), editRelease } })
  const { result, unmount } = renderHook(() => useCoEditing({ fileId: 'f', onClose() {}, onChanged() {} }))
  await waitFor(() => expect(result.current.text).toBe('가'))

  act(() => result.current.write('가나'))
  await act(async () => {
    const saving = result.current.save.run()
    result.current.write('가나다')
    await saving
  })
  expect(result.current.isDirty).toBe(true)
  await act(() => result.current.save.run())
  expect(result.current.isDirty).toBe(false)

  unmount()
  expect(editRelease).toHaveBeenCalledOnce()
})

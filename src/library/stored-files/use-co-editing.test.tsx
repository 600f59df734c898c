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
    // Not awaited yet, so that the next `write` comes before the reply. This save carries '가나',
    // and '가나다' is left over as unsaved.
    const saving = result.current.save.run()
    result.current.write('가나다')
    await saving
  })
  expect(result.current.isDirty).toBe(true)
  await act(() => result.current.save.run())
  expect(result.current.isDirty).toBe(false)

  // Unmounting is what gives the lock back, once for the whole session and not once per save.
  unmount()
  expect(editRelease).toHaveBeenCalledOnce()
})

test('a window that opens a newer version takes nothing from the one that still types into the older, and offers its text', async () => {
  let version = 'v1'
  const get = async () => ({ versions: [{ id: version, version_no: 1, created_at: 1, is_current: true }] })
  standInApi({ vault: { get, editAcquire: async () => ({ ok: true, content: version }), editRelease: async () => ({}) } })
  const openWindow = async () => {
    const { result } = renderHook(() => useCoEditing({ fileId: 'g', onClose() {}, onChanged() {} }))
    await waitFor(() => expect(result.current.phase.kind).toBe('editing'))
    return result
  }
  const first = await openWindow()
  act(() => first.current.write('half a sen'))
  version = 'v2'
  const second = await openWindow()
  expect(second.current).toMatchObject({ text: 'v2', notice: { isRestored: false } })
  // The draft belongs to v1, so it is offered beside the text of v2 and not put into it.
  expect(Object.values(second.current.notice.overruled)).toEqual(['half a sen'])
  act(() => second.current.write('v2 and more'))
  // Ends the draft of v2 alone. That the one of v1 outlives it is shown by the last window.
  act(() => second.current.notice.end())
  expect(first.current.text).toBe('half a sen')

  version = 'v1'
  expect((await openWindow()).current).toMatchObject({ text: 'half a sen', notice: { isRestored: true } })
})

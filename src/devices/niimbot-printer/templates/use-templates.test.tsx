import { act, cleanup, renderHook, waitFor } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import { createPluginContext } from '~/foundation/plugins/plugin-context'
import { memoryDatabase } from '~/foundation/storage/testing/memory-database'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { saveTemplate } from '../../labels/store/templates'
import { manifest } from '..'
import { useTemplates } from './use-templates'

const blank = { width_mm: 40, height_mm: 14, elements: [] }
const corrected = { ...blank, elements: [{ id: 'a', type: 'line' as const, x: 0, y: 0, x2: 40, y2: 14, stroke: 1 }] }

/**
 * Shared by the tests in this file. The first one expects exactly two templates at its end, so it
 * needs a storage that starts without any.
 */
const storage = memoryDatabase()

async function openTemplates(...names: string[]) {
  standInApi({ plugin: { storage, service: vi.fn() } })
  for (const name of names) await saveTemplate(undefined, name, blank)
  const context = createPluginContext({ ...manifest, platforms: ['desktop'], requiresDesktopHost: true })
  const { result } = renderHook(() => useTemplates(context))
  // The hook opens a template by itself once the list has loaded, so a selected one means that
  // loading is over.
  await waitFor(() => expect(result.current.selected).toBeTruthy())
  return result
}

afterEach(() => {
  cleanup()
  vi.useRealTimers()
})

test('what is printed or duplicated while a correction is being saved is the corrected label', async () => {
  const result = await openTemplates('자산')
  const { selected, saveTemplateScene, whenSaved, duplicate } = result.current
  if (!selected) throw new Error('A template is open')
  await act(async () => {
    // Not awaited here, so that the duplicate and whenSaved are asked for while the save is still
    // under way.
    const saving = saveTemplateScene(corrected)
    // Hands over the template as it was before the correction; the copy is right only if the
    // stored one is read again after the save.
    duplicate(selected)
    expect(JSON.parse((await whenSaved(selected)).scene_json)).toEqual(corrected)
    await saving
  })
  await waitFor(() => expect(result.current.templates).toHaveLength(2))
  for (const { scene_json } of result.current.templates) expect(JSON.parse(scene_json)).toEqual(corrected)
})

test('a label that is corrected in place stays there, since the press that ends the correction is meant for a row', async () => {
  const result = await openTemplates('자산', '케이블')
  const ids = () => result.current.templates.map(({ id }) => id)
  const shown = ids()
  // The last row is corrected, so that a move up the list would show in the order of the ids.
  act(() => result.current.select(shown.at(-1)))
  // Moves the date on, so that the corrected label gets a later time of change than the others.
  vi.setSystemTime(Date.now() + 1000)
  await act(() => result.current.saveTemplateScene(corrected))
  expect(JSON.parse(result.current.selected?.scene_json ?? '')).toEqual(corrected)
  expect(ids()).toEqual(shown)
})

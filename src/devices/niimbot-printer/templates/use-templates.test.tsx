import { act, cleanup, renderHook, waitFor } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import { createPluginContext } from '~/foundation/plugins/plugin-context'
import { memoryDatabase } from '~/foundation/storage/testing/memory-database'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { saveTemplate } from '../../labels/store/templates'
import { manifest } from '..'
import { useTemplates } from './use-templates'

afterEach(cleanup)

test('what is printed or duplicated while a correction is being saved is the corrected label', async () => {
  standInApi({ plugin: { storage: memoryDatabase(), service: vi.fn() } })
  const scene = { width_mm: 40, height_mm: 14, elements: [] }
  await saveTemplate(undefined, '자산', scene)
  const context = createPluginContext({ ...manifest, platforms: ['desktop'], requiresDesktopHost: true })
  const { result } = renderHook(() => useTemplates(context))
  await waitFor(() => expect(result.current.selected).toBeTruthy())

  const { selected, saveTemplateScene, whenSaved, duplicate } = result.current
  if (!selected) throw new Error('A template is open')
  const line = { id: 'a', type: 'line' as const, x: 0, y: 0, x2: 40, y2: 14, stroke: 1 }
  await act(async () => {
    const saving = saveTemplateScene({ ...scene, elements: [line] })
    duplicate(selected)
    expect(JSON.parse((await whenSaved(selected)).scene_json)).toMatchObject({ elements: [{ id: 'a' }] })
    await saving
  })
  await waitFor(() => expect(result.current.templates).toHaveLength(2))
  for (const { scene_json } of result.current.templates) expect(JSON.parse(scene_json)).toMatchObject({ elements: [{ id: 'a' }] })
})

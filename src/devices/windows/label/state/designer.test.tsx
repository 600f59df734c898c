/*
 * Tests for the label designer, from reading the address and the pure undo steps up to the hook
 * that saves. The hook tests run against an in-memory database and a mocked service call, and
 * change templates behind the designer's back to see that both sides' edits survive. Calls that
 * set state go through `act`, and a test waits for `settle` before it looks at what a save left
 * behind.
 */
import { act, renderHook } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { memoryDatabase } from '~/foundation/storage/testing/memory-database'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { newLabelScene, parseLabelScene } from '../../../labels/scene/label-scene'
import { changeTemplateScene, listTemplates, removeTemplate } from '../../../labels/store/templates'
import { add, openScene, redo, resizeLabel, undo } from './designer-state'
import { defaultLabelName, readLabelEditorParams } from './editor-params'
import { takeUnsaved } from './unsaved-label'
import { useDesigner } from './use-designer'

test('the address says what to open, and stands in for what it leaves out', () => {
  expect(readLabelEditorParams('#niimbot-editor?w=50&h=30&model=B21')).toMatchObject({ width_mm: 50, height_mm: 30, model: 'B21' })
  expect(readLabelEditorParams('#niimbot-editor?template_id=7')).toMatchObject({ templateId: 7, width_mm: 12, height_mm: 40, name: '' })
  // Months count from 0 in `Date`, so 2 is March.
  expect(defaultLabelName(new Date(2026, 2, 7, 9, 5))).toBe('라벨 03/07 09:05')
})

// 101 additions leave 100 undo steps, as the oldest one, with the empty scene, is dropped. Undoing
// 150 times therefore stops at one element, and the surplus calls change nothing.
test('the last hundred steps can be taken back, and a new one ends what was taken back', () => {
  let state = openScene(newLabelScene())
  for (let step = 0; step < 101; step++) state = add(state, 'text')
  for (let step = 0; step < 150; step++) state = undo(state)
  expect(state.scene.elements).toHaveLength(1)
  expect(redo(state).scene.elements).toHaveLength(2)
  state = resizeLabel(state, 30, 12)
  // Resizing emptied the redo list, so `redo` returns the very same state, which `toBe` checks by
  // identity.
  expect(redo(state).scene).toBe(state.scene)
  expect(undo(state).scene).toMatchObject({ width_mm: 40 })
})

const storage = memoryDatabase()

/** Labels can't be drawn here, so they are saved without a picture. */
function openDesigner() {
  // Handed back so that a test can look at its calls or let one fail.
  const service = vi.fn(async () => undefined)
  standInApi({ plugin: { storage, service } })
  vi.spyOn(console, 'error').mockImplementation(() => undefined)
  // Without a template id, the first save has to create the template.
  const opened = { templateId: undefined, name: '새것', scene: newLabelScene() }
  const { result } = renderHook(() => useDesigner(opened))
  // A save that prints waits half a second for the label tool.
  const settle = () => vi.waitFor(() => expect(result.current.isSaving).toBe(false), 5000)
  return { result, service, settle }
}

test('two saves at once make one template; one that was deleted meanwhile comes back under its id', async () => {
  const { result, service, settle } = openDesigner()
  act(() => result.current.add('rect'))
  expect(result.current.isUnsaved).toBe(true)
  // The first save takes the name '새것' from this render. The blank name set right after it is what
  // the second save finds, and it falls back to the default name with date and time.
  act(() => {
    result.current.save()
    result.current.rename('  ')
  })
  // Needs its own `act`: `result.current` has to come from a new render, or `save` would still see
  // the old name. It waits its turn behind the first save and then finds the id which that one
  // stored.
  act(() => result.current.save())
  await settle()
  expect(await listTemplates()).toMatchObject([{ id: 1, name: expect.stringMatching(/^라벨 \d\d/), width_mm: 40 }])
  expect(result.current).toMatchObject({ isUnsaved: false, name: expect.stringMatching(/^라벨 /) })

  // The designer still holds id 1, so saving again writes under that id instead of making a second
  // template.
  await removeTemplate(1)
  act(() => result.current.save(true))
  await settle()
  expect(await listTemplates()).toMatchObject([{ id: 1 }])
  expect(service).toHaveBeenLastCalledWith('niimbot-printer', 'notify-change', { kind: 'saved', templateId: 1, autoPrint: true })
})

test('a save keeps what was corrected in the label tool meanwhile', async () => {
  const { result, settle } = openDesigner()
  act(() => result.current.add('text'))
  act(() => result.current.save())
  await settle()
  const [template] = await listTemplates()
  const stored = parseLabelScene(template?.scene_json ?? '')
  // Stands for a correction made elsewhere: the stored scene now differs from the one this window
  // last saved.
  await changeTemplateScene(template?.id ?? 0, { ...stored, elements: stored.elements.map((element) => ({ ...element, text: 'A-2418' })) })

  // Both sides have changed by now, the text in the store and the line here, so the save must
  // merge them and not overwrite one with the other.
  act(() => result.current.add('line'))
  act(() => result.current.save())
  await settle()
  const elements = [{ type: 'text', text: 'A-2418' }, { type: 'line' }]
  expect(parseLabelScene((await listTemplates())[0]?.scene_json ?? '')).toMatchObject({ elements })
  // The merged scene also has to reach the open designer, which would otherwise show the old text
  // and count as unsaved.
  expect(result.current).toMatchObject({ isUnsaved: false, scene: { elements } })
})

test('what was changed during a save is still unsaved after it, and a failed save says why', async () => {
  const { result, service, settle } = openDesigner()
  act(() => result.current.save())
  // The running save holds the scene from before this line. When it ends, the baseline has no
  // line, so the comparison marks the label as unsaved again.
  act(() => result.current.add('line'))
  await settle()
  expect(result.current.isUnsaved).toBe(true)

  // Fails a single call; the later ones resolve again.
  service.mockRejectedValueOnce(new Error('저장 공간이 없습니다'))
  act(() => result.current.save())
  await settle()
  expect(result.current).toMatchObject({ isUnsaved: true, saveError: '저장 공간이 없습니다' })
  // Renaming clears the message of the failed save.
  act(() => result.current.rename('다른 이름'))
  expect(result.current.saveError).toBe('')
})

test('a window that closes with an unsaved label hands it to the next one, with what was corrected elsewhere meanwhile', async () => {
  const { result, settle } = openDesigner()
  act(() => result.current.add('text'))
  act(() => result.current.save())
  await settle()
  const [template] = await listTemplates()
  const saved = parseLabelScene(template?.scene_json ?? '')
  // What the next window would read from the store: the saved scene with its text corrected
  // meanwhile.
  const now = { name: '새것', scene: { ...saved, elements: saved.elements.map((element) => ({ ...element, text: 'A-2418' })) } }
  act(() => result.current.add('line'))
  // Leaving the page makes the designer keep its unsaved scene together with the saved one it was
  // based on, and the merge needs both.
  window.dispatchEvent(new Event('pagehide'))
  expect(takeUnsaved(template?.id, now)).toMatchObject({ scene: { elements: [{ text: 'A-2418' }, { type: 'line' }] } })
  // Taking the draft also ends it, so a second window does not get it again.
  expect(takeUnsaved(template?.id, now)).toBeUndefined()
})

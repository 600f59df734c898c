/*
 * Drives the rendered editor through its labelled buttons, the drawing surface and the text field,
 * and checks what reaches the callbacks. `open` renders it with one arrow unless a test passes its
 * own shapes. Each test then chooses the text tool and presses on the surface, which puts up the
 * field that the following steps type into.
 */
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import type { AnnotationShape } from '~/platform/bridge/records'
import { AnnotationEditor, type AnnotationEditorProps } from './AnnotationEditor'

afterEach(cleanup)

/**
 * Its colour and width equal the ones a new editor starts with, so the text typed later comes out
 * in the same red.
 */
const arrow: AnnotationShape = { type: 'arrow', start: { x: 1, y: 1 }, end: { x: 90, y: 1 }, color: '#ef4444', width: 4 }
/**
 * The editor ignores a press that is not primary, or a mouse press with another button than 0.
 */
const press = { isPrimary: true, pointerType: 'mouse', button: 0, pointerId: 1 }

/** A surface of 800 pixels, shown at half its size 20 pixels from the corner of the page. */
function open(props: Partial<AnnotationEditorProps>) {
  // The editor works out surface pixels from this rectangle, and the factor is 800 / 400 = 2
  // across and 600 / 300 = 2 down.
  vi.spyOn(HTMLCanvasElement.prototype, 'getBoundingClientRect').mockReturnValue(new DOMRect(20, 20, 400, 300))
  // The editor captures the pointer before it begins a shape or text, so the method must exist for
  // a press to get that far.
  HTMLCanvasElement.prototype.setPointerCapture = () => {}
  render(<AnnotationEditor pngBase64="" width={800} height={600} initialShapes={[arrow]} onCancel={() => {}} {...props} />)
  return screen.getByLabelText('그림')
}

test('hands over the marks alone, with the text still being typed, and waits', async () => {
  let endSave = () => {}
  const onSaveVector = vi.fn(() => new Promise<void>((resolve) => (endSave = resolve)))
  const onSave = vi.fn()
  const surface = open({ onSaveVector, onSave })
  fireEvent.click(screen.getByRole('tab', { name: '텍스트' }))
  // Lands at (120 - 20) * 2 = 200 and (70 - 20) * 2 = 100 on the surface.
  fireEvent.pointerDown(surface, { ...press, clientX: 120, clientY: 70 })
  fireEvent.change(screen.getByPlaceholderText('텍스트…'), { target: { value: '여기' } })
  fireEvent.click(screen.getByRole('button', { name: '완료' }))
  // The text was never committed with Enter: finishing ends it first. Its size is 6 times the
  // stroke width of 4.
  expect(onSaveVector).toHaveBeenCalledExactlyOnceWith([
    arrow,
    { type: 'text', pos: { x: 200, y: 100 }, text: '여기', color: '#ef4444', fontSize: 24 },
  ])
  expect(screen.getByRole('button', { name: '저장 중…' })).toHaveProperty('disabled', true)
  // Settling the promise inside `act` lets the editor render its idle state before the button is
  // looked up again.
  await act(async () => endSave())
  expect(screen.getByRole('button', { name: '완료' })).toHaveProperty('disabled', false)
  expect(onSave).not.toHaveBeenCalled()
})

test('Enter within a Korean syllable does not end the text; Escape gives it up', () => {
  const onSaveVector = vi.fn()
  const surface = open({ onSaveVector, initialShapes: [] })
  fireEvent.click(screen.getByRole('tab', { name: '텍스트' }))
  fireEvent.pointerDown(surface, { ...press, clientX: 120, clientY: 70 })
  const field = screen.getByPlaceholderText('텍스트…')
  fireEvent.change(field, { target: { value: '여' } })
  fireEvent.keyDown(field, { key: 'Enter', isComposing: true })
  // Safari's, which comes after the syllable.
  fireEvent.keyDown(field, { key: 'Enter', keyCode: 229 })
  expect(field.isConnected).toBe(true)
  fireEvent.keyDown(field, { key: 'Escape' })
  expect(field.isConnected).toBe(false)
  // An empty list shows that the dismissed syllable was dropped, not committed.
  fireEvent.click(screen.getByRole('button', { name: '완료' }))
  expect(onSaveVector).toHaveBeenCalledWith([])
})

test('tells of each change, with the text still being typed', () => {
  const onShapesChange = vi.fn()
  const surface = open({ onShapesChange })
  fireEvent.click(screen.getByRole('tab', { name: '텍스트' }))
  fireEvent.pointerDown(surface, { ...press, clientX: 120, clientY: 70 })
  fireEvent.change(screen.getByPlaceholderText('텍스트…'), { target: { value: '여기' } })
  // The report ends the text on a copy of the state, so the field stays open while the caller
  // already gets its text.
  expect(onShapesChange).toHaveBeenLastCalledWith([arrow, expect.objectContaining({ text: '여기' })])
})

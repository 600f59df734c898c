import { fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import type { AnnotationShape } from '~/platform/bridge/records'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { AttachmentAnnotator } from './AttachmentAnnotator'

/**
 * The boxes lie side by side and do not overlap: box(20) runs from x 20 to 29, box(40) from 40 to
 * 49.
 */
const box = (x: number): AnnotationShape => ({ type: 'rect', start: { x, y: 0 }, end: { x: x + 9, y: 9 }, color: '#ef4444', width: 2 })
const [opened, mine, theirs] = [box(0), box(20), box(40)]

interface StandIn {
  initialShapes: AnnotationShape[]
  onShapesChange(shapes: AnnotationShape[]): void
  onSaveVector(shapes: AnnotationShape[]): void
}

vi.mock('~/messaging/attachments/saving', () => ({ loadBytes: async () => ({ data: new Uint8Array(1), mime: 'image/png' }) }))
vi.mock('~/foundation/annotations/AnnotationEditor', () => ({
  AnnotationEditor({ initialShapes, onShapesChange, onSaveVector }: StandIn) {
    // Built from whatever initial shapes the component passes in, so the marks already on the
    // picture travel with the new one.
    const drawn = [...initialShapes, mine]
    return (
      <>
        <button type="button" onClick={() => onShapesChange(drawn)}>
          그리기
        </button>
        <button type="button" onClick={() => onSaveVector(drawn)}>
          완료
        </button>
      </>
    )
  },
}))

test('what a colleague draws on the same picture meanwhile stays', async () => {
  // The width and height must be positive, or the component would close without loading anything.
  const attachment = { url: '/uploads/a.png', name: 'a.png', mime: 'image/png', size: 1, width: 100, height: 80, annotations: [opened] }
  const saveAttachmentAnnotations = vi.fn(async () => ({}))
  standInApi({
    fetchMessages: async () => [{ id: 'm1', attachments: [{ ...attachment, annotations: [opened, theirs] }] }],
    saveAttachmentAnnotations,
  })
  const close = vi.fn()
  render(<AttachmentAnnotator messageId="m1" picture={{ attachment, index: 0 }} onClose={close} />)
  // The editor appears only after the bytes have loaded, hence findByText, which waits; the second
  // button is there by then.
  fireEvent.click(await screen.findByText('그리기'))
  fireEvent.click(screen.getByText('완료'))
  await vi.waitFor(() => expect(close).toHaveBeenCalled())
  // arrayContaining checks presence only; order and repeated boxes make no difference.
  expect(saveAttachmentAnnotations).toHaveBeenCalledWith({
    notification_id: 'm1',
    attachment_index: 0,
    annotations: expect.arrayContaining([opened, mine, theirs]),
  })
})

/*
 * Lets the user draw on an opened capture and keeps the shapes in a draft under the id of its
 * record. Every change in the editor goes to the draft, which ends when the marked copy was kept
 * or the drawing is cancelled. The screen around it can ask for that draft, or drop it, without
 * the editor being open.
 */
import { AnnotationEditor } from '~/foundation/annotations/AnnotationEditor'
import { endDraft, readDraft } from '~/foundation/drafts/drafts'
import { useDraft } from '~/foundation/drafts/use-draft'
import type { AnnotationShape } from '~/platform/bridge/records'
import type { OpenCapture } from './captures'

const marksKey = ({ record }: OpenCapture) => `capture-marks:${record.id}`

/**
 * Only undefined means that there is no draft; one that holds an empty list counts as unsaved.
 */
export const hasUnsavedMarks = (capture: OpenCapture): boolean => readDraft(marksKey(capture)) !== undefined
export const dropMarks = (capture: OpenCapture): void => endDraft(marksKey(capture))

interface CaptureAnnotatorProps {
  capture: OpenCapture
  /** Answers whether the marked copy was kept. */
  onSave(pngBase64: string): Promise<boolean>
  onCancel(): void
}

/** Draws on a capture. Marks that are not saved yet are there again when it is opened anew. */
export function CaptureAnnotator({ capture, onSave, onCancel }: CaptureAnnotatorProps) {
  const [marks, setMarks, endMarks] = useDraft<AnnotationShape[]>(marksKey(capture), [])
  const { pngBase64, record } = capture
  return (
    <AnnotationEditor
      pngBase64={pngBase64}
      width={record.width}
      height={record.height}
      initialShapes={marks}
      onShapesChange={setMarks}
      onSave={async (marked) => {
        // After a refused save the draft stays, and the marks are there for another attempt.
        if (await onSave(marked)) endMarks()
      }}
      onCancel={() => {
        endMarks()
        onCancel()
      }}
    />
  )
}

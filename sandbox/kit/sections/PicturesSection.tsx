/*
 * Loads the bundled floor plan, turns it into base64 text and then opens the annotation editor on
 * it with three marks already drawn. Saving and cancelling only show a toast; the marks are not
 * kept.
 */
import { useEffect, useState } from 'react'
import { AnnotationEditor } from '~/foundation/annotations/AnnotationEditor'
import { toBase64 } from '~/foundation/files/base64'
import { toast } from '~/foundation/toast/toast'
import type { AnnotationShape } from '~/platform/bridge/records'
import floorPlan from '../../people/files/floor-plan.webp'
import { Section, Specimen } from '../Specimen'

/**
 * Coordinates lie within the 1400 by 1000 given to the editor below, so they must be redone if
 * that size changes. The rectangle, for example, spans 340 by 200, from 780 to 1120 across and 560
 * to 760 down.
 */
const marks: AnnotationShape[] = [
  { type: 'rect', start: { x: 780, y: 560 }, end: { x: 1120, y: 760 }, color: '#ef4444', width: 8 },
  { type: 'arrow', start: { x: 560, y: 420 }, end: { x: 760, y: 580 }, color: '#ef4444', width: 8 },
  { type: 'text', pos: { x: 300, y: 420 }, text: '콘센트 추가', color: '#3b82f6', fontSize: 48 },
]

export function PicturesSection() {
  // Empty until the picture is ready. The editor is not mounted before that, so it never starts
  // without an image.
  const [picture, setPicture] = useState('')
  // The empty dependency list loads the picture on mount and not again on each render.
  useEffect(() => {
    void fetch(floorPlan)
      .then((response) => response.blob())
      .then(toBase64)
      .then(setPicture)
  }, [])
  return (
    <Section id="pictures" title="Pictures">
      <Specimen
        name="AnnotationEditor"
        from="annotations/AnnotationEditor"
        note="Draws over a picture and gives back the marks, or the picture with them. Fills its container."
        wide
      >
        <div className="h-160 overflow-hidden rounded-8 border border-line">
          {picture && (
            <AnnotationEditor
              pngBase64={picture}
              width={1400}
              height={1000}
              initialShapes={marks}
              onSaveVector={(shapes) => toast(`표시 ${shapes.length}개`, 'success')}
              onCancel={() => toast('취소', 'info')}
            />
          )}
        </div>
      </Specimen>
    </Section>
  )
}

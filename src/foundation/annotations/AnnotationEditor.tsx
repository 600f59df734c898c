import { type KeyboardEvent, type PointerEvent, useEffect, useEffectEvent, useRef, useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { toBase64 } from '~/foundation/files/base64'
import type { AnnotationShape, Point } from '~/platform/bridge/records'
import { AnnotationTextInput } from './AnnotationTextInput'
import { AnnotationChoices, AnnotationSteps } from './AnnotationToolbar'
import { drawAnnotationShape } from './draw-shape'
import {
  type AnnotationEditing,
  annotationFontSize,
  beginShape,
  endAll,
  endShape,
  endText,
  extendShape,
  redo,
  startEditing,
  undo,
} from './editing'

export interface AnnotationEditorProps {
  /** The picture's file, without the prefix of a data address. */
  pngBase64: string
  /** Pixels of the surface to draw on; the picture is stretched to them. */
  width: number
  height: number
  initialShapes?: AnnotationShape[]
  /** Hears of each change, for whoever keeps what is not saved yet. */
  onShapesChange?(shapes: AnnotationShape[]): void
  /** Takes the whole list of marks and leaves the picture as it is. */
  onSaveVector?(shapes: AnnotationShape[]): unknown
  /** Without `onSaveVector`: takes the picture with the marks drawn onto it, as a PNG in the same form. */
  onSave?(pngBase64: string): unknown
  onCancel(): void
}

/**
 * Draws arrows, boxes, text and lines over a picture. Fills its container. It waits for the save to end, and leaves it to the
 * caller to close the editor or to tell the user what went wrong.
 */
export function AnnotationEditor(props: AnnotationEditorProps) {
  const { pngBase64, width, height, initialShapes, onSaveVector, onSave, onCancel } = props
  const [editing, setEditing] = useState(() => startEditing(initialShapes ?? []))
  const picture = usePicture(pngBase64)
  const panel = useRef<HTMLDivElement>(null)
  const canvas = useRef<HTMLCanvasElement>(null)
  const { shapes, undone, draft, entry } = editing

  const keep = useEffectEvent((now: AnnotationEditing) => props.onShapesChange?.(endText(now).shapes))
  useEffect(() => keep(editing), [editing])

  useEffect(() => panel.current?.focus({ preventScroll: true }), [])
  useEffect(() => {
    if (canvas.current && picture) drawSurface(canvas.current, picture, draft ? [...shapes, draft] : shapes)
  }, [picture, shapes, draft])

  /** The keys are the editor's again. */
  const leaveText = (step: typeof endText) => {
    setEditing(step)
    panel.current?.focus({ preventScroll: true })
  }

  const onPointerDown = (event: PointerEvent<HTMLCanvasElement>) => {
    if (!event.isPrimary || (event.pointerType === 'mouse' && event.button !== 0)) return
    if (entry) return leaveText(endText)
    event.currentTarget.setPointerCapture(event.pointerId)
    const at = surfacePoint(event)
    setEditing((now) => beginShape(now, at))
  }
  const onPointerMove = (event: PointerEvent<HTMLCanvasElement>) => {
    if (!draft || !event.isPrimary) return
    const to = surfacePoint(event)
    setEditing((now) => extendShape(now, to))
  }
  const onPointerEnd = (event: PointerEvent) => {
    if (event.isPrimary) setEditing(endShape)
  }

  const onKeyDown = (event: KeyboardEvent) => {
    if (event.target instanceof HTMLInputElement || !(event.ctrlKey || event.metaKey)) return
    if (event.code !== 'KeyZ' && event.code !== 'KeyY') return
    event.preventDefault()
    setEditing(event.code === 'KeyY' || event.shiftKey ? redo : undo)
  }

  const handOver = async (finished: AnnotationShape[]) => {
    if (onSaveVector || !onSave) return onSaveVector?.(finished)
    if (!canvas.current || !picture) throw new Error('canvas not ready')
    drawSurface(canvas.current, picture, finished)
    return onSave(await pngOf(canvas.current))
  }
  const { run: finish, isBusy: saving } = useAction(
    () => {
      const finished = endAll(editing)
      setEditing(finished)
      return handOver(finished.shapes)
    },
    { onFailure: (failure) => reportError(failure) },
  )

  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the keys are those of the buttons inside
    <div ref={panel} tabIndex={-1} onKeyDown={onKeyDown} className="flex h-full flex-col bg-sheet outline-none">
      <div className="flex flex-wrap items-center gap-x-4 gap-y-2 border-line border-b px-4 py-2 narrow:contents">
        <AnnotationChoices
          tool={editing.tool}
          color={editing.color}
          width={editing.width}
          onChoose={(choice) => setEditing((now) => ({ ...now, ...choice }))}
        />
        <AnnotationSteps
          canUndo={shapes.length > 0}
          canRedo={undone.length > 0}
          saving={saving}
          onUndo={() => setEditing(undo)}
          onRedo={() => setEditing(redo)}
          onCancel={onCancel}
          onDone={finish}
        />
      </div>
      <div inert={saving} className="min-h-0 flex-1 overflow-clip bg-well p-4 narrow:p-3">
        <div className="grid size-full [container-type:size] place-items-center">
          <div
            className="@container relative bg-white shadow-2"
            style={{ width: `min(${width}px, 100cqw, ${(100 * width) / height}cqh)`, aspectRatio: `${width} / ${height}` }}
          >
            <canvas
              ref={canvas}
              width={width}
              height={height}
              aria-label="그림"
              className="block size-full cursor-crosshair touch-none select-none"
              onPointerDown={onPointerDown}
              onPointerMove={onPointerMove}
              onPointerUp={onPointerEnd}
              onPointerCancel={onPointerEnd}
              // The press that opened the text field would take the focus away from it again.
              onMouseDown={(event) => entry && event.preventDefault()}
              onContextMenu={(event) => event.preventDefault()}
            />
            {entry && (
              <AnnotationTextInput
                {...entry}
                fontSize={annotationFontSize(editing.width)}
                surfaceWidth={width}
                color={editing.color}
                onChange={(text) => setEditing((now) => (now.entry ? { ...now, entry: { ...now.entry, text } } : now))}
                onCommit={() => leaveText(endText)}
                onBlur={() => setEditing(endText)}
                onDismiss={() => leaveText((now) => ({ ...now, entry: null }))}
              />
            )}
          </div>
        </div>
      </div>
      <p className="border-line border-t px-4 py-2 text-muted text-small narrow:order-2 narrow:border-0 narrow:px-3 narrow:text-center">
        도구 선택 → 드래그/클릭. 텍스트: 위치 클릭 → 입력 → Enter (Esc 취소). 완료 시 새 PNG 로 저장.
      </p>
    </div>
  )
}

function usePicture(pngBase64: string): HTMLImageElement | null {
  const [picture, setPicture] = useState<HTMLImageElement | null>(null)
  useEffect(() => {
    const image = new Image()
    image.onload = () => setPicture(image)
    image.onerror = () => console.warn('[annotate-editor] image load failed')
    // Other formats load under this label as well.
    image.src = `data:image/png;base64,${pngBase64}`
    return () => {
      image.onload = null
      image.onerror = null
    }
  }, [pngBase64])
  return picture
}

/** The surface may be shown smaller than it is. */
function surfacePoint({ currentTarget: canvas, clientX, clientY }: PointerEvent<HTMLCanvasElement>): Point {
  const shown = canvas.getBoundingClientRect()
  return { x: ((clientX - shown.left) * canvas.width) / shown.width, y: ((clientY - shown.top) * canvas.height) / shown.height }
}

function drawSurface(canvas: HTMLCanvasElement, picture: HTMLImageElement, shapes: readonly AnnotationShape[]) {
  const context = canvas.getContext('2d')
  if (!context) return
  context.clearRect(0, 0, canvas.width, canvas.height)
  context.drawImage(picture, 0, 0, canvas.width, canvas.height)
  for (const shape of shapes) drawAnnotationShape(context, shape)
}

async function pngOf(canvas: HTMLCanvasElement): Promise<string> {
  const file = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, 'image/png'))
  if (!file) throw new Error('canvas not ready')
  return toBase64(file)
}

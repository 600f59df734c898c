/*
 * Opens a picked image, lets the user move and zoom it within a square, and hands over that square
 * as a JPEG. Photo and crop share one state, which stays null until the image has loaded. Dragging
 * and the slider both go through change, which keeps the square covered, and a new state redraws
 * the canvas. Applying draws the same crop again at the output size.
 */
import { ZoomIn, ZoomOut } from 'lucide-react'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { usePointerDrag } from '~/foundation/geometry/pointer-drag'
import { Button } from '~/foundation/kit/buttons/Button'
import { Slider } from '~/foundation/kit/choices/Slider'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { toast } from '~/foundation/toast/toast'
import { avatarCropViewport, avatarOutputSize, type Crop, coveringCrop, drawCircleGuide, drawCrop, scaleRange } from './photo-crop'

interface ProfilePhotoEditorProps {
  /** An image. */
  file: File
  onCancel(): void
  /** Gets the square photo as a JPEG image. */
  onDone(photo: Blob): void
}

interface Opened {
  photo: HTMLImageElement
  crop: Crop
}

const sizeOf = ({ naturalWidth, naturalHeight }: HTMLImageElement) => ({ width: naturalWidth, height: naturalHeight })

/** Crops a picture to the square of a profile photo. */
export function ProfilePhotoEditor({ file, onCancel, onDone }: ProfilePhotoEditorProps) {
  const [opened, setOpened] = useState<Opened | null>(null)
  const canvas = useRef<HTMLCanvasElement>(null)

  // An effect event sees the latest onCancel without being a dependency, so a parent that passes a
  // new callback does not make the image load again.
  const refuse = useEffectEvent(() => {
    toast('이미지를 열 수 없습니다.', 'error')
    onCancel()
  })
  useEffect(() => {
    const address = URL.createObjectURL(file)
    const photo = new Image()
    // A scale of 0 lies below the range and is raised to the smallest one, so the photo starts
    // centred and just covers the square.
    photo.onload = () => setOpened({ photo, crop: coveringCrop(sizeOf(photo), { scale: 0, x: 0, y: 0 }) })
    photo.onerror = () => refuse()
    photo.src = address
    return () => {
      // Keeps an image that is still loading from setting state or raising the error toast after
      // the editor has closed or been given another file.
      photo.onload = photo.onerror = null
      URL.revokeObjectURL(address)
    }
  }, [file])
  useEffect(() => {
    const context = canvas.current?.getContext('2d')
    if (!context || !opened) return
    drawCrop(context, opened.photo, opened.crop, '#eef2ff')
    drawCircleGuide(context)
  }, [opened])

  const change = (crop: Crop) => opened && setOpened({ ...opened, crop: coveringCrop(sizeOf(opened.photo), crop) })
  const drag = usePointerDrag(() => {
    if (!opened) return
    // This crop stays the one from the start of the drag, so x and y have to be the whole distance
    // moved since then, not the latest step.
    const { crop } = opened
    return { onMove: ({ x, y }) => change({ ...crop, x: crop.x + x, y: crop.y + y }) }
  })
  const apply = () => {
    if (!opened) return
    // A separate canvas keeps the circle guide out of the finished photo.
    const output = document.createElement('canvas')
    output.width = output.height = avatarOutputSize
    const context = output.getContext('2d')
    if (!context) return
    // JPEG has no transparency, so see-through parts of the picture are laid on white.
    drawCrop(context, opened.photo, opened.crop, '#ffffff')
    output.toBlob((photo) => photo && onDone(photo), 'image/jpeg', 0.9)
  }

  const [smallest, largest] = opened ? scaleRange(sizeOf(opened.photo)) : [1, 1]
  // The ratio is rounded up to a whole number: 1.25 becomes 2, which gives 560 pixels shown at a
  // width of 280.
  const pixels = avatarCropViewport * Math.ceil(devicePixelRatio)
  return (
    <Modal
      open
      onClose={onCancel}
      title="프로필 사진 편집"
      size="sm"
      footer={
        <>
          <Button onClick={onCancel}>취소</Button>
          <Button variant="primary" disabled={!opened} onClick={apply}>
            적용
          </Button>
        </>
      }
    >
      <div className="flex flex-col items-center gap-3">
        <canvas
          ref={canvas}
          width={pixels}
          height={pixels}
          style={{ width: avatarCropViewport, height: avatarCropViewport }}
          className="cursor-grab touch-none rounded-8 bg-indigo-50 active:cursor-grabbing"
          {...drag}
        />
        <p className="text-muted text-small">드래그로 위치 이동 · 슬라이더로 확대</p>
        <div className="flex w-70 items-center gap-2.5 text-soft">
          <ZoomOut size={16} />
          <Slider
            aria-label="확대"
            min={smallest}
            max={largest}
            step={0.001}
            disabled={!opened}
            value={opened?.crop.scale ?? 1}
            onChange={(scale) => opened && change({ ...opened.crop, scale })}
            className="flex-1"
          />
          <ZoomIn size={16} />
        </div>
      </div>
    </Modal>
  )
}

/*
 * Property panel part for a picture element: a button that picks or replaces the picture, a
 * threshold field and a toggle that inverts it. A chosen file becomes a data URL, is loaded once
 * to learn its size, and then goes to `onChange` inside a copy of the element. The element itself
 * is never changed in place.
 */
import { ImagePlus } from 'lucide-react'
import { useAction } from '~/foundation/async/use-action'
import { chooseFiles } from '~/foundation/files/choose-files'
import { Button } from '~/foundation/kit/buttons/Button'
import { ToggleButton } from '~/foundation/kit/buttons/ToggleButton'
import { blobToDataUrl, loadLabelImage } from '../../../labels/drawing/canvas'
import { noPicture } from '../../../labels/scene/elements'
import type { ImageElement } from '../../../labels/scene/label-scene'
import { ClampedNumberField } from './ClampedNumberField'
import { PropertySection, type SectionProps } from './PropertySection'

/** The first picture gets its own proportions within the box that stood for it; what replaces it takes its place. */
async function withPicture(element: ImageElement, file: File): Promise<ImageElement> {
  const dataUrl = await blobToDataUrl(file)
  // A picture that can't be read would keep the whole label from being drawn.
  const { naturalWidth, naturalHeight } = await loadLabelImage(dataUrl)
  // A replacement keeps `w` and `h` as they are, and so does a picture that reports no size, since
  // dividing by zero below would give an infinite scale.
  if (element.dataUrl !== noPicture || !naturalWidth || !naturalHeight) return { ...element, dataUrl }
  // The smaller ratio keeps both sides inside the box: 400×400 pixels in a 20×10 box give
  // min(0.05, 0.025) = 0.025, so the element becomes 10×10.
  const scale = Math.min(element.w / naturalWidth, element.h / naturalHeight)
  return { ...element, dataUrl, w: naturalWidth * scale, h: naturalHeight * scale }
}

export function ImageSection({ element, onChange }: SectionProps<ImageElement>) {
  const choose = useAction(
    async () => {
      const [file] = await chooseFiles({ accept: 'image/*' })
      // Without a chosen file, or when reading or loading it rejects, `onChange` is not called and
      // the element stays as it was.
      if (file) onChange(await withPicture(element, file))
    },
    { inline: true },
  )
  return (
    <PropertySection title="이미지">
      <Button className="w-full" icon={<ImagePlus size={14} />} busy={choose.isBusy} onClick={() => void choose.run()}>
        {element.dataUrl === noPicture ? '이미지 선택…' : '이미지 교체…'}
      </Button>
      {choose.error && (
        <p role="alert" className="text-rose-700 text-small">
          {choose.error}
        </p>
      )}
      <ClampedNumberField
        label="임계값 (0~255)"
        min={0}
        max={255}
        step={1}
        value={element.threshold}
        onChange={(threshold) => onChange({ ...element, threshold })}
      />
      <ToggleButton pressed={element.invert} onClick={() => onChange({ ...element, invert: !element.invert })}>
        명암 반전
      </ToggleButton>
    </PropertySection>
  )
}

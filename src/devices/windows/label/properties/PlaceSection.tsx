/*
 * Fields for where an element lies on the label and how large it is, in millimetres. The label's
 * own size sets the upper limits, so they follow when the label is resized. A line is edited by
 * its two ends, a QR code by one side length, and the other kinds by width and height. Each field
 * hands on a full copy of the element with one number replaced.
 */
import type { LabelElement, LabelScene } from '../../../labels/scene/label-scene'
import { ClampedNumberField } from './ClampedNumberField'
import { PropertySection, type SectionProps } from './PropertySection'

interface PlaceSectionProps extends SectionProps<LabelElement> {
  scene: LabelScene
}

export function PlaceSection({ element, scene, onChange }: PlaceSectionProps) {
  const { width_mm, height_mm } = scene
  const across = { min: 0, max: width_mm, step: 0.5 }
  const down = { min: 0, max: height_mm, step: 0.5 }
  // Returning early for a line also narrows the type: below, `element` is a kind with either
  // `size` or `w` and `h`.
  if (element.type === 'line') {
    return (
      <PropertySection title="위치 (mm)">
        <div className="grid grid-cols-2 gap-2">
          <ClampedNumberField label="x1" {...across} value={element.x} onChange={(x) => onChange({ ...element, x })} />
          <ClampedNumberField label="y1" {...down} value={element.y} onChange={(y) => onChange({ ...element, y })} />
          <ClampedNumberField label="x2" {...across} value={element.x2} onChange={(x2) => onChange({ ...element, x2 })} />
          <ClampedNumberField label="y2" {...down} value={element.y2} onChange={(y2) => onChange({ ...element, y2 })} />
        </div>
      </PropertySection>
    )
  }
  // A QR code is square, so the shorter side of the label limits it: at most 12 on a 40×12 label.
  // For width and height, `min={0.5}` must stand after the spread, or the 0 from `across` and
  // `down` would win and allow an element without extent.
  return (
    <PropertySection title="위치·크기 (mm)">
      <div className="grid grid-cols-2 gap-2">
        <ClampedNumberField label="X" {...across} value={element.x} onChange={(x) => onChange({ ...element, x })} />
        <ClampedNumberField label="Y" {...down} value={element.y} onChange={(y) => onChange({ ...element, y })} />
        {element.type === 'qr' ? (
          <ClampedNumberField
            label="크기"
            min={2}
            max={Math.min(width_mm, height_mm)}
            step={0.5}
            value={element.size}
            onChange={(size) => onChange({ ...element, size })}
          />
        ) : (
          <>
            <ClampedNumberField label="너비" {...across} min={0.5} value={element.w} onChange={(w) => onChange({ ...element, w })} />
            <ClampedNumberField label="높이" {...down} min={0.5} value={element.h} onChange={(h) => onChange({ ...element, h })} />
          </>
        )}
      </div>
    </PropertySection>
  )
}

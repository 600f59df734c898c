/*
 * Property sections for QR codes, rectangles and lines. Each one reads its values straight from
 * the element and answers an edit with a changed copy through `onChange`, so none of them holds
 * state of its own.
 */
import { ToggleButton } from '~/foundation/kit/buttons/ToggleButton'
import { Field } from '~/foundation/kit/fields/Field'
import { fitsQrCode, tooLongForQrCode } from '../../../labels/drawing/draw-element'
import type { LineElement, QrElement, RectElement } from '../../../labels/scene/label-scene'
import { ClampedNumberField } from './ClampedNumberField'
import { PropertySection, type SectionProps } from './PropertySection'
import { SegmentedChoice } from './SegmentedChoice'

/** How much of the code may be damaged. */
const corrections = [
  { value: 'L', label: 'L 7%' },
  { value: 'M', label: 'M 15%' },
  { value: 'Q', label: 'Q 25%' },
  { value: 'H', label: 'H 30%' },
] as const

/**
 * Text that does not fit is still stored, and the field shows the error beside it. The check takes
 * the whole element because the correction level counts too: a higher level leaves less room for
 * data, so changing it can bring up or clear the error while the text stays the same.
 */
export function QrSection({ element, onChange }: SectionProps<QrElement>) {
  return (
    <PropertySection title="QR 데이터">
      <Field error={fitsQrCode(element) ? undefined : tooLongForQrCode}>
        {(attributes) => (
          <textarea
            {...attributes}
            aria-label="QR 데이터"
            rows={3}
            placeholder="https://… 또는 텍스트"
            value={element.data}
            onChange={({ target }) => onChange({ ...element, data: target.value })}
            className="field field-tall font-mono text-[0.92em]"
          />
        )}
      </Field>
      <SegmentedChoice
        label="오류복원"
        options={corrections}
        value={element.errorCorrection}
        onChange={(errorCorrection) => onChange({ ...element, errorCorrection })}
      />
    </PropertySection>
  )
}

/**
 * The border may go down to 0, which leaves a filled rectangle without an outline. Border and fill
 * are set independently of each other.
 */
export function RectSection({ element, onChange }: SectionProps<RectElement>) {
  const { stroke, fill } = element
  return (
    <PropertySection title="모양">
      <ClampedNumberField
        label="테두리 (mm)"
        min={0}
        max={5}
        step={0.1}
        value={stroke}
        onChange={(width) => onChange({ ...element, stroke: width })}
      />
      <ToggleButton pressed={fill} onClick={() => onChange({ ...element, fill: !fill })}>
        채우기
      </ToggleButton>
    </PropertySection>
  )
}

/**
 * The thickness starts at 0.1 and not at 0 as for a rectangle's border: a line consists of nothing
 * but its stroke, so 0 would leave nothing to see.
 */
export function LineSection({ element, onChange }: SectionProps<LineElement>) {
  return (
    <PropertySection title="선">
      <ClampedNumberField
        label="두께 (mm)"
        min={0.1}
        max={5}
        step={0.1}
        value={element.stroke}
        onChange={(stroke) => onChange({ ...element, stroke })}
      />
    </PropertySection>
  )
}

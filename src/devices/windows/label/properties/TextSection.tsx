/*
 * Property sections for a text element: its words, then font, size, alignment, weight, slant and
 * rotation. Every control goes through one small helper that lays the changed fields over the
 * current element and passes the result to `onChange`. The choices offered are fixed lists
 * declared above the component.
 */
import { ToggleButton } from '~/foundation/kit/buttons/ToggleButton'
import { optionsOf } from '~/foundation/kit/fields/options'
import { SelectField } from '~/foundation/kit/fields/SelectField'
import { TextArea } from '~/foundation/kit/fields/TextArea'
import type { TextElement } from '../../../labels/scene/label-scene'
import { ClampedNumberField } from './ClampedNumberField'
import { PropertySection, type SectionProps } from './PropertySection'
import { SegmentedChoice } from './SegmentedChoice'

/**
 * Each value is a CSS font list that is stored in the element as it stands. The select finds the
 * current option by comparing the whole string, so rewording a value here would leave elements
 * that hold the old one without a matching option.
 */
const fontFamilies = [
  { value: 'sans-serif', label: '기본 (sans-serif)' },
  { value: "'Apple SD Gothic Neo', 'Malgun Gothic', sans-serif", label: '한글 산세리프' },
  { value: 'serif', label: 'Serif' },
  { value: 'monospace', label: 'Monospace' },
]
/**
 * `as const` keeps the values as literal types. Otherwise `chosen` would be a plain string, which
 * is too wide for a field that takes these alignments.
 */
const aligns = [
  { value: 'left', label: 'L' },
  { value: 'center', label: 'C' },
  { value: 'right', label: 'R' },
] as const
/**
 * The values stay numbers, and `SegmentedChoice` hands a number back, so 90 is stored as 90 while
 * its label reads "90°".
 */
const rotations = [0, 90, 180, 270].map((value) => ({ value, label: `${value}°` }))

export function TextSection({ element, onChange }: SectionProps<TextElement>) {
  // Builds on the element of the current render, so fields that are not named keep their values.
  const change = (fields: Partial<TextElement>) => onChange({ ...element, ...fields })
  // An empty `fontFamily` is shown as sans-serif below, but nothing is written to the element
  // until a font is picked.
  const { text, fontFamily, fontSize, align, bold, italic, rotation } = element
  return (
    <>
      <PropertySection title="텍스트">
        <TextArea
          aria-label="텍스트"
          rows={3}
          placeholder="라벨 텍스트…"
          value={text}
          onChange={({ target }) => change({ text: target.value })}
        />
      </PropertySection>
      <PropertySection title="글꼴">
        <SelectField
          aria-label="글꼴"
          className="w-full"
          value={fontFamily || 'sans-serif'}
          onChange={({ target }) => change({ fontFamily: target.value })}
        >
          {optionsOf(fontFamilies.map(({ value, label }) => [value, label]))}
        </SelectField>
        <div className="grid grid-cols-2 gap-2">
          <ClampedNumberField
            label="크기(pt)"
            min={4}
            max={120}
            step={1}
            value={fontSize}
            onChange={(size) => change({ fontSize: size })}
          />
          <SegmentedChoice label="정렬" options={aligns} value={align} onChange={(chosen) => change({ align: chosen })} />
        </div>
        <div className="flex gap-2">
          <ToggleButton pressed={bold} onClick={() => change({ bold: !bold })}>
            굵게
          </ToggleButton>
          <ToggleButton pressed={italic} onClick={() => change({ italic: !italic })}>
            기울임
          </ToggleButton>
        </div>
        <SegmentedChoice label="회전" options={rotations} value={rotation} onChange={(chosen) => change({ rotation: chosen })} />
      </PropertySection>
    </>
  )
}

/*
 * Draws the strip below the canvas: the number of elements, the label's size in dots, the
 * black-and-white preview controls and a reminder of the shortcuts. It keeps no state of its own.
 * The preview comes in as a prop, and a change goes out through onPreview as a whole new
 * PrintPreview, which the owner hands back on the next render.
 */
import { Contrast } from 'lucide-react'
import { ToggleButton } from '~/foundation/kit/buttons/ToggleButton'
import { optionsOf } from '~/foundation/kit/fields/options'
import { SelectField } from '~/foundation/kit/fields/SelectField'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { type DitherMethod, ditherLabels, ditherMethods } from '../../labels/drawing/dither'
import { labelDots } from '../../labels/drawing/render'
import type { LabelScene } from '../../labels/scene/label-scene'

/** Whether the label is shown as it will be printed, and by which method. */
export interface PrintPreview {
  isOn: boolean
  method: DitherMethod
}

interface DesignerFooterProps {
  scene: LabelScene
  preview: PrintPreview
  onPreview(preview: PrintPreview): void
}

export function DesignerFooter({ scene, preview, onPreview }: DesignerFooterProps) {
  const { width, height } = labelDots(scene)
  const { isOn, method } = preview
  // Switching the preview sends the method along, so turning it off and on again keeps the last
  // choice. The select is read by selectedIndex, so its options must stay in the order of
  // ditherMethods. An index of -1 finds no method and leaves the current one.
  return (
    <footer className="flex h-11 shrink-0 items-center gap-2 border-line border-t bg-sheet px-4 text-muted text-small">
      <span>{scene.elements.length}요소</span>
      <span aria-hidden="true">·</span>
      <span>
        {width}×{height}px @ 203dpi
      </span>
      <div className="ml-auto flex items-center gap-2">
        <ToggleButton pressed={isOn} {...tooltip('인쇄 결과 (흑백 변환 적용) 미리보기')} onClick={() => onPreview({ isOn: !isOn, method })}>
          <Contrast size={14} />
          흑백 미리보기
        </ToggleButton>
        {isOn && (
          <SelectField
            aria-label="흑백 처리"
            value={method}
            onChange={({ target }) => onPreview({ isOn, method: ditherMethods[target.selectedIndex] ?? method })}
          >
            {optionsOf(ditherMethods.map((name) => [name, ditherLabels[name]]))}
          </SelectField>
        )}
        <span aria-hidden="true">·</span>
        <span>⌘S · ⌘Z · Del</span>
      </div>
    </footer>
  )
}

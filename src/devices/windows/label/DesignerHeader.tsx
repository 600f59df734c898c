/*
 * Draws the top bar of the designer, where the label is named, resized, saved, printed and closed.
 * Name and size go straight to the designer, whose new scene and name come back on the next
 * render. The model only decides which sizes are offered and how they are captioned. Saving and
 * printing share one save function, and its state shows as an error, an unsaved note or a busy
 * button.
 */
import { Printer, X } from 'lucide-react'
import { Button } from '~/foundation/kit/buttons/Button'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { askConfirmation } from '~/foundation/kit/dialogs/prompts'
import { SelectField } from '~/foundation/kit/fields/SelectField'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { isKnownModel, modelSpec } from '../../labels/printer-models'
import type { LabelScene } from '../../labels/scene/label-scene'
import type { Designer } from './state/use-designer'

interface DesignerHeaderProps {
  designer: Designer
  model: string | undefined
}

export function DesignerHeader({ designer, model }: DesignerHeaderProps) {
  const { name, isSaving, saveError, isUnsaved, save } = designer
  async function closeWindow() {
    // Without unsaved changes nothing is asked. A refusal returns before giveUp, so the window and
    // the work stay as they are.
    if (isUnsaved && !(await askConfirmation({ title: '저장하지 않은 변경이 있습니다. 닫을까요?' }))) return
    designer.giveUp()
    // Closing waits for a later task, so whatever giveUp does synchronously is done before the
    // window goes.
    setTimeout(() => window.close())
  }
  const close = (
    <IconButton label="닫기" onClick={() => void closeWindow()}>
      <X />
    </IconButton>
  )
  // The header is a drag region for the window, so its direct children opt out to receive clicks.
  // Both buttons call save through an arrow function: handed over directly, save would get the
  // click event as the argument that asks for printing.
  return (
    <header className="flex h-11 shrink-0 items-center gap-2 border-line border-b bg-sheet px-2 [-webkit-app-region:drag] *:[-webkit-app-region:no-drag]">
      {close}
      <input
        aria-label="라벨 이름"
        placeholder="라벨 이름…"
        value={name}
        onChange={({ target }) => designer.rename(target.value)}
        className="h-7.5 min-w-0 max-w-70 flex-1 truncate rounded-6 px-2 font-semibold text-ink text-reading outline-none transition-colors hover:bg-hover focus:bg-hover"
      />
      <LabelSizeSelect scene={designer.scene} model={model} onResize={designer.resizeLabel} />
      <div role="status" className="ml-auto flex min-w-0 justify-end text-small">
        {saveError ? (
          <span className="max-w-65 truncate text-rose-700" {...tooltip(saveError)}>
            {saveError}
          </span>
        ) : (
          isUnsaved && <span className="shrink-0 text-muted">저장 안 됨</span>
        )}
      </div>
      <Button busy={isSaving} {...tooltip('저장 (⌘S)')} onClick={() => save()}>
        저장
      </Button>
      <Button
        variant="primary"
        icon={<Printer size={14} />}
        disabled={isSaving}
        {...tooltip('저장 후 즉시 인쇄')}
        onClick={() => save(true)}
      >
        인쇄
      </Button>
      {close}
    </header>
  )
}

interface LabelSizeSelectProps {
  scene: LabelScene
  model: string | undefined
  onResize(width_mm: number, height_mm: number): void
}

/**
 * Option values, React keys and the comparison with the current size must all be built here, or
 * the select would not find its option. 40 and 30 give "40x30".
 */
const sizeKey = (width: number, height: number) => `${width}x${height}`

function LabelSizeSelect({ scene, model, onResize }: LabelSizeSelectProps) {
  const { width_mm, height_mm } = scene
  const spec = modelSpec(model)
  const isKnown = isKnownModel(model)
  const current = sizeKey(width_mm, height_mm)
  // A size that the spec does not list gets an option of its own further down, since the select
  // needs one that matches its value.
  const isListed = spec.labelSizes.some(({ w, h }) => sizeKey(w, h) === current)
  return (
    <SelectField
      aria-label="라벨 크기"
      {...tooltip(isKnown ? `${spec.model} 호환 사이즈` : '모델 불명')}
      value={current}
      className="field-sizing-content"
      onChange={({ target }) => {
        // Undoes sizeKey: "40x30" becomes 40 and 30. The defaults step in for a missing part only,
        // not for one that is no number.
        const [width = width_mm, height = height_mm] = target.value.split('x').map(Number)
        onResize(width, height)
      }}
    >
      <optgroup label={isKnown ? `${spec.model} 라벨` : '일반 라벨'}>
        {spec.labelSizes.map(({ w, h }) => (
          <option key={sizeKey(w, h)} value={sizeKey(w, h)}>
            {w} × {h}mm
          </option>
        ))}
      </optgroup>
      {!isListed && (
        <optgroup label="사용자 정의">
          <option value={current}>
            {width_mm} × {height_mm}mm
          </option>
        </optgroup>
      )}
    </SelectField>
  )
}

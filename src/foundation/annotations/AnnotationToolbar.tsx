/*
 * Renders the editor's two groups of controls: one for tool, colour and stroke width, the other
 * for undo, redo, cancel and finish. Neither holds state. The current values come in as props and
 * each press goes out through a callback, after which the editor passes the new values down again.
 * Colour and width share a wrapper that stops the mouse press from moving the focus; the tool tabs
 * lie outside it.
 */
import { ArrowUpRight, Pencil, Redo2, Square, Type, Undo2 } from 'lucide-react'
import type { MouseEvent } from 'react'
import { Button } from '~/foundation/kit/buttons/Button'
import { classes } from '~/foundation/kit/classes'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { SegmentedTabs } from '~/foundation/kit/tabs/SegmentedTabs'
import type { AnnotationEditing } from './editing'
import { annotationPalette, annotationStrokeWidths } from './shapes'

/**
 * Each key is the `type` of the shape that the tool draws. `as const` keeps the keys as literals
 * instead of plain strings, so that a chosen one still fits the tool's type.
 */
const tools = [
  { key: 'arrow', label: '화살표', icon: <ArrowUpRight size={14} /> },
  { key: 'rect', label: '사각형', icon: <Square size={14} /> },
  { key: 'text', label: '텍스트', icon: <Type size={14} /> },
  { key: 'pen', label: '펜', icon: <Pencil size={14} /> },
] as const

/**
 * The tabs are keyed by strings, so a width of 4 becomes the key "4" here and is turned back into
 * a number when it is chosen.
 */
const widths = annotationStrokeWidths.map((width) => ({ key: String(width), label: `${width}px` }))

/** A text being typed keeps the focus, and so takes the new colour and size. */
const keepFocus = (event: MouseEvent) => event.preventDefault()

/**
 * Taken from the editing state itself, so that a choice can be spread over that state without
 * renaming anything.
 */
type Choices = Pick<AnnotationEditing, 'tool' | 'color' | 'width'>

interface ChoicesProps extends Choices {
  /**
   * Gets only the field that changed, such as `{ width: 8 }`. The editor merges it into its state,
   * so the other two choices stay as they were. Shapes already drawn carry their own colour and
   * width and do not change.
   */
  onChoose(choice: Partial<Choices>): void
}

export function AnnotationChoices({ tool: chosenTool, color: chosenColor, width: chosenWidth, onChoose }: ChoicesProps) {
  return (
    <div className="flex flex-wrap items-center gap-x-4 gap-y-2 narrow:order-1 narrow:justify-center narrow:border-line narrow:border-t narrow:px-3 narrow:pt-3">
      <SegmentedTabs label="도구" size="md" items={tools} selected={chosenTool} onSelect={(tool) => onChoose({ tool })} />
      {/* biome-ignore lint/a11y/noStaticElementInteractions: only the buttons inside can be operated */}
      <div className="flex flex-wrap items-center gap-x-4 gap-y-2 narrow:justify-center" onMouseDown={keepFocus}>
        <fieldset aria-label="색" className="flex">
          {annotationPalette.map((color) => (
            <button
              key={color}
              type="button"
              aria-label={color}
              aria-pressed={color === chosenColor}
              {...tooltip(color)}
              onClick={() => onChoose({ color })}
              className="group grid size-7.5 place-items-center rounded-full narrow:size-10"
            >
              <span
                className={classes(
                  'size-4.5 rounded-full border border-ink/15 ring-white group-aria-pressed:ring-2 narrow:size-6',
                  'group-aria-pressed:outline-2 group-aria-pressed:outline-accent group-aria-pressed:outline-offset-2',
                )}
                style={{ background: color }}
              />
            </button>
          ))}
        </fieldset>
        <SegmentedTabs
          label="굵기"
          size="md"
          items={widths}
          selected={String(chosenWidth)}
          onSelect={(width) => onChoose({ width: Number(width) })}
        />
      </div>
    </div>
  )
}

interface StepsProps {
  /**
   * True while there is at least one shape. The shapes the editor was opened with count as well,
   * so they can be taken back too.
   */
  canUndo: boolean
  /**
   * Turns false as soon as a new shape is added, since that empties the list of what was taken
   * back.
   */
  canRedo: boolean
  /**
   * Marks the finish button as busy and changes its label; undo, redo and cancel do not depend on
   * it.
   */
  saving: boolean
  onUndo(): void
  onRedo(): void
  onCancel(): void
  /**
   * Ends whatever is still being drawn or typed before the save, so nobody has to commit a text
   * first.
   */
  onDone(): void
}

export function AnnotationSteps({ canUndo, canRedo, saving, onUndo, onRedo, onCancel, onDone }: StepsProps) {
  return (
    <div className="ml-auto flex items-center gap-2 narrow:ml-0 narrow:gap-1 narrow:border-line narrow:border-b narrow:p-1.5">
      <Button variant="plain" disabled={!canUndo} onClick={onUndo}>
        <Undo2 size={14} />
        되돌리기
      </Button>
      <Button variant="plain" disabled={!canRedo} onClick={onRedo}>
        <Redo2 size={14} />
        다시
      </Button>
      <Button onClick={onCancel} className="narrow:ml-auto">
        취소
      </Button>
      <Button variant="primary" busy={saving} onClick={onDone}>
        {saving ? '저장 중…' : '완료'}
      </Button>
    </div>
  )
}

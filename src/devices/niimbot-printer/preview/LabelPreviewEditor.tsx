/*
 * Lays a box over each text of the stored label picture, to be selected, dragged, resized or
 * edited. Changes gather in `draft`, which is drawn live over the picture and stands in for
 * `scene` while it exists. A finished drag or a committed text goes through `save`, which keeps
 * the draft on show until the owner has renewed both props. Positions are kept in millimetres;
 * pointer ways are converted on the way in and boxes are placed in percent.
 */
import { useState } from 'react'
import { clamp } from '~/foundation/geometry/clamp'
import { type Point, rectOf } from '~/foundation/geometry/measure'
import { usePointerDrag } from '~/foundation/geometry/pointer-drag'
import { classes } from '~/foundation/kit/classes'
import { isEnter } from '~/foundation/kit/fields/enter-key'
import { useEscape } from '~/foundation/kit/layers/keys'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { CornerHandles, type LabelDrag } from '../../labels/editing/CornerHandles'
import { type Corner, resizeByCorner } from '../../labels/editing/corner-resize'
import { LiveLabel } from '../../labels/editing/LiveLabel'
import { isSameScene, type LabelScene, type TextElement } from '../../labels/scene/label-scene'
import { InlineTextEditor } from './InlineTextEditor'

interface LabelPreviewEditorProps {
  /** The stored picture of the label. */
  preview: string
  scene: LabelScene
  /** Settles when `preview` and `scene` have been renewed. */
  onUpdateScene(scene: LabelScene): Promise<void>
}

/**
 * Swaps in the changed text by id and keeps the order of the elements; the scene passed in stays
 * as it was.
 */
const withText = (scene: LabelScene, changed: TextElement): LabelScene => ({
  ...scene,
  elements: scene.elements.map((element) => (element.id === changed.id ? changed : element)),
})

/** The label's picture, on which texts can be moved, resized and typed in place. The other elements are the designer's. */
export function LabelPreviewEditor({ preview, scene, onUpdateScene }: LabelPreviewEditorProps) {
  // While something is going on, the label as it is becoming; a reload meanwhile doesn't take it back.
  const [draft, setDraft] = useState<LabelScene>()
  // Selecting and editing are separate: ending an edit leaves its text selected.
  const [selectedId, setSelectedId] = useState<string>()
  const [editedId, setEditedId] = useState<string>()
  // What is on show is also what the next change builds on, so a second edit during a save keeps
  // the first.
  const shown = draft ?? scene
  const texts = shown.elements.filter((element) => element.type === 'text')

  async function save(edited: LabelScene): Promise<void> {
    setDraft(edited)
    await onUpdateScene(edited)
    // Compared by identity: if a newer edit has replaced the draft during the save, that one must
    // stay.
    setDraft((current) => (current === edited ? undefined : current))
  }
  // Dropping the draft takes the typed text back to the stored scene.
  const endEditing = () => {
    setEditedId(undefined)
    setDraft(undefined)
  }
  // Escape goes back one step at a time: first out of the editing, then out of the selection.
  useEscape(editedId !== undefined || selectedId !== undefined, () => (editedId ? endEditing() : setSelectedId(undefined)))

  /** A drag that changes one text; `change` gets the pointer's way in millimetres. */
  function dragText(text: TextElement, area: Element | null, change: (by: Point) => Partial<TextElement>): LabelDrag {
    const size = area ? rectOf(area) : { width: 0, height: 0 }
    // Pixels for one millimetre, by axis: an area 400 pixels wide for a 50 mm label gives 8, so a
    // way of 40 pixels is 5 mm.
    const perMm = { x: size.width / shown.width_mm, y: size.height / shown.height_mm }
    // Each move is applied to the scene as it stood when the drag began, not to the last draft, so
    // steps don't add up.
    let latest = shown
    return {
      onMove(moved: Point) {
        // An area without size gives 0 here, and the way then counts as 0 instead of a division by
        // zero.
        const by = { x: perMm.x ? moved.x / perMm.x : 0, y: perMm.y ? moved.y / perMm.y : 0 }
        latest = withText(shown, { ...text, ...change(by) })
        setDraft(latest)
      },
      onEnd() {
        // A press that moved nothing, or a drag back to the start, matches the stored scene and
        // isn't saved.
        if (isSameScene(latest, scene)) setDraft(undefined)
        else void save(latest)
      },
    }
  }

  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: a click beside the texts only clears the selection, as Escape does.
    // biome-ignore lint/a11y/useKeyWithClickEvents: see above.
    <div className="relative size-full" onClick={() => setSelectedId(undefined)}>
      <img src={preview} alt="라벨 미리보기" className="size-full [image-rendering:pixelated]" draggable={false} />
      {draft && <LiveLabel scene={draft} />}
      <div className="absolute inset-0 [container-type:size]">
        {texts.map((text) =>
          text.id === editedId ? (
            // The printed letters reach a little over their box.
            <div key={text.id} className="absolute bg-white shadow-[0_0_0_1cqh_white]" style={placeOf(text, shown)}>
              <InlineTextEditor
                element={text}
                labelHeight={shown.height_mm}
                onChange={(value) => setDraft(withText(shown, { ...text, text: value }))}
                onCommit={(value) => {
                  // The plain box returns at once, while `save` keeps the new text on show as the
                  // draft.
                  setEditedId(undefined)
                  void save(withText(shown, { ...text, text: value }))
                }}
                onCancel={endEditing}
              />
            </div>
          ) : (
            <TextBox
              key={text.id}
              text={text}
              scene={shown}
              isSelected={text.id === selectedId}
              onSelect={() => setSelectedId(text.id)}
              onEdit={() => {
                setSelectedId(text.id)
                // A draft from the start, though nothing has changed yet: it holds the label still
                // if `scene` is reloaded during the typing.
                setDraft(shown)
                setEditedId(text.id)
              }}
              onDrag={(area, change) => dragText(text, area, change)}
            />
          ),
        )}
      </div>
    </div>
  )
}

const percent = (part: number, whole: number) => `${(part / whole) * 100}%`

/**
 * Shares of the label, so the boxes follow its shown size without measuring: x = 10 on a 50 mm
 * label is 20%.
 */
const placeOf = ({ x, y, w, h }: TextElement, { width_mm, height_mm }: LabelScene) => ({
  left: percent(x, width_mm),
  top: percent(y, height_mm),
  width: percent(w, width_mm),
  height: percent(h, height_mm),
})

interface TextBoxProps {
  text: TextElement
  scene: LabelScene
  isSelected: boolean
  onSelect(): void
  onEdit(): void
  onDrag(area: Element | null, change: (by: Point) => Partial<TextElement>): LabelDrag
}

function TextBox({ text, scene, isSelected, onSelect, onEdit, onDrag }: TextBoxProps) {
  // State rather than a ref, so that the box renders again once it is mounted and `area` is known.
  const [box, setBox] = useState<HTMLElement | null>(null)
  const area = box?.parentElement ?? null
  const move = usePointerDrag((event) => {
    event.stopPropagation()
    event.preventDefault()
    // Focus is given by hand, as preventing the default may keep a press from giving it; Enter
    // then works on this box.
    event.currentTarget.focus()
    onSelect()
    // The whole text stays on the label: one 20 mm wide at x = 25 on a 50 mm label, dragged 10 mm
    // to the right, stops at 30.
    return onDrag(area, (by) => ({
      x: clamp(text.x + by.x, 0, scene.width_mm - text.w),
      y: clamp(text.y + by.y, 0, scene.height_mm - text.h),
    }))
  })
  const resize = (corner: Corner) => onDrag(area, (by) => resizeByCorner(text, corner, by, scene))
  return (
    // biome-ignore lint/a11y/useSemanticElements: a button cannot hold the handles.
    <div
      ref={setBox}
      role="button"
      tabIndex={0}
      aria-label={text.text}
      aria-pressed={isSelected}
      {...tooltip(isSelected ? '드래그하여 이동 · 더블클릭 편집' : '클릭하여 선택')}
      {...move}
      onFocus={onSelect}
      onClick={(event) => event.stopPropagation()}
      onDoubleClick={onEdit}
      onKeyDown={(event) => {
        if (!isEnter(event)) return
        // Otherwise the same key press could put a line break into the editor it opens, where the
        // whole text is selected.
        event.preventDefault()
        onEdit()
      }}
      className={classes(
        'absolute touch-none outline-offset-0',
        isSelected ? 'cursor-move outline-[1.5px] outline-accent outline-solid' : 'cursor-pointer hover:bg-accent-tint',
      )}
      style={placeOf(text, scene)}
    >
      {isSelected && <CornerHandles onResize={resize} />}
    </div>
  )
}

/*
 * A text area laid over one text of a label, styled like the drawn text. It holds no text itself:
 * each keystroke goes out through `onChange` and comes back in `element`, and a commit hands over
 * that latest text. Every way of ending goes through `end`, which lets just the first one count.
 */
import { type KeyboardEvent, useRef } from 'react'
import { isEnter } from '~/foundation/kit/fields/enter-key'
import { consumeEscape } from '~/foundation/kit/layers/keys'
import { lineHeight, pointsPerMm } from '../../labels/drawing/draw-element'
import type { TextElement } from '../../labels/scene/label-scene'

interface InlineTextEditorProps {
  element: TextElement
  /** In millimetres. The field's container is the whole label. */
  labelHeight: number
  onChange(text: string): void
  onCommit(text: string): void
  onCancel(): void
}

/** Types a label's text where it stands. Enter and leaving the field commit; Shift+Enter begins a line. */
export function InlineTextEditor({ element, labelHeight, onChange, onCommit, onCancel }: InlineTextEditorProps) {
  // The size goes from points to millimetres to a share of the label's height: letters of 3 mm on
  // a 30 mm label become 10cqh, whatever size the label is shown at.
  const { text, fontFamily, fontSize, bold, italic, align } = element
  const hasEnded = useRef(false)
  const end = (finish: () => void) => {
    // The field loses the focus as it goes.
    if (hasEnded.current) return
    // Set before `finish`, since the blur that follows an Escape would otherwise commit the
    // cancelled text.
    hasEnded.current = true
    finish()
  }
  const press = (event: KeyboardEvent<HTMLTextAreaElement>) => {
    // Keys typed here must not reach handlers further up.
    event.stopPropagation()
    if (consumeEscape(event)) end(onCancel)
    else if (isEnter(event) && !event.shiftKey) {
      // Keeps Enter from adding a line break to the text being committed.
      event.preventDefault()
      end(() => onCommit(text))
    }
  }
  return (
    <textarea
      aria-label="라벨 텍스트"
      autoFocus
      value={text}
      onFocus={({ currentTarget }) => currentTarget.select()}
      onChange={({ target }) => onChange(target.value)}
      onBlur={() => end(() => onCommit(text))}
      onKeyDown={press}
      onPointerDown={(event) => event.stopPropagation()}
      onClick={(event) => event.stopPropagation()}
      className="scrollbar-none block size-full resize-none whitespace-pre-wrap bg-transparent text-black caret-black outline-none"
      style={{
        fontFamily: fontFamily || 'sans-serif',
        fontSize: `${(fontSize / pointsPerMm / labelHeight) * 100}cqh`,
        fontWeight: bold ? 'bold' : 'normal',
        fontStyle: italic ? 'italic' : 'normal',
        textAlign: align,
        lineHeight,
      }}
    />
  )
}

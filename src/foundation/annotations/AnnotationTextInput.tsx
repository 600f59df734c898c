import type { KeyboardEvent } from 'react'
import { consumeEscape, isComposing } from '~/foundation/kit/layers/keys'
import type { Point } from '~/platform/bridge/records'
import { annotationFontFamily, textBoxColor } from './shapes'

interface AnnotationTextInputProps {
  /** In pixels of the picture, as `fontSize` and `surfaceWidth`. */
  pos: Point
  fontSize: number
  surfaceWidth: number
  color: string
  text: string
  onChange(text: string): void
  onCommit(): void
  onDismiss(): void
  /** The focus went elsewhere. */
  onBlur(): void
}

/** Lies over the surface, where the text will stand. The surface is its size container. */
export function AnnotationTextInput({ pos, fontSize, surfaceWidth, color, text, ...entry }: AnnotationTextInputProps) {
  /** Follows the size at which the surface is shown. */
  const onScreen = (pixels: number) => `${(100 * pixels) / surfaceWidth}cqw`
  const onKeyDown = (event: KeyboardEvent) => {
    if (isComposing(event.nativeEvent)) return
    if (event.key === 'Enter') entry.onCommit()
    else if (consumeEscape(event)) entry.onDismiss()
    else return
    event.preventDefault()
    event.stopPropagation()
  }
  return (
    <input
      autoFocus
      aria-label="텍스트"
      placeholder="텍스트…"
      value={text}
      onChange={(event) => entry.onChange(event.target.value)}
      onKeyDown={onKeyDown}
      onBlur={entry.onBlur}
      className="field-sizing-content absolute min-w-20 border-2 font-semibold leading-tight outline-none"
      style={{
        left: onScreen(pos.x),
        top: onScreen(pos.y - fontSize),
        fontSize: onScreen(fontSize),
        fontFamily: annotationFontFamily,
        color,
        background: textBoxColor(color, 0.9),
        borderColor: color,
      }}
    />
  )
}

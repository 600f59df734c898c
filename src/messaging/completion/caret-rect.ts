import { rectOf } from '~/foundation/geometry/measure'
export interface CaretRect {
  left: number
  top: number
  /** The line's height. */
  height: number
}

/** All that decides where the field breaks its lines. */
const copiedStyles = [
  'boxSizing',
  'width',
  'height',
  'overflowX',
  'overflowY',
  'borderTopWidth',
  'borderRightWidth',
  'borderBottomWidth',
  'borderLeftWidth',
  'paddingTop',
  'paddingRight',
  'paddingBottom',
  'paddingLeft',
  'fontStyle',
  'fontVariant',
  'fontWeight',
  'fontStretch',
  'fontSize',
  'lineHeight',
  'fontFamily',
  'textAlign',
  'textTransform',
  'textIndent',
  'textDecoration',
  'letterSpacing',
  'wordSpacing',
  'wordBreak',
] as const

/** Where the character at the offset is rendered, in window coordinates. A field doesn't tell, so a copy of it is asked. */
export function measureCaretRect(field: HTMLTextAreaElement, offset: number): CaretRect {
  const style = getComputedStyle(field)
  const copy = document.createElement('div')
  for (const name of copiedStyles) copy.style[name] = style[name]
  Object.assign(copy.style, { position: 'absolute', visibility: 'hidden', whiteSpace: 'pre-wrap', overflowWrap: 'anywhere' })
  copy.textContent = field.value.slice(0, offset)
  const marker = document.createElement('span')
  marker.textContent = field.value.slice(offset) || '.'
  copy.append(marker)
  document.body.append(copy)
  const { offsetLeft, offsetTop } = marker
  copy.remove()

  const { left, top } = rectOf(field)
  const lineHeight = Number.parseFloat(style.lineHeight) || Number.parseFloat(style.fontSize) * 1.2
  return { left: left + offsetLeft - field.scrollLeft, top: top + offsetTop - field.scrollTop, height: lineHeight }
}

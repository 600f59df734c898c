import { isComposing } from '~/foundation/kit/layers/keys'
import type { SendKeyMode } from './send-key'

/** What a key press in the field does; null leaves it to the browser. */
type FieldKeyAction = 'send' | { wrapIn: string } | null

interface KeyPress {
  key: string
  /** The key's place on the keyboard. */
  code: string
  shiftKey: boolean
  ctrlKey: boolean
  metaKey: boolean
  isComposing: boolean
  keyCode: number
}

export const formatMarkers = { bold: '**', italic: '*', strike: '~~', code: '`' }

export function fieldKeyAction(press: KeyPress, mode: SendKeyMode, isTouch: boolean): FieldKeyAction {
  const isModified = press.ctrlKey || press.metaKey
  if (press.key === 'Enter') {
    if (isComposing(press)) return null
    const sends = isTouch || mode === 'mod-enter' ? isModified : !press.shiftKey
    return sends ? 'send' : null
  }
  if (!isModified) return null
  switch (pressedLetter(press)) {
    case 'b':
      return { wrapIn: formatMarkers.bold }
    case 'i':
      return { wrapIn: formatMarkers.italic }
    case 'e':
      return { wrapIn: formatMarkers.code }
    case 'x':
      return press.shiftKey ? { wrapIn: formatMarkers.strike } : null
    default:
      return null
  }
}

/** With Korean input switched on, the key may call itself "ㅠ" or "Process". */
function pressedLetter({ key, code }: KeyPress): string {
  return (/^[a-z]$/i.test(key) ? key : code.replace(/^Key/, '')).toLowerCase()
}

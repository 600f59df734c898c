import { isEnter } from '~/foundation/kit/fields/enter-key'

/** Whoever is typing when a call comes in still sends the message, and does not open the microphone. */
const typingGraceMs = 1000

const editable = 'input, textarea, [contenteditable]:not([contenteditable="false"])'

/** Whether a key press accepts the call that has been ringing for so long. The keys that close the dialog are its layer's. */
export function acceptsCall(press: KeyboardEvent, ringingMs: number): boolean {
  if (!isEnter(press) || press.repeat) return false
  const isTyping = press.target instanceof Element && press.target.closest(editable) !== null
  return !isTyping || ringingMs >= typingGraceMs
}

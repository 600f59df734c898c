import { isEnter } from '~/foundation/kit/fields/enter-key'

/** Whoever was about to press Enter when the call came in still sends the message, and does not open the microphone. */
const surpriseMs = 1000
/** So long after a letter, or a text that was pasted, the keys belong to the field. */
const typingMs = 3000

const editable = 'input, textarea, [contenteditable]:not([contenteditable="false"])'
const isInField = ({ target }: Event) => target instanceof Element && target.closest(editable) !== null

let typedAt = Number.NEGATIVE_INFINITY

/** Also before it rings. */
globalThis.addEventListener?.(
  'input',
  (event) => {
    if (isInField(event)) typedAt = performance.now()
  },
  true,
)

/** Whether the keys that answer the call, ringing for so long, are meant for a text instead. */
export const isTyping = (press: KeyboardEvent, ringingMs: number): boolean =>
  isInField(press) && (ringingMs < surpriseMs || performance.now() - typedAt < typingMs)

/** Whether a key press accepts the call. The keys that close the dialog are its layer's. */
export const acceptsCall = (press: KeyboardEvent, ringingMs: number): boolean =>
  isEnter(press) && !press.repeat && !isTyping(press, ringingMs)

import { layerAround } from '../layers/layer-stack'

/** Marks the input of a field whose text says no value that it may take; it says what could not be read. */
const unreadMark = 'data-unread'

export type UnreadKind = '날짜나 시각을' | '숫자를'

/** No reason below the field: it would move the button that is being pressed, and the press would miss it. */
export const unreadAttributes = (kind: UnreadKind, isLeft: boolean) => ({ [unreadMark]: kind, ...(isLeft && { 'aria-invalid': true }) })

/**
 * First thing in every save of a form with a `DateField`, `DateTimeField` or `NumberField`: fails, and leads to the field,
 * while one of them shows a text that can't be read. Its `value` is still the one from before that text.
 */
export function requireReadFields(): void {
  // Whatever saves has the focus, or had it: another window's form has nothing to do with it.
  const layer = layerAround(document.activeElement)
  const unread = [...document.querySelectorAll<HTMLElement>(`[${unreadMark}]`)].find((field) => layerAround(field) === layer)
  if (!unread) return
  unread.focus()
  throw new Error(`${unread.getAttribute(unreadMark)} 읽을 수 없습니다. 표시된 칸을 고쳐 주세요.`)
}

import { layerAround } from '../layers/layer-stack'

/** Marks the input of a date field whose text says no day or time that it may take. */
export const unreadMark = 'data-unread'

/**
 * First thing in every save of a form with a `DateField` or `DateTimeField`: fails, and leads to the field, while
 * one of them shows a text that could not be read. Its `value` is still the one from before that text.
 */
export function requireReadDates(): void {
  // Whatever saves has the focus, or had it: another window's form has nothing to do with it.
  const layer = layerAround(document.activeElement)
  const unread = [...document.querySelectorAll<HTMLElement>(`[${unreadMark}]`)].find((field) => layerAround(field) === layer)
  if (!unread) return
  unread.focus()
  throw new Error('날짜나 시각을 읽을 수 없습니다. 표시된 칸을 고쳐 주세요.')
}

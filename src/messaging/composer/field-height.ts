import { type RefObject, useEffect, useLayoutEffect } from 'react'
import { watchResize } from '~/messaging/text/watch-resize'

/** Such a browser fits a field to its text without being asked (`field-sizing`). */
const growsByItself = globalThis.CSS?.supports?.('field-sizing', 'content') ?? false

function fitToText(field: HTMLTextAreaElement): void {
  field.style.height = '0'
  field.style.height = `${field.scrollHeight}px`
}

/** Lets the field grow with its text in browsers that don't do so themselves. Its greatest height is the style's matter. */
export function useFittingHeight(ref: RefObject<HTMLTextAreaElement | null>, text: string): void {
  // biome-ignore lint/correctness/useExhaustiveDependencies: the text decides the height
  useLayoutEffect(() => {
    if (!growsByItself && ref.current) fitToText(ref.current)
  }, [ref, text])
  useEffect(() => {
    const field = ref.current
    if (growsByItself || !field) return
    let width = field.clientWidth
    return watchResize(field, () => {
      if (field.clientWidth === width) return
      width = field.clientWidth
      fitToText(field)
    })
  }, [ref])
}

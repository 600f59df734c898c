import { type ComponentProps, useEffect, useImperativeHandle, useLayoutEffect, useRef } from 'react'
import { watchResize } from '~/foundation/window/watch-resize'
import { classes } from '../classes'
import { focusAtEnd } from './focus-at-end'

/** Such a browser fits a field to its text without being asked. */
const hasFieldSizing = globalThis.CSS?.supports?.('field-sizing', 'content') ?? false

function fitToText(field: HTMLTextAreaElement): void {
  field.style.height = '0'
  field.style.height = `${field.scrollHeight + field.offsetHeight - field.clientHeight}px`
}

/** A text area as high as its text. `className` gives its look (`field field-tall` for a form's) and its greatest height. */
export function GrowingTextArea({ ref, value, className, autoFocus, ...input }: ComponentProps<'textarea'> & { value: string }) {
  const own = useRef<HTMLTextAreaElement>(null)
  useImperativeHandle<HTMLTextAreaElement | null, HTMLTextAreaElement | null>(ref, () => own.current, [])

  // biome-ignore lint/correctness/useExhaustiveDependencies: the text decides the height
  useLayoutEffect(() => {
    if (!hasFieldSizing && own.current) fitToText(own.current)
  }, [value])
  // biome-ignore lint/correctness/useExhaustiveDependencies: as `autoFocus` does, only when it appears
  useLayoutEffect(() => {
    if (autoFocus) focusAtEnd(own.current)
  }, [])
  useEffect(() => {
    const field = own.current
    if (hasFieldSizing || !field) return
    let width = field.clientWidth
    return watchResize(field, () => {
      if (field.clientWidth === width) return
      width = field.clientWidth
      fitToText(field)
    })
  }, [])

  return <textarea {...input} ref={own} rows={1} value={value} className={classes('field-sizing-content resize-none!', className)} />
}

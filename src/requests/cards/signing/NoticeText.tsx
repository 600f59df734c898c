import { useEffect, useEffectEvent, useRef } from 'react'
import { watchResize } from '~/foundation/window/watch-resize'

const endSlackPx = 8

function isReadToEnd({ scrollHeight, clientHeight, scrollTop }: HTMLElement): boolean {
  const hidden = scrollHeight - clientHeight
  return hidden <= endSlackPx || hidden - scrollTop < endSlackPx
}

/** The notice in its scrolling area. It starts with the focus, so that the keyboard scrolls it. */
export function NoticeText({ text, onReadToEnd }: { text: string; onReadToEnd(): void }) {
  const area = useRef<HTMLElement>(null)
  const isAtEnd = useRef(false)
  const check = () => {
    isAtEnd.current = area.current !== null && isReadToEnd(area.current)
    if (isAtEnd.current) onReadToEnd()
  }
  const checkSize = useEffectEvent(() => {
    // The field for the signature takes room from the text, and would hide the lines just reached.
    if (isAtEnd.current) area.current?.scrollTo({ top: area.current.scrollHeight })
    check()
  })
  useEffect(() => {
    if (!area.current) return
    area.current.focus({ preventScroll: true })
    checkSize()
    return watchResize(area.current, () => checkSize())
  }, [])

  return (
    <section
      ref={area}
      aria-label="공지 내용"
      // biome-ignore lint/a11y/noNoninteractiveTabindex: a scrolling area must be reachable by keyboard
      tabIndex={0}
      onScroll={check}
      className="max-h-vh-60 min-h-24 overflow-y-auto whitespace-pre-wrap rounded-8 bg-sunken p-4 text-body text-reading -outline-offset-2"
    >
      {text || '(내용 없음)'}
    </section>
  )
}

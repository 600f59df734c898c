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
  const check = () => {
    if (area.current && isReadToEnd(area.current)) onReadToEnd()
  }
  const checkNow = useEffectEvent(check)
  useEffect(() => {
    if (!area.current) return
    area.current.focus({ preventScroll: true })
    checkNow()
    return watchResize(area.current, () => checkNow())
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

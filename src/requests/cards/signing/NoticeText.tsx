import { useEffectEvent, useLayoutEffect, useRef } from 'react'
import { watchResize } from '~/foundation/window/watch-resize'

const endSlackPx = 8

function isReadToEnd({ scrollHeight, clientHeight, scrollTop }: HTMLElement): boolean {
  const hidden = scrollHeight - clientHeight
  return hidden <= endSlackPx || hidden - scrollTop < endSlackPx
}

/** The notice in its scrolling area. It starts with the focus, so that the keyboard scrolls it. */
export function NoticeText({ text, onReadToEnd }: { text: string; onReadToEnd(): void }) {
  const area = useRef<HTMLElement>(null)
  const seen = useRef({ height: 0, isAtEnd: false })
  const check = () => {
    const notice = area.current
    if (!notice) return
    const { clientHeight: height } = notice
    // The field for the signature and a phone's keyboard take room from the text, and would hide the lines just reached. Whether
    // a scroll or the new size is heard first, differs.
    if (seen.current.isAtEnd && height !== seen.current.height) notice.scrollTo({ top: notice.scrollHeight })
    seen.current = { height, isAtEnd: isReadToEnd(notice) }
    if (seen.current.isAtEnd) onReadToEnd()
  }
  const checkSize = useEffectEvent(check)
  // Before the notice is painted: whoever sees it may press a key.
  useLayoutEffect(() => {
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

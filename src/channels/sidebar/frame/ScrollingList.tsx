import { type ReactNode, useLayoutEffect, useRef } from 'react'

/** How far the list was scrolled when it went, for a phone that returns to it from a conversation. */
let lastScrollTop = 0

export function ScrollingList({ children }: { children: ReactNode }) {
  const list = useRef<HTMLDivElement>(null)
  useLayoutEffect(() => {
    const element = list.current
    if (!element) return
    if (lastScrollTop) element.scrollTop = lastScrollTop
    return () => {
      lastScrollTop = element.scrollTop
    }
  }, [])
  return (
    // In a low window the tools below give way first, so that some channels stay in sight.
    <div ref={list} className="scroll-fade min-h-0 flex-[1_1_15rem] overflow-y-auto px-2 pb-2">
      {children}
    </div>
  )
}

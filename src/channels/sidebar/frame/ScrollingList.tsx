import { type ReactNode, useLayoutEffect, useRef } from 'react'
import { watchResize } from '~/foundation/window/watch-resize'

/** How far the list was scrolled when it went, for a phone that returns to it from a conversation. */
let lastScrollTop = 0

/** Where the list stands while nobody has scrolled it. */
let restingTop = 0

interface ScrollingListProps {
  /** The entries above the channels. */
  lead: ReactNode
  /** Something below takes room of the list. In a low window it then begins with the channels, and the lead is a scroll away. */
  isCrowded: boolean
  /** What the channels are narrowed to. Another one shows its first hits, wherever the list was scrolled. */
  filter: object
  children: ReactNode
}

export function ScrollingList({ lead, isCrowded, filter, children }: ScrollingListProps) {
  const listRef = useRef<HTMLDivElement>(null)
  const leadRef = useRef<HTMLDivElement>(null)
  const channelsRef = useRef<HTMLDivElement>(null)
  const filterRef = useRef(filter)
  useLayoutEffect(() => {
    const list = listRef.current
    if (!list) return
    if (lastScrollTop) list.scrollTop = lastScrollTop
    return () => {
      lastScrollTop = list.scrollTop
    }
  }, [])
  useLayoutEffect(() => {
    const list = listRef.current
    const channels = channelsRef.current
    if (!list || !channels) return
    const settle = () => {
      const isScrolled = Math.abs(list.scrollTop - Math.min(restingTop, list.scrollHeight - list.clientHeight)) > 1
      if (isScrolled) return
      const leadHeight = leadRef.current?.offsetHeight ?? 0
      list.scrollTop = isCrowded && list.clientHeight < 2 * leadHeight ? leadHeight : 0
      restingTop = list.scrollTop
    }
    if (filterRef.current !== filter) restingTop = list.scrollTop
    filterRef.current = filter
    settle()
    const stops = [watchResize(list, settle), watchResize(channels, settle)]
    return () => {
      for (const stop of stops) stop()
    }
  }, [isCrowded, filter])
  return (
    // In a low window the tools below give way first, so that some channels stay in sight.
    <div ref={listRef} className="scroll-fade min-h-0 flex-[1_1_15rem] overflow-y-auto px-2 pb-2">
      <div ref={leadRef}>{lead}</div>
      <div ref={channelsRef}>{children}</div>
    </div>
  )
}

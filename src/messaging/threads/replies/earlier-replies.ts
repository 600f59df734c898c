import { type RefObject, useEffect, useEffectEvent, useState } from 'react'
import { createPageLoader } from '~/messaging/message-list/page-loader'
import { loadEarlierReplies, replyLimit } from '../load-thread'

/** So near to its upper end a thread loads the replies before. */
const pageAheadPx = 800

/** Loads the earlier replies of a long thread as its reader goes up; answers whether some are on their way. */
export function useEarlierReplies(parentId: string, box: RefObject<HTMLElement | null>, heldCount: number): boolean {
  const [loader] = useState(() => createPageLoader('[thread] load earlier failed'))
  const [isLoading, setIsLoading] = useState(false)
  const [isStart, setIsStart] = useState(false)

  const loadAhead = useEffectEvent(async (element: HTMLElement) => {
    // The box hangs from its lower end, where its position is 0.
    const above = element.scrollHeight - element.clientHeight + element.scrollTop
    if (isStart || heldCount < replyLimit || above > pageAheadPx) return
    const hasMore = await loader.load(() => loadEarlierReplies(parentId), setIsLoading)
    if (hasMore === false) setIsStart(true)
  })
  useEffect(() => {
    const element = box.current
    if (!element) return
    const onScroll = () => void loadAhead(element)
    element.addEventListener('scroll', onScroll, { passive: true })
    return () => element.removeEventListener('scroll', onScroll)
  }, [box])
  return isLoading
}

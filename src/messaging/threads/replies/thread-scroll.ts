import { type RefObject, useEffect, useEffectEvent, useLayoutEffect } from 'react'
import { scrollToElement } from '~/foundation/scrolling/list-geometry'
import { useAppStore } from '~/foundation/store/app-store'
import { watchResize } from '~/foundation/window/watch-resize'
import { highlightRow } from '~/messaging/message-list/jump-highlight'
import type { MessageRecord } from '~/platform/bridge/records'
import { loadAllReplies } from '../load-thread'

/** Rows settle before a jump measures them. */
const jumpDelayMs = 120
const giveUpMs = 8000

interface ScrolledThread {
  parentId: string
  /** Its content hangs from the lower edge: the scroll position is 0 at the end, and negative above it. */
  box: RefObject<HTMLElement | null>
  /** The part of it that holds the replies. */
  rows: RefObject<HTMLElement | null>
  replies: MessageRecord[]
  /** The thread is in view and has loaded. */
  isReady: boolean
}

/** Keeps the newest reply in view, unless one of them was asked for: that is shown first. */
export function useThreadScroll({ parentId, box, rows, replies, isReady }: ScrolledThread): void {
  const wantedId = useAppStore((state) => state.pendingScrollReplyId)
  const setPendingScrollReplyId = useAppStore((state) => state.setPendingScrollReplyId)
  const isListed = wantedId !== null && replies.some((reply) => reply.id === wantedId)

  const showNewest = useEffectEvent(() => {
    if (wantedId === null) box.current?.scrollTo({ top: 0, behavior: 'instant' })
  })
  const newest = replies.at(-1)
  // biome-ignore lint/correctness/useExhaustiveDependencies: each new one is shown, while earlier ones come in above the view
  useLayoutEffect(() => showNewest(), [newest?.client_key ?? newest?.id])
  useEffect(() => {
    if (box.current && rows.current) return stayAtEnd(box.current, rows.current)
  }, [box, rows])

  const isBeyond = isReady && wantedId !== null && !isListed
  useEffect(() => {
    // Without them the request ends in silence.
    if (isBeyond) loadAllReplies(parentId).catch(() => undefined)
  }, [parentId, isBeyond])

  useEffect(() => {
    if (!isReady || !isListed) return
    const timer = setTimeout(() => {
      const row = box.current?.querySelector(`[data-msg-id="${CSS.escape(wantedId)}"]`)
      if (box.current && row) {
        scrollToElement(box.current, row, 'center', true)
        highlightRow(row)
      }
      setPendingScrollReplyId(null)
    }, jumpDelayMs)
    return () => clearTimeout(timer)
  }, [box, isReady, isListed, wantedId, setPendingScrollReplyId])

  useEffect(() => {
    if (!isReady || wantedId === null) return
    const timer = setTimeout(() => setPendingScrollReplyId(null), giveUpMs)
    return () => clearTimeout(timer)
  }, [isReady, wantedId, setPendingScrollReplyId])
}

/** Rows grow when their read counts come in. The browser then holds on to the topmost one, and the newest would slip away. */
function stayAtEnd(box: HTMLElement, rows: HTMLElement): () => void {
  let isAtEnd = true
  const noteEnd = () => {
    isAtEnd = box.scrollTop > -2
  }
  box.addEventListener('scroll', noteEnd)
  const unwatch = watchResize(rows, () => {
    if (isAtEnd) box.scrollTo({ top: 0, behavior: 'instant' })
  })
  return () => {
    box.removeEventListener('scroll', noteEnd)
    unwatch()
  }
}

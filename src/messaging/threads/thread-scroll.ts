import { type RefObject, useEffect, useEffectEvent, useLayoutEffect } from 'react'
import { useAppStore } from '~/foundation/store/app-store'
import { highlightRow } from '~/messaging/message-list/jump-highlight'
import { scrollToElement } from '~/messaging/message-list/scrolling'
import type { MessageRecord } from '~/platform/bridge/records'

/** Rows settle before a jump measures them. */
const jumpDelayMs = 120
const giveUpMs = 8000

/** Keeps the newest reply in view, unless one of them was asked for: that is shown first. */
export function useThreadScroll(box: RefObject<HTMLElement | null>, replies: MessageRecord[], visible: boolean): void {
  const wantedId = useAppStore((state) => state.pendingScrollReplyId)
  const { setPendingScrollReplyId } = useAppStore.getState()
  const isListed = wantedId !== null && replies.some((reply) => reply.id === wantedId)

  const showNewest = useEffectEvent(() => {
    if (wantedId === null) box.current?.scrollTo({ top: 0, behavior: 'instant' })
  })
  // biome-ignore lint/correctness/useExhaustiveDependencies: each change of their number shows the newest
  useLayoutEffect(() => showNewest(), [replies.length])

  useEffect(() => {
    if (!visible || !isListed) return
    const timer = setTimeout(() => {
      const row = box.current?.querySelector(`[data-msg-id="${CSS.escape(wantedId)}"]`)
      if (box.current && row) {
        scrollToElement(box.current, row, 'center', true)
        highlightRow(row)
      }
      setPendingScrollReplyId(null)
    }, jumpDelayMs)
    return () => clearTimeout(timer)
  }, [box, visible, isListed, wantedId, setPendingScrollReplyId])

  useEffect(() => {
    if (!visible || wantedId === null) return
    const timer = setTimeout(() => setPendingScrollReplyId(null), giveUpMs)
    return () => clearTimeout(timer)
  }, [visible, wantedId, setPendingScrollReplyId])
}

import { type RefObject, useEffect, useEffectEvent } from 'react'
import { isCovered } from '~/foundation/conversations/covered'
import { beginReading, noteReadHere } from '~/foundation/store/unread/uncounted'
import { isTemporary } from '~/messaging/actions/available-actions'
import type { MessageRecord } from '~/platform/bridge/records'

const seenShare = 0.6
/** Nothing tells when a window is moved or a dialog closed, so a row beneath one is looked at again. */
const nextLookMs = 1000

/** A row taller than the window can never show that share of itself; filling the window counts as well. */
function isSeen({ intersectionRatio, intersectionRect, rootBounds }: IntersectionObserverEntry): boolean {
  return intersectionRatio >= seenShare || (rootBounds !== null && intersectionRect.height >= seenShare * rootBounds.height)
}

let returnedAt = Number.NEGATIVE_INFINITY

/** Whoever returns to the page by the notice of another conversation has the one they left before them for a moment. */
const isAway = () => document.hidden || performance.now() - returnedAt < nextLookMs

const watched = new WeakMap<Element, () => void>()
let observer: IntersectionObserver | undefined

function createObserver(): IntersectionObserver {
  document.addEventListener('visibilitychange', () => {
    returnedAt = performance.now()
  })
  return new IntersectionObserver(
    (entries) => {
      for (const entry of entries) {
        if (!isSeen(entry)) continue
        const { target } = entry
        observer?.unobserve(target)
        if (isAway() || isCovered(target, entry.intersectionRect, 0.5)) {
          setTimeout(() => watched.has(target) && observer?.observe(target), nextLookMs)
          continue
        }
        watched.get(target)?.()
        watched.delete(target)
      }
    },
    { threshold: [0.15, 0.3, 0.45, seenShare] },
  )
}

/** Calls back once, the first time the element is well in view and nothing lies over it. One observer serves all. */
export function whenSeen(element: Element, onSeen: () => void): () => void {
  observer ??= createObserver()
  watched.set(element, onSeen)
  observer.observe(element)
  return () => {
    watched.delete(element)
    observer?.unobserve(element)
  }
}

/** Marks the message read on the server once its row has been seen, then says so. */
export function useAutoRead(row: RefObject<HTMLElement | null>, message: MessageRecord, onMessageRead: (id: string) => void): void {
  const waiting = !message.read && !message.pending && !isTemporary(message)
  const markRead = useEffectEvent(async (id: string) => {
    beginReading(message)
    try {
      await api.markRead({ id })
    } catch {
      // It stays unread and is marked the next time it comes into view.
      return
    }
    // The store may hold it no longer, once its reader has gone on to another conversation.
    noteReadHere(message)
    onMessageRead(id)
  })
  useEffect(() => {
    if (waiting && row.current) return whenSeen(row.current, () => markRead(message.id))
  }, [row, message.id, waiting])
}

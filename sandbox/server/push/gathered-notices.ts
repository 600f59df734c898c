import type { Push } from '../world/world'

const countsGapMs = 1000
const readGapMs = 200

export interface GatheredNotices {
  /** Tells people's devices to fetch their channel counts anew: at once, then at most once a second while changes go on. */
  countsChanged(tags: Iterable<string>): void
  /** Tells a person's devices which messages they have read. Rows are read one by one while a list scrolls, so the ids are gathered shortly. */
  messagesRead(tag: string, ids: string[]): void
}

export function createGatheredNotices(push: Push): GatheredNotices & { stop(): void } {
  const countsToldAt = new Map<string, number>()
  const countsDue = new Map<string, NodeJS.Timeout>()
  const readDue = new Map<string, { ids: string[]; timer: NodeJS.Timeout }>()

  function tellCounts(tag: string): void {
    countsDue.delete(tag)
    countsToldAt.set(tag, Date.now())
    push([tag], { type: 'subscription.updated', user_tag: tag })
  }

  function tellRead(tag: string): void {
    const ids = readDue.get(tag)?.ids ?? []
    readDue.delete(tag)
    push([tag], { type: 'message.read', ...(ids.length === 1 ? { notification_id: ids[0] } : { notification_ids: ids }) })
  }

  return {
    countsChanged(tags) {
      for (const tag of tags) {
        if (countsDue.has(tag)) continue
        const wait = (countsToldAt.get(tag) ?? 0) + countsGapMs - Date.now()
        if (wait <= 0) tellCounts(tag)
        else countsDue.set(tag, setTimeout(tellCounts, wait, tag))
      }
    },
    messagesRead(tag, ids) {
      const due = readDue.get(tag)
      if (due) due.ids.push(...ids)
      else readDue.set(tag, { ids: [...ids], timer: setTimeout(tellRead, readGapMs, tag) })
    },
    stop() {
      for (const timer of countsDue.values()) clearTimeout(timer)
      for (const { timer } of readDue.values()) clearTimeout(timer)
      countsDue.clear()
      readDue.clear()
    },
  }
}

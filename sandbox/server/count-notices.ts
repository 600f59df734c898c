import type { Push } from './world/world'

const shortestGapMs = 1000

/** Tells people's devices that their channel counts have changed: at once, then at most once a second while changes go on. */
export function createCountNotices(push: Push) {
  const lastAt = new Map<string, number>()
  const due = new Map<string, NodeJS.Timeout>()

  function tell(tag: string): void {
    due.delete(tag)
    lastAt.set(tag, Date.now())
    push([tag], { type: 'subscription.updated', user_tag: tag })
  }

  return {
    countsChanged(tags: Iterable<string>): void {
      for (const tag of tags) {
        if (due.has(tag)) continue
        const wait = (lastAt.get(tag) ?? 0) + shortestGapMs - Date.now()
        if (wait <= 0) tell(tag)
        else due.set(tag, setTimeout(tell, wait, tag))
      }
    },
    stop(): void {
      for (const timer of due.values()) clearTimeout(timer)
      due.clear()
    },
  }
}

import type { Device } from '../devices'
import type { Push } from '../world/world'

const countsGapMs = 1000
const readGapMs = 200

export interface GatheredNotices {
  /** Tells people's devices to fetch their channel counts anew: at once, then at most once a second while changes go on. */
  countsChanged(tags: Iterable<string>): void
  /**
   * Tells a person's other devices that a message was read on this one, in a channel or a direct one. Rows are read one by one
   * while a list scrolls, so the ids are gathered shortly.
   */
  messageRead(device: Device, channel: string | null, id: string): void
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

  function tellRead(device: Device, channel: string | null): void {
    const key = `${device.id} ${channel}`
    const ids = readDue.get(key)?.ids ?? []
    readDue.delete(key)
    const read = ids.length === 1 ? { notification_id: ids[0] } : { notification_ids: ids, channel }
    push([device.owner], { type: 'message.read', ...read }, device.id)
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
    messageRead(device, channel, id) {
      const key = `${device.id} ${channel}`
      const due = readDue.get(key)
      if (due) due.ids.push(id)
      else readDue.set(key, { ids: [id], timer: setTimeout(tellRead, readGapMs, device, channel) })
    },
    stop() {
      for (const timer of countsDue.values()) clearTimeout(timer)
      for (const { timer } of readDue.values()) clearTimeout(timer)
      countsDue.clear()
      readDue.clear()
    },
  }
}

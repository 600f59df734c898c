import { dayMs } from '~/foundation/dates/durations'
import type { VisionItem } from '../data/records'

interface ItemProgress {
  id: string
  title: string
  from: number
  to: number
}

/** The items whose reports of the last 24 hours began and ended with different values. */
export function progressSinceYesterday(items: readonly VisionItem[]): ItemProgress[] {
  const since = Date.now() - dayMs
  return items.flatMap(({ id, title, updates }) => {
    const values = updates.filter(({ at }) => Date.parse(at) >= since).flatMap(({ progress }) => progress ?? [])
    const [from] = values
    const to = values.at(-1)
    return from === undefined || to === undefined || from === to ? [] : [{ id, title, from, to }]
  })
}

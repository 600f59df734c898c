import { mergeList } from '~/foundation/edits/merge'
import { idOf, optional, type Read, recordOf, textOf } from '~/platform/bridge/json-fields'

/** A region, or with `userTag` a colleague who is travelling there. */
const readWorldClock = recordOf({ id: idOf, label: '', timeZone: textOf, emoji: '', userTag: optional(textOf) })

export type WorldClockEntry = Read<typeof readWorldClock>

export const defaultWorldClocks = (): WorldClockEntry[] => [
  { id: 'kr', label: '한국', timeZone: 'Asia/Seoul', emoji: '🇰🇷' },
  { id: 'us-ga', label: '조지아', timeZone: 'America/New_York', emoji: '🇺🇸' },
  { id: 'pl', label: '폴란드', timeZone: 'Europe/Warsaw', emoji: '🇵🇱' },
]

/** "new-york-3k9x" */
export function makeWorldClockId(zone: string): string {
  const city = zone.slice(zone.lastIndexOf('/') + 1).toLowerCase()
  return `${city.replaceAll(/[^a-z0-9]+/g, '-')}-${Math.floor(Math.random() * 1_000_000).toString(36)}`
}

/** The list as the server holds it. Other clients write it too, so fields and entries that mean nothing here go back as they came. */
export type StoredClocks = readonly unknown[]

const storedForms = new WeakMap<WorldClockEntry, unknown>()

export function clocksIn(stored: StoredClocks): WorldClockEntry[] {
  return stored.flatMap((entry) => {
    const clock = readWorldClock(entry)
    if (clock) storedForms.set(clock, entry)
    return clock ?? []
  })
}

/** The stored list with these clocks in place of its own. */
export function withClocks(stored: StoredClocks, clocks: readonly WorldClockEntry[]): StoredClocks {
  const entries: unknown[] = clocks.map((clock) => storedForms.get(clock) ?? clock)
  for (const [index, entry] of stored.entries()) if (!readWorldClock(entry)) entries.splice(index, 0, entry)
  return entries
}

/** Does to any list what a save did to the one on screen. */
export type ClockChange = (stored: StoredClocks) => StoredClocks

export const changeBetween =
  (before: readonly WorldClockEntry[], after: readonly WorldClockEntry[]): ClockChange =>
  (stored) =>
    withClocks(stored, mergeList(before, after, clocksIn(stored)))

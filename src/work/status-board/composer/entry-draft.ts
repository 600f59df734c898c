import { mergeFields } from '~/foundation/edits/merge'
import type { OwnStatusEntry, StatusDraft, StatusHistoryEntry } from '~/platform/bridge/tool-records/status-board'
import { type EntryTexts, type SectionKey, writtenSections } from '../sections'

/* What can happen to the entry being written. A change that changes nothing gives back the same object. */

export const emptyEntry: OwnStatusEntry = { today: '', upcoming: '', blockers: '', source: 'manual' }

export function trimEntry({ today, upcoming, blockers, source }: OwnStatusEntry): OwnStatusEntry {
  return { today: today.trim(), upcoming: upcoming.trim(), blockers: blockers.trim(), source }
}

/** An empty text has no line, not a blank one. */
const linesOf = (text: string) => (text.trim() ? text.trim().split('\n') : [])

const inLines = ({ today, upcoming, blockers, source }: OwnStatusEntry) => ({
  today: linesOf(today),
  upcoming: linesOf(upcoming),
  blockers: linesOf(blockers),
  source,
})

/** The newest entry with the lines that were added, changed or removed here, blank ones included. */
export function mergeEntry(opened: OwnStatusEntry, edited: OwnStatusEntry, newest: OwnStatusEntry): OwnStatusEntry {
  const { today, upcoming, blockers, source } = mergeFields(inLines(opened), inLines(edited), inLines(newest))
  return trimEntry({ today: today.join('\n'), upcoming: upcoming.join('\n'), blockers: blockers.join('\n'), source })
}

export function withText(entry: OwnStatusEntry, key: SectionKey, text: string): OwnStatusEntry {
  return text === entry[key] ? entry : { ...entry, [key]: text }
}

export function appendToSection(entry: OwnStatusEntry, key: SectionKey, addition: string): OwnStatusEntry {
  if (!addition.trim()) return entry
  return withText(entry, key, [entry[key].trimEnd(), addition.trim()].filter(Boolean).join('\n'))
}

export function fillEmptyFromPrevious(entry: OwnStatusEntry, previous: EntryTexts): OwnStatusEntry {
  return writtenSections(previous)
    .filter(({ key }) => !entry[key].trim())
    .reduce((filled, { key }) => withText(filled, key, previous[key].trim()), entry)
}

export function applyAiDraft(entry: OwnStatusEntry, draft: StatusDraft): OwnStatusEntry {
  return { ...entry, today: draft.today || entry.today, upcoming: draft.upcoming || entry.upcoming, source: 'ai-assisted' }
}

/** The sections in which an AI draft took the place of the user's own words. */
export function replacedSections(before: OwnStatusEntry, drafted: OwnStatusEntry): SectionKey[] {
  return writtenSections(before)
    .map(({ key }) => key)
    .filter((key) => drafted[key] !== before[key])
}

/** Puts back what a draft replaced, unless the user has worked on it since. */
export function undoAiDraft(entry: OwnStatusEntry, before: OwnStatusEntry, drafted: OwnStatusEntry): OwnStatusEntry {
  return replacedSections(before, drafted)
    .filter((key) => entry[key] === drafted[key])
    .reduce((restored, key) => withText(restored, key, before[key]), { ...entry, source: before.source })
}

export function previousEntry(history: StatusHistoryEntry[], date: string): StatusHistoryEntry | undefined {
  return history.find((entry) => entry.date < date && writtenSections(entry).length > 0)
}

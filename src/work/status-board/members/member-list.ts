/*
 * Decides who appears on the status board and in what order, as pure functions over the day's
 * entries. The user's own entry is kept apart: both colleague lists leave it out, and ownEntry
 * finds or makes it. Both also depend on hasDeparted, one to sort leavers last and the other to
 * drop them.
 */
import type { StatusBoardEntry } from '~/platform/bridge/tool-records/status-board'

export interface BoardFilters {
  /** A slug; empty for all. */
  department: string
  query: string
  missingOnly: boolean
  sort: 'status' | 'dept' | 'name'
}

export const noFilters: BoardFilters = { department: '', query: '', missingOnly: false, sort: 'status' }

type Named = Pick<StatusBoardEntry, 'user_tag' | 'display_name'>

const korean = new Intl.Collator('ko')

const orders: Record<BoardFilters['sort'], (a: StatusBoardEntry, b: StatusBoardEntry) => number> = {
  // Finds every pair equal; since sort is stable, the order received remains.
  status: () => 0,
  // In Korean collation "zzz" follows every Korean name.
  dept: (a, b) => korean.compare(a.department ?? 'zzz', b.department ?? 'zzz'),
  name: (a, b) => korean.compare(a.display_name ?? a.user_tag, b.display_name ?? b.user_tag),
}

export const hasDeparted = (entry: StatusBoardEntry): boolean => entry.employment === 'departed'

/**
 * Finds the query anywhere in the name or the tag, ignoring case and outer blanks; a blank query
 * matches everybody.
 */
export function matchesName({ display_name, user_tag }: Named, query: string): boolean {
  const sought = query.trim().toLowerCase()
  return [display_name ?? '', user_tag].some((name) => name.toLowerCase().includes(sought))
}

/** Everybody but the user, as the filters ask; who has left comes last. Ties keep the server's order. */
export function listColleagues(entries: StatusBoardEntry[], me: string, filters: BoardFilters): StatusBoardEntry[] {
  // The filters return a new array, so sorting leaves the caller's entries as they were. The
  // departure difference is 1, -1 or 0, and only 0 passes on to the chosen order.
  return entries
    .filter((entry) => entry.user_tag !== me && matchesName(entry, filters.query))
    .filter((entry) => !filters.department || entry.department_slug === filters.department)
    .filter((entry) => !filters.missingOnly || (entry.status === 'missing' && !hasDeparted(entry)))
    .sort((a, b) => Number(hasDeparted(a)) - Number(hasDeparted(b)) || orders[filters.sort](a, b))
}

export function colleaguesAtWork(entries: StatusBoardEntry[], me: string): StatusBoardEntry[] {
  // An 'auto' entry counts as having something to show; only 'missing' does not.
  return entries.filter((entry) => entry.user_tag !== me && !hasDeparted(entry) && entry.status !== 'missing')
}

/** The user has a card even where the server sent none. */
export function ownEntry(entries: StatusBoardEntry[], me: string): StatusBoardEntry {
  return (
    entries.find((entry) => entry.user_tag === me) ?? {
      user_tag: me,
      display_name: null,
      department: null,
      department_slug: null,
      is_lead: false,
      status: 'missing',
      source: 'manual',
      today: '',
      upcoming: '',
      blockers: '',
      updated_at: null,
      leave: null,
      important_events: [],
    }
  )
}

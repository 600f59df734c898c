/*
 * Keeps the pinned tags in local storage and decides which colleagues are shown and in what order.
 * An unknown day stays apart from a free one through an undefined row.
 */
import { readLocalList } from '~/foundation/storage/local-storage'
import { writeUserLocal } from '~/foundation/store/user-change'
import type { FoundUser } from '~/platform/bridge/core'
import { listOf, textOf } from '~/platform/bridge/json-fields'
import type { TimelineRow } from '~/platform/bridge/tool-records/calendar'

const pinnedKey = 'parlora:timeline:pinned:v1'

/**
 * A tag stored twice counts once, at its first place.
 */
export const readPinnedTags = (): string[] => [...new Set(listOf(textOf)(readLocalList(pinnedKey)))]
export const storePinnedTags = (tags: readonly string[]): void => void writeUserLocal(pinnedKey, JSON.stringify(tags))

export interface StaffFilters {
  withEvents: boolean
  pinnedOnly: boolean
}

export interface StaffMember {
  user: FoundUser
  /** Undefined while it is not known what the person does that day. */
  row: TimelineRow | undefined
}

/**
 * An unknown day counts 0 like a free one, so the withEvents filter hides both.
 */
export const countItems = (row: TimelineRow | undefined): number => (row ? row.events.length + row.busy.length : 0)

const korean = new Intl.Collator('ko')
/**
 * A null or empty name falls back to the tag, so sorting always has a text to compare.
 */
const nameOf = ({ user }: StaffMember) => user.display_name || user.user_tag

/** Pinned people first, then by name. */
export function displayedStaff(staff: readonly StaffMember[], pinnedTags: readonly string[], filters: StaffFilters): StaffMember[] {
  const isPinned = ({ user }: StaffMember) => pinnedTags.includes(user.user_tag)
  // The filter returns a new array, so sorting it in place leaves the caller's staff untouched.
  return staff
    .filter((member) => (!filters.pinnedOnly || isPinned(member)) && (!filters.withEvents || countItems(member.row) > 0))
    .sort((a, b) => Number(isPinned(b)) - Number(isPinned(a)) || korean.compare(nameOf(a), nameOf(b)))
}

import type { EventAttendee } from '~/platform/bridge/tool-records/calendar'

const outsidePrefix = 'ext:'

/** Two attendees with the same key are the same person. */
export function attendeeKey({ user_tag, email, display_name }: EventAttendee): string {
  return user_tag?.trim() || outsidePrefix + (email?.trim() || display_name?.trim() || 'guest').toLowerCase()
}

export function isExternalAttendee({ kind, user_tag }: EventAttendee): boolean {
  return kind === 'external' || !user_tag?.trim() || user_tag.startsWith(outsidePrefix)
}

export interface Colleague {
  user_tag: string
  display_name?: string | null
}

export function colleagueAttendee({ user_tag, display_name }: Colleague): EventAttendee {
  return { user_tag, ...(display_name && { display_name }), kind: 'internal' }
}

/** Whoever is in the list already is not added again. */
export function withAttendees(attendees: readonly EventAttendee[], added: readonly EventAttendee[]): EventAttendee[] {
  const byKey = new Map<string, EventAttendee>()
  for (const attendee of [...attendees, ...added]) if (!byKey.has(attendeeKey(attendee))) byKey.set(attendeeKey(attendee), attendee)
  return [...byKey.values()]
}

/** What each tab of the picker gets. */
export interface AttendeeTabProps {
  existingKeys: ReadonlySet<string>
  onAdd(...attendees: EventAttendee[]): void
}

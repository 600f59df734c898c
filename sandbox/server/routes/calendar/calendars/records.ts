import type { EventAttendee, RecurrenceRule, RsvpStatus } from '~/platform/bridge/tool-records/calendar'

export interface Calendar {
  id: string
  name: string
  color: string
  /** Into the company's calendar only its managers write; into a team's, all who see it. */
  type: 'personal' | 'team' | 'company'
  visibility: 'public' | 'private'
  owner: string
  /** The team that sees it though it is private. */
  unitId?: string
}

export interface Attendee extends EventAttendee {
  status?: 'invited' | RsvpStatus
}

/** An event with all its occurrences, if only one. It is replaced, never changed in place. Times are epoch milliseconds. */
export interface Series {
  id: string
  calendarId: string
  owner: string
  createdAt: number
  title: string
  description: string | null
  location: string | null
  allDay: boolean
  busy: boolean
  start: number
  end: number
  attendees: Attendee[]
  /** Minutes before the start. */
  reminders: number[]
  rule: RecurrenceRule | null
  /** The days, in Seoul, whose occurrence was deleted. */
  skippedDays: string[]
}

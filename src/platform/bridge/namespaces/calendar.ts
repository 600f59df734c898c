import type { SubscribeTo } from '../events'

export interface CalendarInfo {
  id: string
  name: string
  color: string
  visibility: 'public' | 'private'
  can_edit: boolean
  can_manage: boolean
  is_default: boolean
}

/** One occurrence of an event. */
export type CalendarEvent = unknown
/** One person's events and busy times in the team view. */
export type TimelineRow = unknown
/** Who is busy when. */
export type FreeBusy = unknown

export interface CalendarBridge {
  listCalendars(): Promise<CalendarInfo[]>
  createCalendar(calendar: {
    name: string
    color: string
    type: 'team' | 'personal'
    visibility: 'public' | 'private'
  }): Promise<CalendarInfo>
  updateCalendar(id: string, patch: object): Promise<CalendarInfo>
  deleteCalendar(id: string): Promise<unknown>
  listEvents(range: { start?: string; end?: string; calendar_ids?: string[] }): Promise<CalendarEvent[]>
  createEvent(event: object): Promise<CalendarEvent>
  updateEvent(id: string, patch: object): Promise<CalendarEvent>
  deleteEvent(id: string, options?: { scope?: 'this' | 'all'; occurrence?: string }): Promise<unknown>
  freeBusy(userTags: string[], start: string, end: string): Promise<FreeBusy>
  timeline(userTags: string[], start: string, end: string): Promise<Record<string, TimelineRow>>
  /** The calendar file as text. */
  exportIcs(id: string): Promise<string>
  rsvp(id: string, status: 'accepted' | 'tentative' | 'declined'): Promise<CalendarEvent>
}

/** A date found in a message, offered as an event. */
export type CalendarCandidate = unknown

export interface CalendarCandidatesBridge {
  byMessage(messageId: string): Promise<CalendarCandidate[]>
  detect(messageId: string, mode: 'auto'): Promise<CalendarCandidate | null>
  upsertAiDraft(messageId: string, draft: object): Promise<CalendarCandidate | null>
  updateDraft(id: string, draft: object): Promise<CalendarCandidate | null>
  save(id: string, draft?: object): Promise<{ candidate?: CalendarCandidate }>
  dismiss(id: string): Promise<unknown>
  /** Tells of the same changes as `ai.onContextChanged`. */
  onContextChanged: SubscribeTo<'ai:context:changed'>
}

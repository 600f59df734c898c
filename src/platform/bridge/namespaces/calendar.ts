/*
 * Gives the page two asynchronous surfaces: one reads and changes calendars and their events, the
 * other handles event proposals tied to a message. A proposal is reached by message id through
 * `byMessage`, `detect` or `upsertAiDraft`; after that its own id goes to `updateDraft`, `save` or
 * `dismiss`.
 */
import type { SubscribeTo } from '../events'
import type {
  CalendarEvent,
  CalendarInfo,
  DeletionScope,
  EventPatch,
  NewCalendarRequest,
  NewEventRequest,
  RsvpStatus,
  TimelineRow,
} from '../tool-records/calendar'
import type { AiCandidateDraft, CalendarCandidate, EditedCandidateDraft } from '../tool-records/calendar-candidates'

export interface CalendarBridge {
  listCalendars(): Promise<CalendarInfo[]>
  createCalendar(calendar: NewCalendarRequest): Promise<CalendarInfo>
  updateCalendar(id: string, patch: Partial<NewCalendarRequest>): Promise<CalendarInfo>
  deleteCalendar(id: string): Promise<unknown>
  /**
   * Each filter may be left out, but the range object itself is required, so the widest query is
   * `{}`.
   */
  listEvents(range: { start?: string; end?: string; calendar_ids?: string[] }): Promise<CalendarEvent[]>
  createEvent(event: NewEventRequest): Promise<CalendarEvent>
  updateEvent(id: string, patch: EventPatch): Promise<CalendarEvent>
  /**
   * The type does not tie `occurrence` to `scope`: either can be passed alone, and the compiler
   * will not notice a forgotten one.
   */
  deleteEvent(id: string, options?: { scope?: DeletionScope; occurrence?: string }): Promise<unknown>
  /** Who is busy when, by user tag. No screen asks for it. */
  freeBusy(userTags: string[], start: string, end: string): Promise<Record<string, unknown>>
  timeline(userTags: string[], start: string, end: string): Promise<Record<string, TimelineRow>>
  /** The calendar file as text. */
  exportIcs(id: string): Promise<string>
  rsvp(id: string, status: RsvpStatus): Promise<CalendarEvent>
}

export interface CalendarCandidatesBridge {
  byMessage(messageId: string): Promise<CalendarCandidate[]>
  /**
   * Null is a regular outcome here, so test for it before using the candidate's id.
   */
  detect(messageId: string, mode: 'auto'): Promise<CalendarCandidate | null>
  upsertAiDraft(messageId: string, draft: AiCandidateDraft): Promise<CalendarCandidate | null>
  updateDraft(id: string, draft: EditedCandidateDraft): Promise<CalendarCandidate | null>
  /** Without a draft the server registers the one it holds. */
  save(id: string, draft?: EditedCandidateDraft): Promise<{ candidate?: CalendarCandidate }>
  dismiss(id: string): Promise<unknown>
  /** Tells of the same changes as `ai.onContextChanged`. */
  onContextChanged: SubscribeTo<'ai:context:changed'>
}

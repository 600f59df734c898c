import { idOf, listOf, orElse, type Read, recordOf, textOf, textOrNull, timeOrNull } from '../json-fields'
import { readRecurrenceRule } from './calendar'

const readDraft = recordOf({
  title: '',
  start_at: timeOrNull,
  end_at: timeOrNull,
  all_day: false,
  location: textOrNull,
  /** Names, as the message has them. */
  attendees: listOf(textOf),
  /** Null leaves the choice to the server. */
  calendar_id: orElse(idOf, null),
  recurrence: orElse(readRecurrenceRule, null),
  /** The card opens with its fields. */
  needs_confirmation: false,
})

/** An appointment found in a message, offered as an event. */
export const readCalendarCandidate = recordOf({
  id: idOf,
  /** "saved" and "edited" are registered, "dismissed", "failed" and "stale" hidden; any other is open. */
  status: '',
  /** "qwen-webllm" is the parser on the device and "manual" a person; any other is the server's quick parser. */
  created_by: '',
  /** From 0 to 1. */
  confidence: 0,
  parse_warnings: listOf(textOf),
  draft: readDraft,
})

export type CalendarCandidate = Read<typeof readCalendarCandidate>
export type CandidateDraft = Read<typeof readDraft>

/** A draft as the user has corrected it on the card. */
export type EditedCandidateDraft = Omit<CandidateDraft, 'attendees' | 'calendar_id'>

/** What the parser on the device has found. */
export interface AiCandidateDraft extends Pick<CalendarCandidate, 'confidence' | 'parse_warnings' | 'draft'> {
  mode: 'auto'
  model_id: string
}

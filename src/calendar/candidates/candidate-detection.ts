import type { AppSettings, AttachmentRecord } from '~/platform/bridge/records'
import type { CandidateParsers } from './parsers/detect-candidate'

/** A window event; message rows listen to it and show the candidate. */
export const calendarCandidateUpsertEvent = 'parlora:calendar-candidate-upsert'

const maxSeen = 1500
const evictionBatch = 300

/** Message ids in the order in which they were first seen. */
const seen = new Set<string>()

/** True only for the first caller, so that a message is examined once in a window. */
function markCandidateSeen(messageId: string): boolean {
  if (seen.has(messageId)) return false
  seen.add(messageId)
  if (seen.size > maxSeen) for (const id of [...seen].slice(0, evictionBatch)) seen.delete(id)
  return true
}

/** The model on the device runs only once the user has been told what it costs in memory. */
export function candidateParsersOf(settings: AppSettings | null): CandidateParsers {
  return {
    quick: settings?.calendar_quick_parser_enabled !== false,
    ai: settings?.calendar_ai_parser_enabled === true && settings.calendar_ai_parser_memory_acknowledged === true,
  }
}

interface SentText extends CandidateParsers {
  isDm: boolean
  text: string
  attachments: AttachmentRecord[]
}

/** Plain channel texts may name an appointment. */
export function isCandidateEligible({ isDm, text, attachments, quick, ai }: SentText): boolean {
  return !isDm && (quick || ai) && text.trim() !== '' && attachments.length === 0
}

interface Detection extends CandidateParsers {
  messageId: string
  text: string
  delayMs?: number
}

/** Looks for an appointment a moment later and announces what it finds. */
export function scheduleCandidateDetection({ messageId, text, quick, ai, delayMs = 700 }: Detection): ReturnType<typeof setTimeout> {
  return setTimeout(async () => {
    if (!markCandidateSeen(messageId)) return
    // Nobody waits for a suggestion, so without the parsers' code there is none.
    const parsers = await import('./parsers/detect-candidate').catch(() => null)
    const candidate = await parsers?.detectCalendarCandidate(messageId, text, { quick, ai })
    if (candidate) window.dispatchEvent(new CustomEvent(calendarCandidateUpsertEvent, { detail: { messageId, candidate } }))
  }, delayMs)
}

import type { CalendarCandidate } from '~/platform/bridge/tool-records/calendar-candidates'
import { candidateService } from '../service'
import { parseCandidateOnDevice } from './device-parser'
import { isPastEventReport, recurrenceHintPattern, scheduleHintPattern } from './patterns'

/** Which parsers the user has switched on: the server's quick one, and the model on this device. */
export interface CandidateParsers {
  quick: boolean
  ai: boolean
}

/** The appointment a text speaks of, or nothing; never fails. */
export async function detectCalendarCandidate(
  messageId: string,
  text: string,
  { quick, ai }: CandidateParsers,
): Promise<CalendarCandidate | null> {
  if (isPastEventReport(text)) return null
  const onServer = quick ? [() => candidateService.detect(messageId)] : []
  const onDevice = ai && scheduleHintPattern.test(text) ? [() => parseCandidateOnDevice({ messageId, text })] : []
  // The model is slow, but better at repetitions.
  const parsers = recurrenceHintPattern.test(text) ? [...onDevice, ...onServer] : [...onServer, ...onDevice]
  for (const parse of parsers) {
    // Nobody has asked for a suggestion, so nobody is told that a parser failed.
    const candidate = await parse().catch(() => null)
    if (candidate) return candidate
  }
  return null
}

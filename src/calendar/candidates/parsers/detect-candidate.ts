import { notYetBuilt } from '~/foundation/on-demand/not-yet-built'
import type { CalendarCandidate } from '~/platform/bridge/namespaces/calendar'

/** Which parsers the user has switched on: the server's quick one, and the model on this device. */
export interface CandidateParsers {
  quick: boolean
  ai: boolean
}

/** The appointment a text speaks of, or nothing; never fails. */
export async function detectCalendarCandidate(
  _messageId: string,
  _text: string,
  _parsers: CandidateParsers,
): Promise<CalendarCandidate | null> {
  notYetBuilt()
  return null
}

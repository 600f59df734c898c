/*
 * Writes an event as chat text and sends text to a channel. The two steps are separate: the sender
 * takes any finished body and knows nothing of events.
 */
import { deliverMessage } from '~/foundation/conversations/deliver-message'
import { unconfirmedSendText } from '~/foundation/conversations/send-outcome'
import { formatMonthDayWeekday } from '~/foundation/dates/labels'
import type { CalendarEvent } from '~/platform/bridge/tool-records/calendar'
import { formatHours } from '../events/display'

/** The event as a chat message. */
export function shareText(event: CalendarEvent): string {
  const { title, start_at, all_day, location, description } = event
  const when = `${formatMonthDayWeekday(new Date(start_at))} ${all_day ? '종일' : formatHours(event)}`
  // A missing place or description drops out before the join, so it leaves no blank line. The
  // description brings a line break of its own, which sets it apart by one empty line.
  return [`📅 ${title}`, `🕐 ${when}`, location && `📍 ${location}`, description && `\n${description}`].filter(Boolean).join('\n')
}

/** Fails unless the message has arrived, or waits in the queue. */
export async function shareToChannel(channel: string, body: string): Promise<void> {
  const outcome = await deliverMessage({ channel, body })
  // The outcome comes back as a value, not as a rejection, so it has to be turned into an error
  // here for callers that only await.
  if (outcome.kind === 'unconfirmed') throw new Error(unconfirmedSendText)
}

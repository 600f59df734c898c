import { toast } from '~/foundation/toast/toast'
import type { EventDraft } from '~/platform/bridge/tool-records/calendar'
import { type CalendarAiDraft, parseCalendarDraft } from './calendar-draft'

export type CalendarAiEvent = EventDraft & { attendees: string[] }

/** Whom the search finds first for each name. Nobody is asked twice. Without the search nobody would be invited, so it fails then. */
async function resolveAttendeeTags(names: readonly string[]): Promise<string[]> {
  const tags = new Set<string>()
  for (const name of names) {
    const [found] = await api.searchUsers(name, 1)
    if (found?.user_tag) tags.add(found.user_tag)
  }
  return [...tags]
}

async function toCalendarEventPayload({ attendeeNames, ...event }: CalendarAiDraft): Promise<CalendarAiEvent> {
  return { ...event, attendees: await resolveAttendeeTags(attendeeNames) }
}

/** Tells the user when the answer holds no event. */
export async function calendarAnswerToEvent(answer: string): Promise<CalendarAiEvent | undefined> {
  const draft = parseCalendarDraft(answer)
  if (draft) return toCalendarEventPayload(draft)
  toast('일정 정보를 찾지 못했습니다. 날짜, 시간, 제목이 들어가도록 다시 요청해 주세요.', 'error')
}

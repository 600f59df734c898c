import { searchColleagues } from '~/foundation/people-search/search-colleagues'
import { toast } from '~/foundation/toast/toast'
import type { EventDraft } from '~/platform/bridge/tool-records/calendar'
import { type CalendarAiDraft, parseCalendarDraft } from './calendar-draft'

export type CalendarAiEvent = EventDraft & { attendees: string[] }

/** Who alone has exactly that name, or else who alone is found. Of several nobody can tell who is meant. */
async function findAttendee(name: string): Promise<string | undefined> {
  const found = await searchColleagues(name)
  const named = found.filter(({ display_name }) => display_name === name)
  const [attendee, ...others] = named.length === 1 ? named : found
  if (others.length === 0) return attendee?.user_tag
  toast(`"${name}" 와 일치하는 사용자가 여럿이라 초대하지 않았습니다.`, 'warn')
}

/** Nobody is asked twice. Without the search nobody would be invited, so it fails then. */
async function resolveAttendeeTags(names: readonly string[]): Promise<string[]> {
  const tags = new Set<string>()
  for (const name of names) {
    const tag = await findAttendee(name)
    if (tag) tags.add(tag)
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

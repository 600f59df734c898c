/*
 * Saves the editor's form as a new event or a change to an existing one, and reports the result in
 * a toast. Each toast waits for the service call, so a rejected save shows none here and the error
 * reaches the caller.
 */
import { toast } from '~/foundation/toast/toast'
import type { CalendarEvent } from '~/platform/bridge/tool-records/calendar'
import { createEvent, updateEvent } from '../service'
import { contentOfForm, type EventForm, keptItsDay, patchOfForm } from './event-form'

export async function createFromForm(form: EventForm, calendar_id: string | undefined): Promise<CalendarEvent> {
  const created = await createEvent({ ...contentOfForm(form), calendar_id })
  toast('일정을 등록했습니다', 'success')
  return created
}

export async function updateFromForm(form: EventForm, event: CalendarEvent, newest?: CalendarEvent): Promise<CalendarEvent> {
  const patch = patchOfForm(form, event, newest)
  // Sent under the series' id, not the occurrence's own. Without `newest`, the patch takes `event`
  // as the current state.
  const saved = await updateEvent(event.series_id, patch)
  if (keptItsDay(saved, event, patch)) toast('저장했지만, 반복 일정의 날짜는 옮겨지지 않았습니다', 'warn', { duration: 8000 })
  else toast('일정을 수정했습니다', 'success')
  return saved
}

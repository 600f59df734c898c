import { useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { useLoad } from '~/foundation/async/use-load'
import { toast } from '~/foundation/toast/toast'
import type { CalendarInfo } from '~/platform/bridge/tool-records/calendar'
import { type CalendarAiEvent, calendarAnswerToEvent } from './answer-to-event'
import { pickAssistantCalendar } from './calendar-draft'

const loadCalendars = async (): Promise<CalendarInfo[]> => (await import('~/calendar/service')).listCalendars()

async function createInCalendar(calendar_id: string, { location, attendees, ...event }: CalendarAiEvent): Promise<void> {
  const { createEvent } = await import('~/calendar/service')
  await createEvent({
    ...event,
    calendar_id,
    ...(location && { location }),
    attendees: attendees.map((user_tag) => ({ user_tag })),
  })
}

/**
 * Makes events of answers: at once, or through the editor. The calendars are loaded anew for each key, which is null while
 * the assistant is not about the calendar.
 */
export function useQuickAdd(calendarKey: string | null) {
  const { data: calendars = [], setData } = useLoad(calendarKey, loadCalendars, { keepPrevious: true })
  const [draft, setDraft] = useState<CalendarAiEvent>()

  /** The answer may be there before the calendars. */
  async function awaitCalendars(): Promise<readonly CalendarInfo[]> {
    if (calendars.length > 0) return calendars
    const loaded = await loadCalendars()
    setData(loaded)
    return loaded
  }

  const registration = useAction(
    async (answer: string) => {
      const calendar = pickAssistantCalendar(await awaitCalendars())
      if (!calendar) return void toast('등록 가능한 캘린더가 없습니다.', 'error')
      const event = await calendarAnswerToEvent(answer)
      if (!event) return
      await createInCalendar(calendar, event)
      toast('AI가 일정을 등록했습니다.', 'success')
    },
    { errorText: '일정 등록 실패: ' },
  )
  const review = useAction(async (answer: string) => {
    const event = await calendarAnswerToEvent(answer)
    if (!event) return
    // An event can be looked over without them.
    await awaitCalendars().catch(() => undefined)
    setDraft(event)
  })

  return {
    calendars,
    /** What the editor is open for. */
    draft,
    discardDraft: () => setDraft(undefined),
    registering: registration.isBusy,
    registerEventNow: registration.run,
    reviewEventDraft: review.run,
  }
}

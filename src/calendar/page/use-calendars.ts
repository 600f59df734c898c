import { useEffect, useEffectEvent, useState } from 'react'
import { catchUpAfterReconnect } from '~/foundation/async/catch-up'
import { useLoad } from '~/foundation/async/use-load'
import { useSubscription } from '~/foundation/async/use-subscription'
import { toggled } from '~/foundation/kit/choices/toggled'
import { toast } from '~/foundation/toast/toast'
import { errorMessage } from '~/platform/bridge/errors'
import { type CalendarInfo, readCalendarEvent } from '~/platform/bridge/tool-records/calendar'
import { listCalendars } from '../service'

const none: CalendarInfo[] = []

/** The user's calendars, and which of them are shown. Every load of the list shows the hidden ones again, but not a reconnection. */
export function useCalendars() {
  const [visibleIds, setVisibleIds] = useState<readonly string[]>([])
  const show = (ids: string[]) => setVisibleIds((visible) => [...new Set([...visible, ...ids])])
  const load = useLoad('calendars', listCalendars, {
    reportsRefreshFailure: true,
    onLoaded: (listed) => show(listed.map((calendar) => calendar.id)),
    onFailure: (failure) => toast(`캘린더 목록 실패: ${errorMessage(failure)}`, 'error'),
  })
  const calendars = load.data ?? none
  const calendarsById = new Map(calendars.map((calendar) => [calendar.id, calendar]))

  useSubscription(api.onCalendarEvent, (change) => {
    const event = readCalendarEvent(change.event)
    if (event && !calendarsById.has(event.calendar_id)) void load.refresh()
  })

  const catchUp = useEffectEvent(async () => {
    const listed = await listCalendars()
    show(listed.flatMap(({ id }) => (calendarsById.has(id) ? [] : id)))
    load.setData(listed)
  })
  useEffect(() => catchUpAfterReconnect(() => catchUp()), [])

  /** Also what belongs to a calendar that is not listed yet. */
  const isVisible = (id: string) => visibleIds.includes(id) || !calendarsById.has(id)
  const toggle = (id: string) => setVisibleIds((visible) => toggled(visible, id))
  return { calendars, calendarsById, visibleIds, isVisible, show, toggle, reload: load.reload }
}

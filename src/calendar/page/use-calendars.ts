/*
 * Loads the list of calendars and keeps, beside it, the ids that the user has hidden. Visibility
 * is stored as what is hidden, not as what is shown, so a calendar counts as visible until someone
 * hides it. The list is fetched anew when a pushed event names an unknown calendar, and after a
 * reconnection.
 */
import { useEffect, useEffectEvent, useState } from 'react'
import { catchUpAfterReconnect } from '~/foundation/async/catch-up'
import { useLoad } from '~/foundation/async/use-load'
import { useSubscription } from '~/foundation/async/use-subscription'
import { toggled } from '~/foundation/kit/choices/toggled'
import { toast } from '~/foundation/toast/toast'
import { errorMessage } from '~/platform/bridge/errors'
import { type CalendarInfo, readCalendarEvent } from '~/platform/bridge/tool-records/calendar'
import { listCalendars } from '../service'

/**
 * One shared array, so that `calendars` keeps its identity between renders while nothing is
 * loaded.
 */
const none: CalendarInfo[] = []

/** The user's calendars, and which of them are hidden. Every load of the list shows those again, but not a reconnection. */
export function useCalendars() {
  const [hiddenIds, setHiddenIds] = useState<readonly string[]>([])
  const load = useLoad('calendars', listCalendars, {
    reportsRefreshFailure: true,
    onLoaded: () => setHiddenIds([]),
    onFailure: (failure) => toast(`캘린더 목록 실패: ${errorMessage(failure)}`, 'error'),
  })
  const calendars = load.data ?? none
  const calendarsById = new Map(calendars.map((calendar) => [calendar.id, calendar]))

  useSubscription(api.onCalendarEvent, (change) => {
    const event = readCalendarEvent(change.event)
    // An event in a calendar that isn't listed means that the list is out of date. A push without
    // a readable event is ignored.
    if (event && !calendarsById.has(event.calendar_id)) void load.refresh()
  })

  // Puts the list in with `setData` instead of loading it, which leaves `onLoaded` out and so
  // keeps the hidden ids.
  const catchUp = useEffectEvent(async () => load.setData(await listCalendars()))
  useEffect(() => catchUpAfterReconnect(() => catchUp()), [])

  return {
    load,
    calendars,
    calendarsById,
    /** Also for a calendar that is not listed yet. */
    isVisible: (id: string) => !hiddenIds.includes(id),
    // Unlike `toggle`, this changes nothing for a calendar that is visible already.
    show: (id: string) => setHiddenIds((hidden) => hidden.filter((other) => other !== id)),
    toggle: (id: string) => setHiddenIds((hidden) => toggled(hidden, id)),
  }
}

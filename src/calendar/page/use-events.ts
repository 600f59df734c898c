import { useEffect, useEffectEvent } from 'react'
import { inBursts } from '~/foundation/async/pacing/bursts'
import { useLoad } from '~/foundation/async/use-load'
import { useSubscription } from '~/foundation/async/use-subscription'
import { toast } from '~/foundation/toast/toast'
import { errorMessage } from '~/platform/bridge/errors'
import { idOf } from '~/platform/bridge/json-fields'
import { type CalendarEvent, type DeletionScope, readCalendarEvent } from '~/platform/bridge/tool-records/calendar'
import { listEvents } from '../service'
import { applyChange, changeOf, type EventChange, isPartOf } from './event-changes'
import { type CalendarView, loadedRange } from './periods'

/** Changes that follow each other closely are drawn together. */
const burstMs = 80
const none: CalendarEvent[] = []

function followChanges(onChanges: (changes: EventChange[]) => void) {
  const bursts = inBursts(burstMs, onChanges)
  return api.onCalendarEvent?.((pushed) => {
    const deletedId = pushed.type === 'calendar.event_delete' ? idOf(pushed.event_id) : undefined
    const event = readCalendarEvent(pushed.event)
    if (deletedId) bursts.add({ kind: 'deleted', id: deletedId })
    else if (event) bursts.add(changeOf(event))
  })
}

/** The events of the shown period, of all calendars, kept current by what the server pushes. `onGone` gets those that others delete. */
export function useEvents(view: CalendarView, cursor: Date, onGone: (event: CalendarEvent) => void) {
  const load = useLoad({ view, cursor }, (shown) => listEvents(loadedRange(shown.view, shown.cursor)), {
    keepPrevious: true,
    reportsRefreshFailure: true,
    onFailure: (failure) => toast(`일정 조회 실패: ${errorMessage(failure)}`, 'error'),
  })

  function apply(changes: EventChange[]) {
    if (changes.some(({ kind }) => kind !== 'series')) load.update((events) => changes.reduce(applyChange, events))
    // After a failed load the events on screen may be another period's, which a change can't reach.
    if (load.error || changes.some(({ kind }) => kind === 'series')) void load.refresh()
  }

  const onPushed = useEffectEvent((changes: EventChange[]) => {
    const deletedIds = changes.flatMap((change) => (change.kind === 'deleted' ? change.id : []))
    for (const event of load.data ?? none) if (deletedIds.some((id) => isPartOf(event, id))) onGone(event)
    apply(changes)
  })
  useEffect(() => followChanges((changes) => onPushed(changes)), [])
  useSubscription(api.onWsReconnected, load.refresh)

  return {
    events: load.data ?? none,
    isLoading: load.isLoading,
    isFirstLoad: load.isLoading && !load.data,
    /** There is nothing to show, not even of another period. */
    hasFailed: load.error !== undefined && !load.data,
    reloadEvents: load.reload,
    noteSaved: (event: CalendarEvent) => apply([changeOf(event)]),
    noteDeleted: (id: string, scope: DeletionScope) =>
      apply(scope === 'this' ? [{ kind: 'deleted', id }, { kind: 'series' }] : [{ kind: 'deleted', id }]),
  }
}

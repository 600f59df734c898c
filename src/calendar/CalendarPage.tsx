/*
 * Joins position, calendars, events and editor windows, each from its own hook, and hands them to
 * the view that is chosen. The loaded events are filtered by visible calendar, and that one list
 * feeds the grids, the agenda, the day panel and the header's counts. Clicks come back through
 * openEditor, and what an editor saves or deletes is reported to the events again. The staff
 * timeline stands apart: it gets no events from here, only the calendars and the click handler.
 */
import { useSubscription } from '~/foundation/async/use-subscription'
import { handBackDraft } from '~/foundation/drafts/hand-back'
import { windowSize } from '~/foundation/geometry/measure'
import { Page } from '~/foundation/kit/page/Page'
import { ErrorStrip } from '~/foundation/kit/states/ErrorState'
import { Loading } from '~/foundation/kit/states/Loading'
import { isAppWindow } from '~/foundation/window/app-window'
import { useIsNarrow } from '~/foundation/window/viewport'
import type { CalendarEvent } from '~/platform/bridge/tool-records/calendar'
import { EventEditor } from './editor/EventEditor'
import { eventDraftKey } from './editor/event-form'
import { runsDuring, spanOf } from './events/spans'
import { CalendarAgendaList } from './lists/CalendarAgendaList'
import { CalendarDayPanel } from './lists/CalendarDayPanel'
import { eventsAround } from './lists/event-lists'
import { CalendarManagerMenu } from './manager/CalendarManagerMenu'
import { CalendarMonthGrid } from './month/CalendarMonthGrid'
import { CalendarHeader } from './page/CalendarHeader'
import { changeEditorWindows, closeEditorWindow, type EditorSubject, openEventEditorWindow, useEditorWindows } from './page/editor-windows'
import { newestOf } from './page/event-changes'
import { calendarViewRange, periodDays } from './page/periods'
import { announceReminder } from './page/reminders'
import { useCalendars } from './page/use-calendars'
import { useEvents } from './page/use-events'
import { usePosition } from './page/use-position'
import { StaffTimeline } from './timeline/StaffTimeline'
import { CalendarWeekDayGrid } from './week/CalendarWeekDayGrid'

/** Nothing of it is stored: view, period and hidden calendars last as long as the page is shown. */
export function CalendarPage() {
  // The cursor decides which period is drawn. The selected date is the day the panel lists and the
  // header's and panel's create buttons start from.
  const { view, cursor, selectedDate, moreFocusEventIds, setView, selectDay, step, showMore, openAgenda } = usePosition()
  const { load, calendars, calendarsById, isVisible, show, toggle } = useCalendars()
  // The list is changed through an imported function and not through this hook, so it lives
  // outside the component. The windows are drawn outside the switch between views, and changing
  // view or period leaves them open.
  const editors = useEditorWindows()
  // The callback gets an event that is gone. Its draft is handed back only when no open window
  // holds an event with the same id.
  const { events, isLoading, isFirstLoad, hasFailed, reloadEvents, noteSaved, noteDeleted } = useEvents(view, cursor, (gone) => {
    // An open editor keeps its text until it is closed.
    if (!editors.entries.some(({ subject }) => subject.event?.id === gone.id)) handBackDraft(eventDraftKey(gone))
  })
  // A narrow window has no day panel, so there the link to more events leads to the agenda
  // instead.
  const isNarrow = useIsNarrow()
  // The main window reminds whatever it shows.
  useSubscription(isAppWindow ? api.onCalendarReminder : undefined, announceReminder)

  // The full list is still needed below: an open editor looks there for the newest version of its
  // event, even while that event's calendar is hidden.
  const visibleEvents = events.filter((event) => isVisible(event.calendar_id))
  const period = calendarViewRange(view, cursor)
  // In milliseconds, for the header's count, which takes only the visible events that run during
  // the drawn period.
  const drawn = { start: Date.parse(period.start), end: Date.parse(period.end) }
  // Spread into the day panel further down, and also the source of the header's count for the
  // selected day.
  const panelLists = eventsAround(selectedDate, visibleEvents)

  // The change is given as a function of the current list, so windows opened in quick succession
  // build on each other. The window's width is measured at that moment, since it may have been
  // resized since the last render.
  const openEditor = (subject: EditorSubject) => changeEditorWindows((open) => openEventEditorWindow(open, subject, windowSize().width))
  const createAt = (defaultDate: Date) => openEditor({ defaultDate })
  // Here, not in the grid's line below: the slots of a week's hours are drawn once, and not again with each event.
  const days = periodDays(view, cursor)
  // Selects the day as well, so that the day panel moves to where the new event is being made.
  const createInSlot = (start: Date) => {
    selectDay(start)
    createAt(start)
  }
  // What each of the views needs, whichever way it gets its events.
  const eventView = { calendarsById, onEventClick: (event: CalendarEvent) => openEditor({ event }) }
  // For the month and week grids only. The agenda and the timeline have no selected day.
  const grid = { ...eventView, events: visibleEvents, selectedDate, onDayClick: selectDay }

  return (
    <Page>
      <CalendarHeader
        view={view}
        cursor={cursor}
        isLoading={isLoading}
        visibleCount={visibleEvents.filter((event) => runsDuring(spanOf(event), drawn)).length}
        selectedCount={panelLists.selectedDayEvents.length}
        managerMenu={<CalendarManagerMenu load={load} calendars={calendars} isVisible={isVisible} onToggle={toggle} />}
        onStep={step}
        onViewChange={setView}
        onCreate={() => createAt(selectedDate)}
      />
      {hasFailed && view !== 'timeline' && (
        <div className="shrink-0 p-2">
          <ErrorStrip text="일정을 불러오지 못했습니다" onRetry={reloadEvents} />
        </div>
      )}
      <div className="flex min-h-0 flex-1">
        <div className="min-w-0 flex-1">
          {view === 'month' && (
            <CalendarMonthGrid {...grid} cursor={cursor} onCreateClick={createAt} onMoreClick={isNarrow ? openAgenda : showMore} />
          )}
          {(view === 'week' || view === 'day') && (
            <CalendarWeekDayGrid {...grid} days={days} onSlotClick={createInSlot} onMoreClick={isNarrow ? openAgenda : selectDay} />
          )}
          {view === 'timeline' && (
            <StaffTimeline
              {...eventView}
              cursor={cursor}
              onCreateForUser={(defaultDate, user) => openEditor({ defaultDate, defaultAttendees: [user.user_tag] })}
            />
          )}
          {view === 'agenda' && isFirstLoad && <Loading />}
          {view === 'agenda' && !isFirstLoad && !hasFailed && <CalendarAgendaList {...eventView} events={visibleEvents} from={cursor} />}
        </div>
        {!isNarrow && view !== 'timeline' && view !== 'agenda' && (
          <CalendarDayPanel
            {...eventView}
            {...panelLists}
            selectedDate={selectedDate}
            moreFocusEventIds={moreFocusEventIds}
            onCreate={() => createAt(selectedDate)}
          />
        )}
      </div>
      {editors.entries.map(({ id, subject, twin, z, initial }) => (
        <EventEditor
          key={id}
          open
          {...subject}
          newest={subject.event && newestOf(subject.event, events)}
          twin={twin}
          calendars={calendars}
          initial={initial}
          zIndex={z}
          onClose={() => changeEditorWindows((open) => closeEditorWindow(open, id))}
          onSaved={(event) => {
            // The event may have been saved into a calendar that is hidden. Without this it would
            // be filtered out and seem lost right after saving.
            show(event.calendar_id)
            noteSaved(event)
          }}
          onDeleted={noteDeleted}
        />
      ))}
    </Page>
  )
}

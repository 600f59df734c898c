import { useState } from 'react'
import { startOfDay, toYmd } from '~/foundation/dates/local-days'
import { useTimeText } from '~/foundation/format/use-time-text'
import type { CalendarEvent } from '~/platform/bridge/tool-records/calendar'
import { type CalendarView, type Step, stepCursor } from './periods'

interface Selection {
  selectedDate: Date
  /** The events of that day behind the month's more button, when the day was selected by it. */
  moreFocusEventIds?: ReadonlySet<string>
}

/** Where in time the page stands. */
export function usePosition() {
  const [view, setView] = useState<CalendarView>('month')
  const [cursor, setCursor] = useState(() => new Date())
  const [selection, setSelection] = useState<Selection>(() => ({ selectedDate: startOfDay(cursor) }))

  const selectDay = (day: Date) => setSelection({ selectedDate: startOfDay(day) })

  // Whoever left it on today finds it on today in the morning, too: a new event begins on the selected day.
  const today = useTimeText(() => toYmd(new Date()))
  const [lastToday, setLastToday] = useState(today)
  if (today !== lastToday) {
    setLastToday(today)
    if (toYmd(cursor) === lastToday) setCursor(new Date())
    if (toYmd(selection.selectedDate) === lastToday) selectDay(new Date())
  }

  function step(direction: Step) {
    const next = stepCursor(view, cursor, direction)
    setCursor(next)
    selectDay(next)
  }

  function showMore(day: Date, hidden: CalendarEvent[]) {
    setCursor(day)
    setSelection({ selectedDate: day, moreFocusEventIds: new Set(hidden.map((event) => event.id)) })
  }

  /** For the narrow layout, which has no list beside the grid. */
  function openAgenda(day: Date) {
    setView('agenda')
    setCursor(day)
    selectDay(day)
  }

  return { view, cursor, ...selection, setView, selectDay, step, showMore, openAgenda }
}

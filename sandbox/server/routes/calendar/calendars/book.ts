/*
 * Holds the calendars and event series of one world in memory and works out under which calendar
 * each person sees a series, if at all. That placement drives the lists, the pushes, the deletion
 * notices and the split between open and busy times. Saving replaces the kept series, restarts its
 * reminders, tells those who lost sight of it, and sends the others a record of their own. Default
 * calendars and the one for invitations are not stored but added when somebody lists their
 * calendars.
 */
import type { CalendarEvent } from '~/platform/bridge/tool-records/calendar'
import type { Person } from '../../../../people/types'
import { seoulDay } from '../../../company/seoul-time'
import { Refusal } from '../../../refusal'
import { isoTime } from '../../../world/iso-time'
import type { World } from '../../../world/world'
import type { Calendar, Series } from './records'
import { nextStart, startOnDay, startsBetween } from './recurrence'
import { startReminders } from './reminders'
import { defaultCalendarId, isInvited, participantsOf, seesCalendar } from './rights'
import { seedCalendars } from './seed'

/** Where somebody finds the events they are invited to from calendars they can't see. Nobody owns it, so nobody writes in it. */
const invitations: Calendar = { id: 'invited', name: '초대받은 일정', color: '#64748b', type: 'personal', visibility: 'private', owner: '' }

const defaultCalendar = ({ tag }: Person): Calendar => ({
  id: defaultCalendarId(tag),
  name: '내 캘린더',
  color: '#14b8a6',
  type: 'personal',
  visibility: 'private',
  owner: tag,
})

/**
 * Occurrences of a repeating series need ids of their own, so the Seoul day is added: series `s`
 * gives `s_2026-03-02`. A single event keeps the series id.
 */
const occurrenceId = (series: Series, start: number) => (series.rule ? `${series.id}_${seoulDay(start)}` : series.id)

function eventRecord(series: Series, start: number, calendarId: string): CalendarEvent {
  // The end follows from the series' length: a series from 08:00 to 08:30 gives half an hour from
  // whichever start is passed in.
  return {
    id: occurrenceId(series, start),
    series_id: series.id,
    occurrence_date: seoulDay(start),
    calendar_id: calendarId,
    title: series.title,
    description: series.description,
    location: series.location,
    all_day: series.allDay,
    busy: series.busy,
    start_at: new Date(start).toISOString(),
    end_at: new Date(start + series.end - series.start).toISOString(),
    attendees: series.attendees,
    reminders: series.reminders.map((minutes) => ({ minutes_before: minutes })),
    recurrence: series.rule,
    recurring: series.rule !== null,
    owner_tag: series.owner,
    created_at: isoTime(series.createdAt),
  }
}

/** Keeps calendars and events, shows each person their share of them, and pushes changes and reminders. Who may write is for the caller to check. */
export function openCalendarBook(world: World) {
  const calendars = new Map<string, Calendar>()
  // The way to stop the reminders is kept beside the series, so whoever replaces or removes one
  // can cancel them.
  const kept = new Map<string, { series: Series; stopReminders(): void }>()
  const allSeries = () => [...kept.values()].map(({ series }) => series)

  /** The id of the calendar under which somebody sees the series, if they do. */
  function placeFor(series: Series, person: Person): string | undefined {
    const calendar = calendars.get(series.calendarId)
    // An id that is not in the map is taken for a default calendar, which only the person with
    // that default id sees.
    if (calendar ? seesCalendar(world, calendar, person) : series.calendarId === defaultCalendarId(person.tag)) return series.calendarId
    return series.owner === person.tag || isInvited(series, person.tag) ? invitations.id : undefined
  }

  // Viewers are worked out from the series passed in, not from the kept one, so this also serves
  // for a former version or one just removed.
  const viewersOf = (series: Series) => [...world.people.values()].filter((person) => placeFor(series, person))

  function tellDeleted(viewers: Person[], id: string): void {
    const tags = viewers.map(({ tag }) => tag)
    world.push(tags, { type: 'calendar.event_delete', event_id: id })
  }

  function keep(series: Series): void {
    // Without this, the reminders of the former version would go on beside the new ones.
    kept.get(series.id)?.stopReminders()
    kept.set(series.id, { series, stopReminders: startReminders(world, series) })
  }

  /** The first occurrence stands for its series in answers and pushes. */
  function recordFor(series: Series, person: Person) {
    return eventRecord(series, nextStart(series) ?? series.start, placeFor(series, person) ?? series.calendarId)
  }

  function occurrencesFor(series: Series, person: Person, from: number, to: number) {
    const place = placeFor(series, person)
    return place ? startsBetween(series, from, to).map((start) => eventRecord(series, start, place)) : []
  }

  function save(series: Series): void {
    // This comes before any change, so a refused save leaves the former series and its reminders
    // as they were.
    if (nextStart(series) === undefined) throw new Refusal(400, '반복 조건에 맞는 날이 없습니다.')
    // The former version has to be read before `keep` overwrites it; its viewers are compared with
    // the new placement.
    const before = kept.get(series.id)?.series
    keep(series)
    const shutOut = before ? viewersOf(before).filter((person) => !placeFor(series, person)) : []
    tellDeleted(shutOut, series.id)
    // Each viewer gets a separate push because the calendar id differs: the owner may see
    // `default-ara` where a guest of the event sees `invited`.
    for (const viewer of viewersOf(series)) world.push([viewer.tag], { type: 'calendar.event_upsert', event: recordFor(series, viewer) })
  }

  function remove(series: Series): void {
    kept.get(series.id)?.stopReminders()
    kept.delete(series.id)
    tellDeleted(viewersOf(series), series.id)
  }

  const seed = seedCalendars(world)
  for (const calendar of seed.calendars) calendars.set(calendar.id, calendar)
  // `keep` starts the reminders but pushes nothing, unlike `save`.
  for (const series of seed.series) keep(series)

  return {
    save,
    remove,
    recordFor,

    /** The default calendar comes first. */
    calendarsOf(person: Person): Calendar[] {
      const shared = [...calendars.values()].filter((calendar) => seesCalendar(world, calendar, person))
      // The calendar for invitations is listed only while some series falls there for this person.
      const hasInvitations = allSeries().some((series) => placeFor(series, person) === invitations.id)
      return [defaultCalendar(person), ...shared, ...(hasInvitations ? [invitations] : [])]
    },

    addCalendar: (calendar: Calendar) => void calendars.set(calendar.id, calendar),

    /** Its events go to their owners' default calendars. */
    removeCalendar({ id }: Calendar): void {
      const orphans = allSeries().filter(({ calendarId }) => calendarId === id)
      // The calendar must still be in the map here. `save` finds the former viewers through it,
      // and if it were deleted first, people who saw the event only through the calendar would get
      // no deletion notice.
      for (const series of orphans) save({ ...series, calendarId: defaultCalendarId(series.owner) })
      calendars.delete(id)
    },

    seriesFor(id: string, person: Person): Series | undefined {
      const series = kept.get(id)?.series
      return series && placeFor(series, person) ? series : undefined
    },

    // Compares the placement, not the stored calendar id, so the calendar for invitations can be
    // asked for its series too.
    seriesIn: (calendar: Calendar, person: Person) => allSeries().filter((series) => placeFor(series, person) === calendar.id),

    removeOccurrence(series: Series, day: string): void {
      const start = startOnDay(series, day)
      if (start === undefined) throw new Refusal(404, '그 날짜의 일정을 찾을 수 없습니다.')
      const rest = { ...series, skippedDays: [...series.skippedDays, day] }
      // A single event, or a series whose last remaining day is skipped, goes as a whole, so no
      // series without occurrences stays behind.
      if (!series.rule || nextStart(rest) === undefined) remove(series)
      else {
        // Viewers hear only that this occurrence is gone; the series itself is not pushed again.
        keep(rest)
        tellDeleted(viewersOf(series), occurrenceId(series, start))
      }
    },

    /** One record for each occurrence that the person sees in the period, the earliest first. */
    eventsFor: (person: Person, from: number, to: number) =>
      allSeries()
        .flatMap((series) => occurrencesFor(series, person, from, to))
        .sort((a, b) => Date.parse(a.start_at) - Date.parse(b.start_at)),

    /** What takes a colleague's time. Of events that the viewer may not see, only the times. */
    timelineOf(tag: string, viewer: Person, from: number, to: number) {
      const theirs = allSeries().filter((series) => participantsOf(series).includes(tag))
      // Only series without a place for the viewer count here, so one never shows up both as an
      // event and as a busy time. Hidden events not marked busy are left out altogether.
      const busy = theirs
        .filter((series) => series.busy && !placeFor(series, viewer))
        .flatMap((series) => startsBetween(series, from, to).map((start) => eventRecord(series, start, series.calendarId)))
        .map(({ start_at, end_at, all_day }) => ({ start: start_at, end: end_at, all_day }))
      return { events: theirs.flatMap((series) => occurrencesFor(series, viewer, from, to)), busy }
    },
  }
}

/*
 * Serves calendars, events, answers to invitations, the export and the timeline. A request is
 * first narrowed to what the asker can see, which ends in 404 if there is nothing, then checked
 * for the right to act, which ends in 403. Only after that does it reach the book, which does not
 * check who may write, so each route that changes something has to do so itself. Changed events
 * are saved and answered through one helper.
 */
import { randomUUID } from 'node:crypto'
import type { FastifyRequest } from 'fastify'
import { type CalendarInfo, rsvpStatuses } from '~/platform/bridge/tool-records/calendar'
import type { Person } from '../../../../people/types'
import { refuseGuests } from '../../../company/rights'
import { dayMs } from '../../../company/seoul-time'
import type { Context } from '../../../context'
import { Refusal } from '../../../refusal'
import { fieldsOf, oneOf, requiredText, textOf, timeOf } from '../../../request-fields'
import { changedSeries, newSeries } from './event-fields'
import { calendarBookOf } from './home'
import type { Calendar, Series } from './records'
import { defaultCalendarId, isInvited, managesCalendar, writesInCalendar } from './rights'

const longestPeriodDays = 400
const mostTimelineRows = 80

function periodOf(request: FastifyRequest): [from: number, to: number] {
  const query = fieldsOf(request.query)
  const [from, to] = [timeOf(query.start), timeOf(query.end)]
  if (from === undefined || to === undefined) throw new Refusal(400, '조회 기간이 필요합니다.')
  // Exactly 400 days still pass. The limit also bounds how many occurrences a rule without an end
  // can give.
  if (to - from > longestPeriodDays * dayMs) throw new Refusal(400, `조회 기간은 ${longestPeriodDays}일을 넘을 수 없습니다.`)
  return [from, to]
}

const idOf = (request: FastifyRequest) => String(fieldsOf(request.params).id)

/** Calendars and their events. What somebody may not see does not exist for them. */
export function routes({ app, world, asker }: Context): void {
  const openBook = () => calendarBookOf(world)

  // The flags depend on the person asking, so one calendar can be editable for its owner and
  // read-only for somebody else.
  const calendarInfo = (calendar: Calendar, person: Person): CalendarInfo => ({
    id: calendar.id,
    name: calendar.name,
    color: calendar.color,
    visibility: calendar.visibility,
    can_edit: writesInCalendar(world, calendar, person),
    can_manage: managesCalendar(world, calendar, person),
    is_default: calendar.id === defaultCalendarId(person.tag),
  })

  async function seenCalendar(id: string, person: Person): Promise<Calendar> {
    // Searching the person's own list also finds the default calendar and the one for invitations,
    // which are not stored.
    const calendar = (await openBook()).calendarsOf(person).find((seen) => seen.id === id)
    if (!calendar) throw new Refusal(404, '캘린더를 찾을 수 없습니다.')
    return calendar
  }

  async function seenSeries(request: FastifyRequest): Promise<Series> {
    // The id in the path is that of the series; an occurrence id with a day at its end finds
    // nothing for a repeating event.
    const series = (await openBook()).seriesFor(idOf(request), asker(request))
    if (!series) throw new Refusal(404, '일정을 찾을 수 없습니다.')
    return series
  }

  async function editableSeries(request: FastifyRequest): Promise<Series> {
    const person = asker(request)
    const series = await seenSeries(request)
    // Somebody who was only invited may not see the calendar itself. Then none is found here, and
    // only being the owner helps.
    const calendar = (await openBook()).calendarsOf(person).find(({ id }) => id === series.calendarId)
    if (series.owner === person.tag || (calendar && managesCalendar(world, calendar, person))) return series
    throw new Refusal(403, '등록자와 캘린더 관리자만 바꿀 수 있습니다.')
  }

  async function saved(series: Series, person: Person) {
    const book = await openBook()
    book.save(series)
    // Comes after saving, so the record shows the calendar under which the person now sees the
    // event.
    return { event: book.recordFor(series, person) }
  }

  app.get('/api/v1/calendar/calendars', async (request) => {
    const person = asker(request)
    return { calendars: (await openBook()).calendarsOf(person).map((calendar) => calendarInfo(calendar, person)) }
  })

  app.post('/api/v1/calendar/calendars', async (request) => {
    const person = asker(request)
    const body = fieldsOf(request.body)
    // Unknown values fall back rather than refuse: a colour that is not `#` with six hex digits
    // becomes teal, and only the exact word `public` makes a calendar public.
    const calendar: Calendar = {
      id: randomUUID(),
      name: requiredText(body, 'name', '캘린더 이름이 필요합니다.').slice(0, 80),
      color: textOf(body.color)?.match(/^#[\da-f]{6}$/i)?.[0] ?? '#14b8a6',
      type: body.type === 'team' ? 'team' : 'personal',
      visibility: body.visibility === 'public' ? 'public' : 'private',
      owner: person.tag,
    }
    // Guests may still have private calendars. The check stands before `addCalendar`, so a refusal
    // leaves nothing behind.
    if (calendar.visibility === 'public') refuseGuests(person)
    const book = await openBook()
    book.addCalendar(calendar)
    return { calendar: calendarInfo(calendar, person) }
  })

  app.delete('/api/v1/calendar/calendars/:id', async (request) => {
    const person = asker(request)
    const calendar = await seenCalendar(idOf(request), person)
    if (!managesCalendar(world, calendar, person)) throw new Refusal(403, '캘린더 관리자만 삭제할 수 있습니다.')
    // A default calendar is made up whenever calendars are listed, so there is no stored one to
    // delete.
    if (calendar.id === defaultCalendarId(person.tag)) throw new Refusal(400, '기본 캘린더는 삭제할 수 없습니다.')
    const book = await openBook()
    book.removeCalendar(calendar)
    return { ok: true }
  })

  app.get('/api/v1/calendar/calendars/:id/export.ics', async (request, reply) => {
    const person = asker(request)
    const calendar = await seenCalendar(idOf(request), person)
    const { calendarFile } = await import('./icalendar')
    // Takes the series by where this person sees them, so exporting `invited` gives the events
    // they were invited to.
    return reply.type('text/calendar; charset=utf-8').send(calendarFile(world, calendar, (await openBook()).seriesIn(calendar, person)))
  })

  app.get('/api/v1/calendar/events', async (request) => ({ events: (await openBook()).eventsFor(asker(request), ...periodOf(request)) }))

  app.post('/api/v1/calendar/events', async (request) => {
    const person = asker(request)
    const body = fieldsOf(request.body)
    // `||` rather than `??`, so an empty calendar id also means the default calendar.
    const calendar = await seenCalendar(textOf(body.calendar_id) || defaultCalendarId(person.tag), person)
    // Seeing a calendar is not enough: `invited` is found above but refused here.
    if (!writesInCalendar(world, calendar, person)) throw new Refusal(403, '이 캘린더에는 일정을 등록할 수 없습니다.')
    return saved(newSeries(world, person.tag, calendar.id, body), person)
  })

  app.patch('/api/v1/calendar/events/:id', async (request) => {
    const series = await editableSeries(request)
    const body = fieldsOf(request.body)
    // One such field refuses the whole request, even if it also brings a valid new title. Nothing
    // has been changed by then.
    const clearsNothing = (['description', 'location'] as const).some((name) => body[name] === null && series[name] === null)
    if (clearsNothing) throw new Refusal(400, '비어 있는 항목에는 null을 보낼 수 없습니다.')
    return saved(changedSeries(world, series, body), asker(request))
  })

  app.delete('/api/v1/calendar/events/:id', async (request) => {
    const series = await editableSeries(request)
    const query = fieldsOf(request.query)
    const book = await openBook()
    // Only the scope `this` removes a single day, named by `occurrence` as in `2026-03-03`. With
    // another scope, or none, the whole series goes.
    if (query.scope === 'this') book.removeOccurrence(series, requiredText(query, 'occurrence'))
    else book.remove(series)
    return { ok: true }
  })

  app.post('/api/v1/calendar/events/:id/rsvp', async (request) => {
    const person = asker(request)
    // Being able to see the event is enough here, since people who were invited answer without the
    // right to edit.
    const series = await seenSeries(request)
    const status = oneOf(rsvpStatuses, fieldsOf(request.body).status)
    if (!status) throw new Refusal(400, '참석 여부가 필요합니다.')
    // Somebody may see the event through a shared calendar without being invited, and then has
    // nothing to answer.
    if (!isInvited(series, person.tag)) throw new Refusal(403, '초대받은 사람만 응답할 수 있습니다.')
    // Builds new attendees instead of changing the kept ones, so `save` still has the former
    // version to compare with.
    const attendees = series.attendees.map((attendee) => (attendee.user_tag === person.tag ? { ...attendee, status } : attendee))
    return saved({ ...series, attendees }, person)
  })

  app.get('/api/v1/calendar/timeline', async (request) => {
    const viewer = asker(request)
    refuseGuests(viewer)
    const period = periodOf(request)
    const tags = requiredText(fieldsOf(request.query), 'user_tags').split(',')
    // Tags are counted as sent, so repeated ones use up the limit although they end up as one row.
    if (tags.length > mostTimelineRows) throw new Refusal(400, `한 번에 ${mostTimelineRows}명까지 조회할 수 있습니다.`)
    const book = await openBook()
    // A tag that takes part in nothing still gets its row, with both lists empty.
    return { rows: Object.fromEntries(tags.map((tag) => [tag, book.timelineOf(tag, viewer, ...period)])) }
  })
}

import { act, fireEvent, render, screen, waitFor, within } from '@testing-library/react'
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { getToasts } from '~/foundation/toast/toast'
import { emit, standInApi } from '~/platform/bridge/testing/stand-in-api'
import type { CalendarEvent, CalendarInfo } from '~/platform/bridge/tool-records/calendar'
import { CalendarPage } from './CalendarPage'
import { eventAt, march } from './events/test-events'
import { noEditorWindows, openEventEditorWindow } from './page/editor-windows'

const mine: CalendarInfo = {
  id: 'mine',
  name: '내 캘린더',
  color: '#14b8a6',
  visibility: 'private',
  can_edit: true,
  can_manage: true,
  is_default: true,
}
const recurrence = { freq: 'WEEKLY', interval: 1, count: null, until: null } as const
/**
 * Each occurrence has an id of its own, such as "weekly 05", and shares the series_id weekly. That
 * shared id is what lets a change or deletion reach the whole series.
 */
const occurrence = (day: string) =>
  eventAt(`weekly ${day}`, `${day} 09:00`, `${day} 10:00`, { series_id: 'weekly', title: '주간 회의', recurring: true, recurrence })

const person = (user_tag: string, display_name: string) => ({ user_tag, display_name, email: null, avatar_url: null })

// Only the date is faked. Timers stay real, since waitFor depends on them to look again.
beforeEach(() => void vi.useFakeTimers({ now: march('08:00'), toFake: ['Date'] }))
afterEach(() => void vi.useRealTimers())

/**
 * Limited to the month grid, because the day panel beside it can show the same title and would
 * spoil the counts.
 */
const inMonth = (title: string) => within(screen.getByLabelText('월 달력')).queryAllByText(title)
const toasts = () => getToasts().map(({ message }) => message)
const staffLines = () =>
  within(screen.getByLabelText('직원 일정'))
    .queryAllByRole('listitem')
    .map((row) => row.textContent)
const showView = (name: string) => fireEvent.click(screen.getByRole('tab', { name }))
/**
 * Inside act, so that the page has taken in the event before the next line looks at it.
 */
const push = (event: CalendarEvent) => act(() => emit(api.onCalendarEvent, { type: 'calendar.event_upsert', event }))

async function showPage(events = [occurrence('05'), occurrence('12')]) {
  const calendar = { listCalendars: vi.fn(async () => [mine]), listEvents: vi.fn(async () => events), timeline: vi.fn(async () => ({})) }
  const searchUsers = vi.fn(async () => [person('kang', '강현우'), person('lee', '이도윤')])
  const setContext = vi.fn(async () => undefined)
  standInApi({ calendar, searchUsers, ai: { context: { set: setContext } } })
  render(<CalendarPage />)
  // Exactly two, so events passed in besides the two occurrences need another title, or must be
  // ones the page leaves out.
  await waitFor(() => expect(inMonth('주간 회의')).toHaveLength(2))
  return { ...calendar, searchUsers, setContext }
}

test('a series that no longer repeats loses its old occurrences, and a deleted series all of them', async () => {
  await showPage()
  // Belongs to the series but does not repeat, so it takes the place of both occurrences and one
  // title remains.
  push(eventAt('single', '09:00', '10:00', { series_id: 'weekly', title: '주간 회의' }))
  expect(inMonth('주간 회의')).toHaveLength(1)
  // The id sent is that of the series; no single event here is called weekly.
  act(() => emit(api.onCalendarEvent, { type: 'calendar.event_delete', event_id: 'weekly' }))
  await waitFor(() => expect(inMonth('주간 회의')).toHaveLength(0))
})

test('an event with unreadable times is left out, and one of an unknown calendar brings that calendar', async () => {
  // The third occurrence has the same title, so the wait for two inside showPage already proves
  // that it is left out.
  const { listCalendars } = await showPage([occurrence('05'), occurrence('12'), { ...occurrence('19'), end_at: 'never' }])
  // Changed only after the first load, so the calendar is still unknown when its event arrives and
  // the list has to be asked for again.
  listCalendars.mockResolvedValue([mine, { ...mine, id: 'invited' }])
  push(eventAt('초대', '20 09:00', '20 10:00', { calendar_id: 'invited' }))
  await waitFor(() => expect(inMonth('초대')).toHaveLength(1))
})

test('events whose calendar is not known are shown, and a reconnection brings new calendars while the hidden ones stay hidden', async () => {
  const foreign = eventAt('새 일정', '20 09:00', '20 10:00', { calendar_id: 'new' })
  const { listCalendars } = await showPage([occurrence('05'), occurrence('12'), foreign])
  fireEvent.click(screen.getByRole('button', { name: '캘린더 관리' }))
  fireEvent.click(screen.getByRole('button', { name: /^내 캘린더/ }))
  // Hiding the known calendar removes its meetings, while the event of the unknown one stays. The
  // same pair is expected after the reconnection, which shows that the choice outlives a new
  // calendar list.
  expect([inMonth('새 일정').length, inMonth('주간 회의').length]).toEqual([1, 0])
  listCalendars.mockResolvedValue([mine, { ...mine, id: 'new', name: '새 캘린더' }])
  act(() => emit(api.onWsReconnected, {}))
  await screen.findByRole('button', { name: /^새 캘린더/ })
  expect([inMonth('새 일정').length, inMonth('주간 회의').length]).toEqual([1, 0])
})

test('a hundred pushed changes of a series cause one reload, and one more after it', async () => {
  const { listEvents } = await showPage()
  // The calls of the first load are forgotten. The first reload then answers with nothing and any
  // later one with a single meeting, so seeing one title means that the second reload is through.
  listEvents
    .mockClear()
    .mockResolvedValueOnce([])
    .mockResolvedValue([occurrence('19')])
  for (let n = 0; n < 100; n++) push(occurrence('19'))
  await waitFor(() => expect(inMonth('주간 회의')).toHaveLength(1))
  // One reload for the first change, and one more for all that was pushed while it ran.
  expect(listEvents).toHaveBeenCalledTimes(2)
})

test('failed loads are told, and what was loaded before stays', async () => {
  const { listEvents, listCalendars } = await showPage()
  listEvents.mockRejectedValue(new Error('점검 중'))
  listCalendars.mockRejectedValue(new Error('점검 중'))
  fireEvent.click(screen.getByText('오늘'))
  // An event of an unknown calendar makes the page ask for the calendars again, which fails as
  // well.
  push({ ...occurrence('19'), calendar_id: 'unknown' })
  await waitFor(() => expect(toasts()).toEqual(expect.arrayContaining(['일정 조회 실패: 점검 중', '캘린더 목록 실패: 점검 중'])))
  // Two and not three: the pushed occurrence is not added while the reload of its series fails.
  expect(inMonth('주간 회의')).toHaveLength(2)
})

test('a colleague whose day could not be loaded does not count as free', async () => {
  const { searchUsers, timeline } = await showPage()
  showView('직원')
  await waitFor(() => expect(screen.getAllByText('일정 없음')).toHaveLength(2))
  // One colleague was loaded before and one is new, so the failing timeline leaves only the second
  // without a known day.
  searchUsers.mockResolvedValue([person('lee', '이도윤'), person('yi', '이하늘')])
  timeline.mockRejectedValue(new Error('점검 중'))
  fireEvent.change(screen.getByPlaceholderText('직원 검색'), { target: { value: '이' } })
  await waitFor(() => expect(toasts()).toContain('타임라인 조회 실패: 점검 중'))
  // The first row keeps its earlier answer that nothing is planned. The second must end with the
  // name, with no such claim after it.
  await waitFor(() => expect(staffLines()).toEqual([expect.stringMatching(/이도윤일정 없음$/), expect.stringMatching(/이하늘$/)]))
})

test('a pinned colleague comes first, also at the next visit', async () => {
  await showPage()
  showView('직원')
  const [, second] = await screen.findAllByLabelText('고정')
  // The check is for the type, as a destructured element may be undefined. If the button were
  // missing, the wait for the unpin label would fail.
  if (second) fireEvent.click(second)
  // Leaving the view unmounts the staff timeline, so the pin has to be kept somewhere outside it.
  showView('월')
  showView('직원')
  await screen.findByLabelText('고정 해제')
  expect(staffLines()[0]).toContain('이도윤')
})

test('the AI button tells the assistant the period, and opens it over the page', async () => {
  const { setContext } = await showPage()
  const opened = vi.fn()
  window.addEventListener('parlora:open-ai', opened)
  // Registered at once, so the listener goes away even when an expectation below fails.
  onTestFinished(() => window.removeEventListener('parlora:open-ai', opened))
  fireEvent.click(screen.getByLabelText('다음'))
  fireEvent.click(screen.getByLabelText('AI로 일정 등록'))
  await waitFor(() => expect(opened).toHaveBeenCalled())
  // One month on from 5 March, 08:00. Built from local time and then converted, so the expected
  // text holds in any time zone.
  const cursor = new Date('2026-04-05T08:00').toISOString()
  expect(setContext).toHaveBeenLastCalledWith({ kind: 'calendar', calendar: { title: '2026년 4월', view: 'month', cursor } })
})

test('a calendar left open on today is on today after midnight, and a new event begins there', async () => {
  // The interval is faked as well, and before rendering, so that the page's own interval is one
  // the test can move on.
  vi.useFakeTimers({ now: march('23:59'), toFake: ['Date', 'setInterval', 'clearInterval'] })
  await showPage()
  // The clock jumps to the next morning first; the minute that follows lets the interval fire and
  // the page notice the new day.
  vi.setSystemTime(march('06 08:00'))
  act(() => void vi.advanceTimersByTime(60_000))
  fireEvent.click(screen.getByRole('button', { name: '새 일정' }))
  expect(screen.getByRole<HTMLInputElement>('textbox', { name: '시작' }).value).toBe('2026-03-06 09:00')
})

test('editor windows cascade, and one event never has two', () => {
  const event = occurrence('05')
  // Seven requests give six windows, since the last one names an event that is already open. Each
  // window stands 28 to the right of and below the one before, and the sixth starts again at the
  // first place.
  const { entries } = [{ event }, {}, {}, {}, {}, {}, { event }].reduce(
    (open, subject) => openEventEditorWindow(open, subject, 1000),
    noEditorWindows,
  )
  expect(entries.map(({ initial }) => `${initial.x},${initial.y}`)).toEqual([
    '240,76',
    '268,104',
    '296,132',
    '324,160',
    '352,188',
    '240,76',
  ])
  // Asking again for the open event raises its window to the top instead of adding one.
  expect(entries.toSorted((a, b) => b.z - a.z)[0]?.subject.event).toBe(event)
})

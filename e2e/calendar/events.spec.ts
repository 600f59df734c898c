/*
 * Drives the web calendar through its views and its editor, and checks the results on the page,
 * over the API and in an exported file. Tests sign in through one fixture, which holds the page's
 * clock at a fixed Monday, so dates and weekdays can be written out as constants. Small locator
 * helpers find an event by its day and a field by its exact label. Where a second person or a
 * change from elsewhere is needed, the control fixture asks the server directly, or holds and
 * refuses its answers.
 */
import { readFile } from 'node:fs/promises'
import type { BrowserContextOptions, Locator, Page } from '@playwright/test'
import ICAL from 'ical.js'
import { button, dialog, messageRow, openChannel, sidebar, toast } from '../support/locators'
import { test as base, expect, phone } from '../support/people'
import { dayOf, editor, openCalendar, showView, staffRow } from './calendar-page'

/** A Monday morning in Seoul. On the Sunday before, New York's clocks went forward. */
const monday = new Date('2031-03-10T09:00:00+09:00')

const test = base.extend<{ atCalendar(name: string, options?: BrowserContextOptions): Promise<Page> }>({
  /** Signs somebody in and shows them the calendar on that Monday. */
  atCalendar: async ({ signIn }, use) =>
    use(async (name, options) => {
      const page = await signIn(name, options)
      // The time is fixed before the calendar opens, so that its first view already falls in the
      // week of that Monday. The page's date then stands still, however long a test takes.
      await page.clock.setFixedTime(monday)
      await openCalendar(page)
      return page
    }),
})

const eventOn = (page: Page, day: string, title: string) => dayOf(page, day).getByRole('button', { name: title })
const field = (page: Page, name: string) => editor(page).getByRole('textbox', { name, exact: true })
/**
 * The label must match exactly: by a part of it, '반복' would also find '반복 종료', and a locator with
 * two matches fails.
 */
const choice = (page: Page, name: string) => editor(page).getByRole('combobox', { name, exact: true })
const seriesQuestion = '반복 일정 전체를 수정할까요?'
/**
 * Reads a time without a zone as Seoul's and gives it in UTC: '2031-03-10T15:00' becomes
 * '2031-03-10T06:00:00.000Z'. That form has no plus sign, so it can stand in a query string as it
 * is.
 */
const seoul = (time: string) => new Date(`${time}+09:00`).toISOString()

test('a team is invited to a weekly series; a colleague answers and is reminded; it is changed and shared', async ({
  atCalendar,
  control,
}) => {
  const [jiwoo, seoyeon] = await Promise.all([atCalendar('한지우'), atCalendar('김서연')])
  await Promise.all([showView(jiwoo, '주'), showView(seoyeon, '주')])
  // The tags belong to the title and must be shown as typed. Were they taken for markup, the
  // searches for this text below would find nothing.
  const title = '<b>시안</b> 검토'

  await button(jiwoo, '3월 12일 (수) 14:00').click()
  await field(jiwoo, '제목').fill(title)
  await field(jiwoo, '장소').fill('소회의실')
  await choice(jiwoo, '반복').selectOption('매주')
  // The slot was a Wednesday, which the weekly rule takes by itself; Friday is added to it, and
  // the summary must then name both days.
  await button(editor(jiwoo), '금').click()
  await expect(editor(jiwoo)).toContainText('매주 수,금 · 계속')
  await button(editor(jiwoo), '10분 전').click()
  await button(editor(jiwoo), '+ 참석자 추가').click()
  const picker = dialog(jiwoo, '참석자 추가')
  await picker.getByRole('tab', { name: '팀별' }).click()
  await picker.getByRole('button', { name: '디자인' }).click()
  await button(picker, '팀 전원').click()
  // The whole team is in by now, so one of its members can no longer be picked singly.
  await expect(picker.getByRole('button', { name: '김서연' })).toBeDisabled()
  await button(picker, '닫기').click()
  await button(editor(jiwoo), '등록').click()
  await expect(editor(jiwoo)).toBeHidden()

  await eventOn(seoyeon, '2031-03-12', title).click()
  await expect(field(seoyeon, '제목')).toBeDisabled()
  // A guest may answer but not change the event. Joining both buttons in one locator makes the
  // count of zero cover the two of them.
  await expect(button(editor(seoyeon), '수정').or(button(editor(seoyeon), '삭제'))).toHaveCount(0)
  const accept = button(editor(seoyeon).getByRole('group', { name: '참석 여부' }), '참석')
  await accept.click()
  await expect(accept).toHaveAttribute('aria-pressed', 'true')
  await expect(toast(seoyeon, '전체 시리즈의 참석 여부를 저장했습니다')).toBeVisible()
  await button(editor(seoyeon), '닫기').last().click()

  await eventOn(jiwoo, '2031-03-14', title).click()
  await button(editor(jiwoo), '삭제').click()
  await button(editor(jiwoo), '이 일정만').click()
  await expect(editor(jiwoo)).toBeHidden()
  // The colleague's page is not reloaded: the deleted Friday has to vanish there by itself, while
  // Wednesday the 12th stays and is used next.
  await expect(eventOn(seoyeon, '2031-03-14', title)).toBeHidden()

  await eventOn(jiwoo, '2031-03-12', title).click()
  // An emptied field has to be saved as empty. If it were taken for a field left alone, the old
  // room would still be listed further down.
  await field(jiwoo, '장소').clear()
  await button(editor(jiwoo), '수정').click()
  await button(dialog(jiwoo, seriesQuestion), '수정').click()
  await expect(editor(jiwoo)).toBeHidden()
  await button(jiwoo, '3월 12일 (수)').click()
  const listed = jiwoo.getByRole('region', { name: '이 날의 일정' }).getByRole('button', { name: title })
  await expect(listed).not.toContainText('소회의실')
  await listed.click()
  await button(editor(jiwoo), '채널 공유').click()
  const sharing = dialog(jiwoo, '채널에 일정 공유')
  await sharing.getByRole('option', { name: '제품 기획' }).click()
  await button(sharing, '보내기').click()
  await expect(sharing).toBeHidden()
  await openChannel(jiwoo, '제품 기획')
  // No end was ever typed, so the event that began at 14:00 has the editor's own length of one
  // hour.
  await expect(messageRow(jiwoo, '3월 12일 (수) 14:00–15:00')).toContainText(title)

  // Ten minutes before 14:00 is 13:50, and one second more puts the clock just past the moment
  // when the reminder is due.
  await control.setClock(seoul('2031-03-12T13:50:01'))
  // One of them is in the calendar, the other in a channel.
  for (const page of [seoyeon, jiwoo]) await expect(toast(page, `${title} — 10분 후 시작`)).toBeVisible()
})

test('a meeting is made from the staff view, where a private event is only a busy time', async ({ atCalendar, control }) => {
  const doyun = await control.actAs('doyun.lee')
  await doyun.ask('POST', '/calendar/events', {
    title: '병원 예약',
    start_at: seoul('2031-03-10T15:00'),
    end_at: seoul('2031-03-10T16:00'),
  })
  const page = await atCalendar('한지우')
  await showView(page, '직원')
  const row = staffRow(page, '이도윤')
  // The busy bar is awaited first. A check that the title is hidden passes at once on a view that
  // has not loaded, and would prove nothing.
  await expect(row.getByText('바쁨').last()).toBeVisible()
  await expect(page.getByText('병원 예약')).toBeHidden()

  // Holds back the next day's answer to look at the view in between. The row may then show neither
  // the busy bar of the day before nor '일정 없음', which nobody knows yet; the pattern refuses both,
  // as '일정' is a part of the latter.
  const nextDay = await control.hold('GET /api/v1/calendar/timeline')
  await button(page, '다음').click()
  await nextDay.caught()
  await expect(row).not.toContainText(/바쁨|일정/)
  await nextDay.release()
  await expect(row).toContainText('일정 없음')

  // The name column, then 64 pixels for each hour from 07:00: ten minutes past two.
  await row.click({ position: { x: 200 + 7 * 64 + 11, y: 12 } })
  // The click is at 200 + 448 + 11 = 659 pixels. The last 11 of 64 are some ten minutes, yet the
  // start is 14:00: a click gives a rounded time, not the exact minute.
  await expect(field(page, '시작')).toHaveValue('2031-03-11 14:00')
  await field(page, '제목').fill('펌웨어 일정 조율')
  await button(editor(page), '등록').click()
  await expect(editor(page)).toBeHidden()
  await row.getByRole('button', { name: '펌웨어 일정 조율' }).click()

  // Only the saving is refused, so the event itself is still there. The editor has to tell the
  // server's reason and keep what was typed, or the user would have to type it again.
  await control.refuse('PATCH /api/v1/calendar/events/*', 404, { error: '일정을 찾을 수 없습니다.' })
  await field(page, '장소').fill('라운지')
  await button(editor(page), '수정').click()
  await expect(toast(page, '저장 실패: 일정을 찾을 수 없습니다.')).toBeVisible()
  await expect(field(page, '장소')).toHaveValue('라운지')
})

/**
 * Expands a calendar file into lines of start and title, such as '2031-03-14T23:00:00.000Z title'.
 * The iterator works through a repeat rule and leaves out the dates that the file excludes; an
 * event without a rule gives its one start. The loop ends when the iterator has no more, so a
 * series without an end must not be given to it. Lines come in the order of the file's events,
 * unsorted.
 */
function occurrencesIn(file: string): string[] {
  const calendar = new ICAL.Component(ICAL.parse(file))
  return calendar.getAllSubcomponents('vevent').flatMap((component) => {
    const event = new ICAL.Event(component)
    const starts = event.iterator()
    const found: string[] = []
    for (let start = starts.next(); start; start = starts.next()) found.push(`${start.toJSDate().toISOString()} ${event.summary}`)
    return found
  })
}

test("a new calendar's export holds exactly the occurrences that the month shows, which outlive the calendar", async ({ atCalendar }) => {
  const page = await atCalendar('한지우')
  // The semicolon and the commas have to be escaped in an iCalendar text, and the title is longer
  // than the 75 octets after which a line is folded: its Hangul alone takes 111 in UTF-8. It comes
  // back unchanged only if both are done properly.
  const title = '성수 플래그십 오픈 준비; 사이니지, 음향, 조명과 안내 데스크를 함께 돌아보는 아침 현장 점검'
  await button(page, '캘린더 관리').click()
  await button(page, '새 캘린더').click()
  await page.getByPlaceholder('캘린더 이름').fill('오픈 준비')
  await button(page, '만들기').click()

  await button(page, '3월 15일 (토)').dblclick({ position: { x: 60, y: 100 } })
  await field(page, '제목').fill(title)
  await choice(page, '캘린더').selectOption('오픈 준비')
  await field(page, '시작').fill('2031-03-15 08:00')
  await choice(page, '반복').selectOption('매주')
  await choice(page, '반복 종료').selectOption('횟수')
  // Four weekly times from 15 March are the 15th, 22nd and 29th and 5 April. The 22nd is deleted
  // below, which leaves three and must not bring a fifth week in its place.
  await field(page, '반복 횟수').fill('4')
  await button(editor(page), '등록').click()
  await expect(editor(page)).toBeHidden()
  await eventOn(page, '2031-03-22', title).click()
  await button(editor(page), '삭제').click()
  await button(editor(page), '이 일정만').click()

  // 5 April is seen in the March view too, since the week of Monday the 31st runs on into it.
  const days = ['2031-03-15', '2031-03-29', '2031-04-05']
  // A locator is looked up afresh at each use, so this one serves for the days shown now, for none
  // while the calendar is switched off, and for their return.
  const cells = page.locator('[data-day]').filter({ hasText: `08:00${title}` })
  await expect.poll(() => cells.evaluateAll((found) => found.map((cell) => cell.getAttribute('data-day')))).toEqual(days)

  await button(page, '캘린더 관리').click()
  const row = dialog(page, '캘린더 관리').getByRole('listitem').filter({ hasText: '오픈 준비' })
  await row.hover()
  const [download] = await Promise.all([page.waitForEvent('download'), button(row, 'ICS 내보내기').click()])
  // Both sides are compared in order and as UTC instants, so a wrong zone in the file would show
  // as a shifted time.
  expect(occurrencesIn(await readFile(await download.path(), 'utf8'))).toEqual(days.map((day) => `${seoul(`${day}T08:00`)} ${title}`))

  // A click on the calendar's name hides its events. They are hidden before the deletion so that
  // their return at the end shows they have outlived the calendar.
  await row.getByRole('button', { name: '오픈 준비' }).click()
  await expect(cells).toHaveCount(0)

  await button(row, '삭제').click()
  await button(dialog(page, /캘린더를 삭제할까요/), '삭제').click()
  await expect(toast(page, '캘린더를 삭제했습니다')).toBeVisible()
  await expect(row).toBeHidden()
  await expect(cells).toHaveCount(days.length)
})

/** A view may still be finding its scale. */
async function expectAligned(axis: 'x' | 'y', one: Locator, other: Locator): Promise<void> {
  const distance = async () => {
    const [box, otherBox] = await Promise.all([one.boundingBox(), other.boundingBox()])
    // While either element has no box this gives null, which is not 0, so the poll goes on until
    // both are laid out and their edges agree exactly.
    return box && otherBox && box[axis] - otherBox[axis]
  }
  await expect.poll(distance).toBe(0)
}

/**
 * The fixed Monday, 09:00 in Seoul, is still Sunday the 9th at 20:00 in New York, so each row's
 * day is today where its page runs. In New York that day skips an hour at night, and 08:00 comes
 * only seven hours after midnight. A view that placed events by the hours elapsed would put this
 * one at 07:00.
 */
const devices = [
  [
    'in a wide window in New York, on the day its clocks change',
    { timezoneId: 'America/New_York' },
    '2031-03-09',
    '2031-03-09T08:00-04:00',
  ],
  ['on a phone', phone, '2031-03-10', '2031-03-10T08:00+09:00'],
] as const

for (const [where, options, day, eightOClock] of devices) {
  test(`all five views show an event at its hour ${where}`, async ({ atCalendar, control }) => {
    const start = Date.parse(eightOClock)
    const jiwoo = await control.actAs('jiwoo.han')
    const times = { start_at: new Date(start).toISOString(), end_at: new Date(start + 3_600_000).toISOString() }
    await jiwoo.ask('POST', '/calendar/events', { title: '도면 확인', ...times })
    const page = await atCalendar('한지우', options)
    const event = eventOn(page, day, '도면 확인')
    await expect(event).toContainText('08:00')

    for (const view of ['주', '일'] as const) {
      await showView(page, view)
      await expect(event).toContainText('08:00–09:00')
      // Names of empty hours end in a weekday in brackets and the time, as in '3월 12일 (수) 14:00'.
      // The pattern therefore finds the slot and not the event lying over it.
      const slot = dayOf(page, day).getByRole('button', { name: /\) 08:00$/ })
      await expectAligned('y', event, slot)
    }

    await showView(page, '직원')
    const bar = staffRow(page, '한지우').getByRole('button', { name: '도면 확인' })
    // Hours run from left to right in the staff view, so here the bar is held against the heading
    // of its hour along x, not y.
    await expectAligned('x', bar, page.getByText('08:00', { exact: true }))

    await showView(page, '일정')
    await page.getByRole('group', { name: '일정 목록' }).getByRole('button', { name: '08:00 도면 확인' }).click()
    await expect(field(page, '시작')).toHaveValue(`${day} 08:00`)
    // The page as a whole must not scroll sideways, which matters most at the phone's width.
    await expect.poll(() => page.evaluate(() => document.documentElement.scrollWidth <= innerWidth)).toBe(true)
  })
}

test('a double click opens one window, where a time typed alone keeps the day, and a time that nobody can read stops the save', async ({
  atCalendar,
}) => {
  const page = await atCalendar('한지우')
  await showView(page, '주')
  // Beside the window that it opens: both clicks reach the hour.
  await button(page, '3월 9일 (일) 14:00').dblclick()
  // The typing that follows goes to whatever has the focus, so the title must have it first, and
  // must have kept it after the second click.
  await expect(field(page, '제목')).toBeFocused()
  await page.keyboard.type('현장 확인')
  // As after Tab, which selects the whole field.
  await field(page, '시작').selectText()
  await page.keyboard.type('14:30')
  await field(page, '종료').selectText()
  // There is no hour 25. The save has to stop with the text left as typed and the focus on this
  // field, while the readable start is completed to '2031-03-09 14:30'.
  await page.keyboard.type('25:30')
  await button(editor(page), '등록').click()
  await expect(toast(page, '날짜나 시각을 읽을 수 없습니다')).toBeVisible()
  await expect(field(page, '시작')).toHaveValue('2031-03-09 14:30')
  await expect(field(page, '종료')).toHaveValue('25:30')
  await expect(field(page, '종료')).toBeFocused()
  await field(page, '종료').fill('15:30')
  await button(editor(page), '등록').click()
  await expect(editor(page)).toBeHidden()
  await eventOn(page, '2031-03-09', '현장 확인').click()
  await expect(field(page, '종료')).toHaveValue('2031-03-09 15:30')
})

test('what was typed for a day is there again after the chat and a reload, two people change one event, and today is counted', async ({
  atCalendar,
  control,
}) => {
  const page = await atCalendar('한지우')
  await showView(page, '주')
  const slot = button(page, '3월 10일 (월) 14:00')
  await slot.click()
  await field(page, '제목').fill('현장 점검')
  await openChannel(page, '제품 기획')
  await openCalendar(page)
  await expect(field(page, '제목')).toHaveValue('현장 점검')
  await button(editor(page), '닫기').last().click()
  await showView(page, '주')
  await button(page, '3월 10일 (월) 16:00').click()
  // What was typed belongs to the 14:00 slot alone: another hour of the same day opens empty.
  await expect(field(page, '제목')).toHaveValue('')
  await page.reload()
  await openCalendar(page)
  await showView(page, '주')
  await slot.click()
  await expect(field(page, '제목')).toHaveValue('현장 점검')
  await expect(editor(page)).toContainText('저장하지 않은 변경이 있습니다')
  const shortcut = sidebar(page).getByRole('button', { name: /^일정/ })
  // The count is read before the save, as it is the change in the shortcut's text that shows
  // today's new event was counted.
  const before = await shortcut.innerText()
  await button(editor(page), '등록').click()
  await expect(editor(page)).toBeHidden()
  await expect(shortcut).not.toHaveText(before)

  const saved = eventOn(page, '2031-03-10', '현장 점검')
  await saved.click()
  await field(page, '장소').fill('3층')
  const { ask } = await control.actAs('jiwoo.han')
  // The range covers the 10th and the 11th, and the start of the title fits both the old and the
  // new one, so the event is found before and after it is moved and renamed.
  const readEvents = async () => {
    const { body } = await ask('GET', `/calendar/events?start=${seoul('2031-03-09T00:00')}&end=${seoul('2031-03-16T00:00')}`)
    return body.events.filter((event: { title: string }) => event.title.startsWith('현장'))
  }
  const [{ series_id }] = await readEvents()
  // This change arrives while the editor is open with only the place altered. The save below must
  // send no more than what was altered there; sending the whole form would put back the old title
  // and time.
  await ask('PATCH', `/calendar/events/${series_id}`, {
    title: '현장 점검 2차',
    start_at: seoul('2031-03-11T10:00'),
    end_at: seoul('2031-03-11T11:00'),
    attendees: [{ user_tag: 'doyun.lee', kind: 'internal' }],
  })
  await button(editor(page), '+ 참석자 추가').click()
  const search = dialog(page, '참석자 추가').getByRole('combobox')
  for (const name of ['김서연', '박하린', '강현우']) {
    await search.fill(name)
    // Enter takes the option that is selected, so the right one has to be selected before the key
    // is pressed. The emptied search then shows that the pick was taken and the next name can be
    // typed.
    await expect(dialog(page, '참석자 추가').getByRole('option', { name, selected: true })).toBeVisible()
    await search.press('Enter')
    await expect(search).toHaveValue('')
  }
  await button(dialog(page, '참석자 추가'), '닫기').click()
  await button(editor(page), '수정').click()
  await expect(editor(page)).toBeHidden()
  expect(await readEvents()).toMatchObject([{ title: '현장 점검 2차', location: '3층', start_at: seoul('2031-03-11T10:00') }])
  const [{ attendees }] = await readEvents()
  const invited = attendees.map((person: { display_name: string }) => person.display_name)
  // The guest added over the API has to remain beside the three picked in the editor, so a list of
  // guests is merged and not replaced.
  expect(invited.toSorted()).toEqual(['강현우', '김서연', '박하린', '이도윤'])
})

test('a series follows the day that is typed, says so when it keeps its day, and ends where it is switched off', async ({ atCalendar }) => {
  const page = await atCalendar('한지우')
  // The repeat is chosen before the date is typed. The editor starts from today, a Monday, and the
  // rule has to move along to Thursday the 13th; otherwise the weekly event would not be found on
  // the 20th.
  const create = async (title: string, frequency: string) => {
    await button(page, '새 일정').click()
    await field(page, '제목').fill(title)
    await choice(page, '반복').selectOption(frequency)
    await field(page, '시작').fill('2031-03-13 10:00')
    await field(page, '종료').fill('2031-03-13 11:00')
    await button(editor(page), '등록').click()
    await expect(editor(page)).toBeHidden()
  }
  await create('품질 회의', '매주')
  await eventOn(page, '2031-03-20', '품질 회의').click()
  await choice(page, '반복').selectOption('안 함')
  await button(editor(page), '수정').click()
  // Declining the question must leave the editor open with its change, so that the same save can
  // be asked for again.
  await button(dialog(page, seriesQuestion), '취소').click()
  await button(editor(page), '수정').click()
  await button(dialog(page, seriesQuestion), '수정').click()
  // The series was switched off from its second date, the 20th. That date stays as a single event
  // and the first one goes.
  await expect(eventOn(page, '2031-03-13', '품질 회의')).toBeHidden()
  await expect(eventOn(page, '2031-03-20', '품질 회의')).toBeVisible()

  await create('월간 보고', '매월')
  await eventOn(page, '2031-03-13', '월간 보고').click()
  // Moving a monthly event from the 13th to the 12th does not move its day in the month. The save
  // goes through, but the user has to be told that the date was kept.
  await field(page, '시작').fill('2031-03-12 10:00')
  await field(page, '종료').fill('2031-03-12 11:00')
  await button(editor(page), '수정').click()
  await button(dialog(page, seriesQuestion), '수정').click()
  await expect(toast(page, '반복 일정의 날짜는 옮겨지지 않았습니다')).toBeVisible()
  await expect(eventOn(page, '2031-03-13', '월간 보고')).toBeVisible()
})

test('on a phone, what a day has no room for is listed in the agenda', async ({ atCalendar, control }) => {
  const { ask } = await control.actAs('jiwoo.han')
  // Four events at the same hour are more than a phone's day can show, in the month as in the
  // week, so the last of them can be reached only through the button for the rest.
  for (const title of ['하나', '둘', '셋', '넷']) {
    await ask('POST', '/calendar/events', { title, start_at: seoul('2031-03-15T10:00'), end_at: seoul('2031-03-15T11:00') })
  }
  const page = await atCalendar('한지우', phone)
  await dayOf(page, '2031-03-15').getByRole('button', { name: /^\+/ }).click()
  const agenda = page.getByRole('group', { name: '일정 목록' })
  await expect(agenda.getByRole('heading').first()).toHaveText(/3월 15일/)
  await expect(agenda.getByRole('button', { name: /넷/ })).toBeVisible()
  await showView(page, '주')
  await dayOf(page, '2031-03-15')
    .getByRole('button', { name: /더 보기/ })
    .click()
  await expect(agenda.getByRole('button', { name: /넷/ })).toBeVisible()
})

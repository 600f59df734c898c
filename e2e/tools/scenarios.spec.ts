/*
 * Runs guided scenarios in the desktop messenger: a tour walked by hand, an SSH check that follows
 * what the user does, and a signage check that runs by itself or is broken off. The first steps
 * are the same in all of them: open the runner, allow it, and start a scenario by the name of its
 * card. From then on the bar's counter, such as 2/7, tells the test how far the run has come. The
 * signage tests also count the server's records as another person, before and after, to see that a
 * run removes what it made.
 */
import type { Page } from '@playwright/test'
import { readSshLogin } from '../../sandbox/server/routes/tools/ssh-servers/switches'
import { expectAccessible } from '../support/accessibility'
import { button, dialog, messageField, messageRow, openChannel, openTool, sidebar, sidebarRow, toast } from '../support/locators'
import { expect, test } from '../support/people'
import { connectBy, enterCommand, state, terminalText, trustHostKey } from './ssh-windows'

async function openRunner(page: Page): Promise<void> {
  await openTool(page, '시나리오 러너')
  await button(page, '허용').click()
}

const start = (page: Page, scenario: string, how: '시작' | '자동 실행') =>
  button(page.getByRole('article', { name: scenario }), how).click()
/**
 * Without `exact`, the name would also match regions whose names merely contain the word.
 */
const bar = (page: Page) => page.getByRole('region', { name: '시나리오', exact: true })

/** Where the middle of the bar's text is, which the pointer takes it by. */
async function placeOf(page: Page) {
  const box = await bar(page).getByRole('status').boundingBox()
  // Gives null while the text has no box, which a polling caller takes as not there yet.
  return box && [box.x + box.width / 2, box.y + box.height / 2]
}

/** What a press at the middle of the light hits. */
const lit = (page: Page) =>
  page
    .locator('[data-spotlight] > div')
    .first()
    .evaluate((light) => {
      const { x, y, width, height } = light.getBoundingClientRect()
      // Asks the browser what lies topmost at that point, so a button that is covered or scrolled
      // away isn't reported. The label goes before the text; with no button there the result is
      // undefined, and polling goes on.
      const button = document.elementFromPoint(x + width / 2, y + height / 2)?.closest('button')
      return button?.ariaLabel ?? button?.textContent
    })

test('the tour through the channels is walked by hand', async ({ signInOnDesktop }) => {
  const page = await signInOnDesktop('한지우')
  await openRunner(page)
  await start(page, '채널 기본 익히기', '시작')
  const next = button(bar(page), '다음')
  await next.waitFor()
  await expectAccessible(page)
  // The bar stays where it was put, for the next run too.
  await bar(page).getByRole('status').hover()
  await page.mouse.down()
  await page.mouse.move(700, 500, { steps: 4 })
  await page.mouse.up()
  // A precision of -1 allows a difference of less than 5 (10 / 2), so the middle may land between
  // 695 and 705 across.
  const there = [expect.closeTo(700, -1), expect.closeTo(500, -1)]
  await expect.poll(() => placeOf(page)).toEqual(there)
  await button(page, '뒤로').click()
  await expect(bar(page)).toHaveCount(0)
  await expectAccessible(page)
  await start(page, '채널 기본 익히기', '시작')
  await expect.poll(() => placeOf(page)).toEqual(there)
  await next.click()
  await expect(bar(page)).toContainText('2/7')
  // A click on the lit heading would fold the list away.
  await expect(page.locator('[data-spotlight]')).toHaveText(/^안내왼쪽 사이드바/)
  await next.click()
  await expect.poll(() => lit(page)).toContain('디자인 이야기')
  // Further up in the list, the light would stand over a tool below it.
  await sidebarRow(page, '오늘의 업무').scrollIntoViewIfNeeded()
  await expect(page.locator('[data-spotlight]')).toHaveText(/^안내목록에서/)
  // From here the tour moves on by what is done, without the button: opening the channel and
  // clicking into the message field lead from 3/7 to 5/7, and the search leads to 6/7.
  await openChannel(page, '성수 플래그십 오픈')
  await messageField(page).click()
  await expect(bar(page)).toContainText('5/7')
  await sidebar(page).getByRole('textbox', { name: /검색/ }).fill('성')
  await expect(bar(page)).toContainText('6/7')
  await expect.poll(() => lit(page)).toBe('채널 추가')
  await next.click()
  await expect(bar(page)).toContainText('7/7')
  await next.click()
  await expect(toast(page, '시나리오 통과: 채널 기본 익히기')).toBeVisible()
  await expect(bar(page)).toHaveCount(0)
})

test('the SSH scenario finds records, the guard and the masks', async ({ signInOnDesktop, control }) => {
  const { user, privateKey, passphrase } = await control.turn(readSshLogin)
  const page = await signInOnDesktop('한지우')
  await openRunner(page)
  await start(page, 'SSH 기록·차단·AI 진단 검증', '시작')
  await expect(bar(page)).toContainText('1/8')
  await openTool(page, 'SSH 터미널')
  await button(page, '허용').click()
  await button(page, '새 연결').first().click()
  // Opening the tool and asking for a new connection have each completed a step, from 1/8 to 3/8.
  await expect(bar(page)).toContainText('3/8')

  const connection = dialog(page, '새 SSH 연결')
  await connection.getByLabel('호스트 *').fill('127.0.0.1')
  await connection.getByLabel('사용자 *').fill(user)
  await button(connection, '개인키').click()
  await connection.getByLabel('개인키 (PEM) *').fill(privateKey)
  await connection.getByLabel(/passphrase/).fill(passphrase)
  const terminal = await connectBy(page, button(connection, '연결'))
  await trustHostKey(terminal)
  await expect(state(terminal)).toHaveText('연결됨')
  await expect(terminalText(terminal)).toContainText('$')
  await enterCommand(terminal, 'ls')

  // Nothing more is clicked after the command: the remaining steps complete themselves, for which
  // they get up to a minute.
  await expect(toast(page, '시나리오 통과: SSH 기록·차단·AI 진단 검증')).toBeVisible({ timeout: 60_000 })
  // The end of the scenario must not end the user's session.
  await expect(state(terminal)).toHaveText('연결됨')
  await openTool(page, '시나리오 러너')
  await page.getByRole('tab', { name: '이력' }).click()
  await expect(page.getByRole('list', { name: '이력' }).getByRole('listitem')).toContainText('통과 8/8')
})

test('the signage scenario runs by itself, cleans up, and its report is published', async ({ signInOnDesktop, control }) => {
  const colleague = await control.actAs('harin.park')
  const countRecords = async () => {
    // The lengths of the returned lists are compared, so the assets are asked for with a limit of
    // 300 to keep a short page from hiding a difference.
    const lists = await Promise.all(['displays', 'playlists', 'assets?limit=300'].map((list) => colleague.ask('GET', `/signage/${list}`)))
    return lists.map(({ body }) => body.items.length)
  }
  const before = await countRecords()
  const page = await signInOnDesktop('한지우')
  await openRunner(page)
  await start(page, '사이니지 편성·배포·증빙 검증', '자동 실행')
  const result = page.getByRole('region', { name: '실행 결과' })
  await expect(result).toContainText('통과', { timeout: 60_000 })
  // Compared at once and without polling: by the time the result says it passed, the cleaning up
  // must be done.
  expect(await countRecords()).toEqual(before)

  await button(result, '채널 게시').click()
  await expect(toast(page, '#test-results 채널에 게시됨')).toBeVisible()
  await openChannel(page, 'test-results')
  await expect(messageRow(page, '사이니지 편성·배포·증빙 검증')).toContainText('통과 6/8')
})

test('the signage scenario leaves nothing behind after a second try and a reload, and the PC is the display it was', async ({
  signInOnDesktop,
  control,
}) => {
  const colleague = await control.actAs('harin.park')
  const listOf = async (list: string): Promise<{ _id: string; name: string }[]> =>
    (await colleague.ask('GET', `/signage/${list}`)).body.items
  const countRecords = async () => [(await listOf('playlists')).length, (await listOf('assets?limit=300')).length]
  const before = await countRecords()
  // Taken before this PC reports itself, so that the display missing from this set is the PC's
  // own.
  const known = new Set((await listOf('displays')).map(({ _id }) => _id))
  const page = await signInOnDesktop('한지우')
  // Runs inside the page because the token that identifies this PC comes from the desktop's
  // settings. The heartbeat makes the PC appear among the displays before the scenario touches it.
  await page.evaluate(async () => {
    const { client_token } = await api.getSettings()
    const headers = { 'x-client-token': client_token ?? '', 'content-type': 'application/json' }
    await fetch('/api/v1/signage/displays/me/heartbeat', { method: 'POST', headers, body: '{}' })
  })
  const thisPc = async () => (await listOf('displays')).filter(({ _id }) => !known.has(_id)).map(({ name }) => name)
  const own = (await listOf('displays')).find(({ _id }) => !known.has(_id))
  // A name of its own gives the scenario something to put back. It is set before the refusal
  // below, which is thus left for the scenario's own change.
  await colleague.ask('PATCH', `/signage/displays/${own?._id}`, { name: '안내 데스크' })

  await control.refuse('PATCH /api/v1/signage/displays/*', 503, undefined, { times: 1 })
  await openRunner(page)
  await start(page, '사이니지 편성·배포·증빙 검증', '시작')
  await button(bar(page), '현재 단계 건너뛰기').click()
  // The button is there once the step that met the refusal has failed. That refusal was the only
  // one, so the second try gets through.
  await button(bar(page), '재시도').click()
  await expect(bar(page)).toContainText('8/8')
  // The scenario has renamed the PC's display, and `toEqual` on the whole list also shows that no
  // second new display was made.
  expect(await thisPc()).toEqual(['시나리오 검증 화면'])

  // The run stands at its last step and was never finished, so its cleaning up has to survive the
  // loss of the page. The server hears of it some time after the reload, hence the polling.
  await page.reload()
  await expect.poll(thisPc).toEqual(['안내 데스크'])
  await expect.poll(countRecords).toEqual(before)
})

/*
 * Plays through the roadmap window by hand: editing, dragging, bulk changes, the timeline, the
 * keyboard, and two windows on the same data. Each test opens its own window with openRoadmap and
 * builds on its own earlier steps, so an order or a count checked late depends on what was moved
 * or deleted before. Some starting states are written straight into the plugin's table with SQL,
 * after which the refresh button brings them into view. Storage calls are held or made to fail
 * where a race or an error is wanted.
 */
import type { Locator, Page } from '@playwright/test'
import { expectAccessible } from '../support/accessibility'
import { button, dialog, messageRow, openChannel, toast } from '../support/locators'
import { expect, test } from '../support/people'
import { itemCard, itemDetail, openItem, openRoadmap, prioritySection } from './roadmap-page'

/** With the mouse, step by step, as the browser begins a drag only after some way. */
async function dragTo(page: Page, card: Locator, target: Locator, edge: 'top' | 'bottom') {
  await card.hover()
  await page.mouse.down()
  // The box is measured relative to the viewport, and moving the mouse doesn't scroll. Hovering
  // brings the dragged card into view but not the target, so the caller has to see to that.
  const box = await target.boundingBox()
  if (!box) throw new Error('There is nothing to drop it on')
  // Four pixels inside the chosen edge. For a target at y 100 with a height of 80, 'top' gives 104
  // and 'bottom' 176.
  const y = edge === 'top' ? box.y + 4 : box.y + box.height - 4
  // Stops 12 pixels short and covers the rest in three small moves, so that the target sees the
  // pointer moving over it before the drop.
  await page.mouse.move(box.x + box.width / 2, y - 12, { steps: 6 })
  await page.mouse.move(box.x + box.width / 2, y, { steps: 3 })
  await page.mouse.up()
}

/**
 * Gives the ids in the order of the document, from the first monospaced element of each card. A
 * card without one yields undefined and isn't left out, so a comparison with a list of ids fails
 * on it.
 */
const idsIn = (section: Locator) =>
  section.getByRole('article').evaluateAll((cards) => cards.map((card) => card.querySelector('.font-mono')?.textContent))

/**
 * Waits for `change` before leaving the settings, so a check on something that shows up after a
 * press there, such as the briefing's toast, belongs inside it.
 */
const settingsOf = async (page: Page, change: () => Promise<unknown>) => {
  await button(page, '설정').click()
  await change()
  await button(page, '뒤로').click()
}

test('what a planner changes by hand, a colleague reads in the channel', async ({ signInOnDesktop, signIn }) => {
  const page = await openRoadmap(await signInOnDesktop('한지우'))
  const colleague = await signIn('강현우')
  await openChannel(colleague, '로드맵')
  // Done before the first change, as the notices awaited below are for changes made from here on.
  await settingsOf(page, () => page.getByText('항목 변화 자동 게재').click())

  await page.keyboard.press('Control+i')
  await dialog(page, '새 항목 제목').getByRole('textbox').fill('번역 초안 보관')
  await page.keyboard.press('Enter')
  await expect(itemDetail(page)).toContainText('번역 초안 보관')
  await expect(messageRow(colleague, /번역 초안 보관 추가됨/)).toBeVisible()

  // In its middle.
  await itemDetail(page).getByRole('slider').click()
  await expect(itemDetail(page)).toContainText('progress 0 → 50')
  await expect(messageRow(colleague, /번역 초안 보관 — 진행 0% → 50%/)).toBeVisible()
  await itemDetail(page).getByLabel('상태').selectOption('막힘')
  // No step here chose 진행 중. The item has got there by the time it stands at 50%, and the notice
  // must name it as the state being left.
  await expect(messageRow(colleague, /상태 진행 중 → 막힘/)).toBeVisible()

  await button(itemDetail(page), '메시지에서').click()
  const picker = dialog(page, /메시지에서 결정 가져오기/)
  await picker.getByPlaceholder('메시지 본문 검색').fill('인쇄소 마감')
  await picker.getByRole('list').getByRole('button').first().click()
  await expect(toast(page, '결정 추가됨')).toBeVisible()
  // The decision keeps a reference to the message it was taken from, not just its text.
  await expect(itemDetail(page).getByText(/^seongsu-open:/)).toBeVisible()
  await expect(messageRow(colleague, /결정: 인쇄소 마감/)).toBeVisible()
  await expectAccessible(page)

  await settingsOf(page, async () => {
    await button(page, '지금 보내기 (테스트)').click()
    await expect(toast(page, 'briefing 발송됨')).toBeVisible()
  })
  // The one blocked item is the one set to 막힘 above.
  await expect(messageRow(colleague, /🚧 막힌 곳 \(1건\)/)).toContainText('번역 초안 보관')
})

test('items are dragged to another place and priority, and changed several at once', async ({ signInOnDesktop }) => {
  const page = await openRoadmap(await signInOnDesktop('한지우'))
  const soon = prioritySection(page, '즉시')
  const quarter = prioritySection(page, '다음 분기')

  // The edge decides the side: at the top of CR-1 the card lands before it, at the bottom of CR-2
  // after it. The order is polled, as the list may change a moment after the drop.
  await dragTo(page, itemCard(page, 'CR-3'), itemCard(page, 'CR-1'), 'top')
  await expect.poll(() => idsIn(soon)).toEqual(['CR-3', 'CR-1', 'CR-2', 'CR-4', 'CR-5', 'VB-1', 'VB-2', 'VB-4', 'VB-VP-1'])
  await dragTo(page, itemCard(page, 'CR-3'), itemCard(page, 'CR-2'), 'bottom')
  await expect.poll(() => idsIn(soon)).toEqual(['CR-1', 'CR-2', 'CR-3', 'CR-4', 'CR-5', 'VB-1', 'VB-2', 'VB-4', 'VB-VP-1'])

  // Neither its own card nor its own section changes anything.
  await dragTo(page, itemCard(page, 'CR-2'), itemCard(page, 'CR-2'), 'bottom')
  // Moves the page down first, so that the heading of the other section is within reach of the
  // mouse.
  await itemCard(page, 'CR-6').scrollIntoViewIfNeeded()
  await dragTo(page, itemCard(page, 'VB-4'), quarter.getByRole('heading'), 'top')
  await expect(toast(page, '[VB-4] 우선순위 → 🟠 다음 분기 (3개월)')).toBeVisible()
  await expect(quarter.getByText('13', { exact: true })).toBeVisible()

  // CR-1 is also how CR-10 to CR-13 begin, so all the cards used below match what is typed.
  await page.keyboard.press('Control+k')
  await page.keyboard.type('CR-1')
  for (const id of ['CR-10', 'CR-11', 'CR-12']) {
    await itemCard(page, id).hover()
    await itemCard(page, id).getByRole('checkbox').check()
  }
  await page.getByLabel('상태 일괄 변경').selectOption('완료')
  await expect(toast(page, '3개 항목 상태 → 완료')).toBeVisible()
  await expect(itemCard(page, 'CR-11')).toContainText('100%')

  // Ticking a box that is ticked already changes nothing. The 2 in the toast below therefore also
  // shows that the three ticks from before were dropped after the change of status; otherwise
  // CR-12 would have moved along.
  await itemCard(page, 'CR-10').hover()
  await itemCard(page, 'CR-10').getByRole('checkbox').check()
  await itemCard(page, 'CR-11').getByRole('checkbox').check()
  await page.getByLabel('다른 프로젝트로 이동').selectOption('Session 1 — 안정성·보안 패치')
  await expect(toast(page, '2개 항목 이동')).toBeVisible()
  await expect(itemCard(page, 'CR-10')).toBeHidden()

  // What its list doesn't show any more is not deleted with the rest.
  for (const id of ['CR-12', 'CR-13']) {
    await itemCard(page, id).hover()
    await itemCard(page, id).getByRole('checkbox').check()
  }
  await openItem(page, 'CR-13')
  await itemDetail(page).getByLabel('이동').selectOption('Session 1 — 안정성·보안 패치')
  await expect(itemCard(page, 'CR-13')).toBeHidden()
  // CR-12 and CR-13 were both ticked, but CR-13 has since gone to the other project, so the count
  // in the toast is 1.
  await button(page, '삭제').click()
  await button(dialog(page, '일괄 삭제'), '삭제').click()
  await expect(toast(page, '1개 항목 삭제됨')).toBeVisible()
  await expect(itemCard(page, 'CR-12')).toBeHidden()

  await page.reload()
  // After the reload the order comes from storage and not from what the window remembered: CR-3 is
  // in third place and VB-4 has left the section.
  await expect.poll(() => idsIn(soon)).toEqual(['CR-1', 'CR-2', 'CR-3', 'CR-4', 'CR-5', 'VB-1', 'VB-2', 'VB-VP-1'])
})

test('the timeline is read with the arrow keys, and Escape takes back one step at a time', async ({ signInOnDesktop }) => {
  const page = await openRoadmap(await signInOnDesktop('한지우'))
  // Makes CR-3 depend on CR-1. Further down this is followed from CR-3 to CR-1 and then seen from
  // the other end, as the one item that depends on CR-1.
  await page.evaluate(() => api.plugin.storage.sqlRun('vision', `UPDATE vision_items SET dependencies = '["CR-1"]' WHERE id = 'CR-3'`))
  await button(page, '새로고침').click()
  await page.getByRole('tab', { name: 'Gantt timeline' }).click()
  const timeline = page.getByRole('region', { name: '타임라인' })
  await expect(timeline.getByRole('button', { name: /^CR-1 · 대기 · 0% · .* \(예측\)$/ })).toBeVisible()

  // With nothing chosen yet, the first press opens CR-1, and two more lead to CR-3.
  await page.keyboard.press('ArrowDown')
  await expect(itemDetail(page)).toContainText('서버 이중화')
  await page.keyboard.press('ArrowDown')
  await page.keyboard.press('ArrowDown')
  await expect(itemDetail(page)).toContainText('CR-3')
  await itemDetail(page).getByRole('button', { name: /^CR-1/ }).click()
  await expect(itemDetail(page)).toContainText('이 항목에 의존하는 것 (1)')
  await expectAccessible(page)
  await page.keyboard.press('Escape')
  await expect(itemDetail(page)).toBeHidden()
  // Escape has closed the detail, and ArrowUp chooses again from there. The bar it marks has to be
  // scrolled into view, and after the change to the list CR-20 is the card that must be in view.
  await page.keyboard.press('ArrowUp')
  await expect(timeline.locator('[aria-current]')).toBeInViewport()

  await page.getByRole('tab', { name: 'List view' }).click()
  await expect(itemCard(page, 'CR-20')).toBeInViewport()
  await itemCard(page, 'CR-20').hover()
  await itemCard(page, 'CR-20').getByRole('checkbox').check()
  // One Escape takes back one thing: the tick goes, the detail stays open.
  await page.keyboard.press('Escape')
  await expect(page.getByText('1개 선택')).toBeHidden()
  await expect(itemDetail(page)).toBeVisible()
  await openItem(page, 'CR-19')
  await page.keyboard.press('ArrowDown')
  await expect(itemCard(page, 'CR-20').getByRole('button')).toBeFocused()
  await itemDetail(page).getByRole('textbox').fill('아직 쓰는 중')
  // The half-written text has to outlast this Escape, the picker and the Escape that closes the
  // picker, which the last check of the field confirms.
  await page.keyboard.press('Escape')
  await button(itemDetail(page), '메시지에서').click()
  await dialog(page).getByRole('button', { name: '성수 플래그십 오픈' }).click()
  await page.getByRole('option', { name: '프론트엔드' }).click()
  await expect(dialog(page).getByRole('list'), 'This machine has never opened the channel').toBeVisible()
  await page.keyboard.press('Escape')
  await expect(dialog(page)).toBeHidden()
  await expect(itemDetail(page).getByRole('textbox')).toHaveValue('아직 쓰는 중')

  // What an agent reports is not in the view yet, and still goes along.
  await page.evaluate(() => globalThis.__visionAgent?.updateProgress('CR-20', 35))
  // The move starts from a view that may still hold the old progress and must not write it back:
  // the card found across projects shows 35% next to Session 1.
  await itemDetail(page).getByLabel('이동').selectOption('Session 1 — 안정성·보안 패치')
  await expect(toast(page, '항목을 다른 프로젝트로 이동했습니다.')).toBeVisible()
  await button(page, '전체 프로젝트 검색').click()
  await page.getByPlaceholder('전체 프로젝트 검색').fill('CR-20')
  await expect(itemCard(page, 'CR-20')).toContainText(/35%.*Session 1/)
})

test('an item that stands between two steps of the slider is finished by a press at its end', async ({ signInOnDesktop }) => {
  const page = await openRoadmap(await signInOnDesktop('한지우'))
  await page.evaluate(() => api.plugin.storage.sqlRun('vision', `UPDATE vision_items SET progress = 98 WHERE id = 'CR-2'`))
  await button(page, '새로고침').click()
  await openItem(page, 'CR-2')
  const slider = itemDetail(page).getByRole('slider')
  // The clicks are offsets from the slider's top left corner. With a width of 200, the first lands
  // at 200 × 0.98 − 8 = 188 and the second at 199, one pixel inside the right end.
  const { width = 0, height = 0 } = (await slider.boundingBox()) ?? {}
  // Where it stands: nothing is finished by that.
  await slider.click({ position: { x: width * 0.98 - 8, y: height / 2 } })
  // A press on the spot still leaves an entry, with the same value on both sides. Waiting for it
  // also settles the first click before the second.
  await expect(itemDetail(page)).toContainText('progress 98 → 98')
  await slider.click({ position: { x: width - 1, y: height / 2 } })
  await expect(itemDetail(page)).toContainText('progress 98 → 100')
  // Reaching 100 sets the status as well. The other direction is covered by the bulk change, where
  // 완료 brings CR-11 to 100%.
  await expect(itemDetail(page).getByLabel('상태')).toHaveValue('done')
})

test('from the keyboard an item gets the chosen state only, not those on the way to it', async ({ signInOnDesktop }) => {
  const page = await openRoadmap(await signInOnDesktop('한지우'))
  await openItem(page, 'CR-2')
  const status = itemDetail(page).getByLabel('상태')
  await status.selectOption('진행 중')
  await expect(itemDetail(page)).toContainText('status → in_progress')
  await status.press('ArrowDown')
  // The arrow keys that follow are meant for the opened list. On a closed one they could change
  // the value directly, so they wait until it is open.
  await expect.poll(() => status.evaluate((list) => list.matches(':open'))).toBe(true)
  await page.keyboard.press('ArrowDown')
  await page.keyboard.press('ArrowDown')
  await page.keyboard.press('Enter')
  // Waiting for blocked first gives the next line its meaning: asked too early, it would pass
  // because nothing had been recorded yet.
  await expect(itemDetail(page)).toContainText('status → blocked')
  await expect(itemDetail(page)).not.toContainText('status → done')
})

test('a roadmap that could not be read can be tried again, and two windows do not undo each other', async ({
  signInOnDesktop,
  control,
}) => {
  const page = await openRoadmap(await signInOnDesktop('한지우'))
  // The first window has loaded by now, so the failure meets the one opened next. It lasts until
  // released, and only then can the retry succeed.
  const disk = await control.host.fail('plugin.storage.sqlQuery', 'disk I/O error')
  const other = await page.context().newPage()
  await other.goto(page.url())
  await expect(other.getByRole('alert')).toContainText('disk I/O error')
  await disk.release()
  await button(other, '다시 시도').click()

  for (const window of [page, other]) await openItem(window, 'CR-2')
  await itemDetail(page).getByRole('textbox').fill('글만 먼저 맞춘다')
  // What is being typed about an item is the same in all windows.
  await expect(itemDetail(other).getByRole('textbox')).toHaveValue('글만 먼저 맞춘다')
  // Keeps the first window's decision from being stored until the second has added its own. Both
  // start from the same state of CR-2, so storing a whole list of decisions from either window
  // would lose the other's.
  const write = await control.host.hold('plugin.storage.sqlRun', { times: 1 })
  await button(itemDetail(page), '추가').click()
  await write.caught()
  await itemDetail(other).getByRole('textbox').fill('그림은 다음에')
  await button(itemDetail(other), '추가').click()
  await write.release()
  await expect(itemDetail(other)).toContainText('글만 먼저 맞춘다')
  await expect(itemDetail(other)).toContainText('그림은 다음에')

  await button(itemDetail(other), '삭제').click()
  await button(dialog(other, '항목 삭제'), '삭제').click()
  await expect(toast(other, '[CR-2] 삭제됨')).toBeVisible()
  // This window still shows the item that the other one deleted. Adding to it must say so and keep
  // the typed text in the field, where it can still be copied.
  await itemDetail(page).getByRole('textbox').fill('색은 나중에')
  await button(itemDetail(page), '추가').click()
  await expect(toast(page, '이미 삭제된 항목입니다')).toBeVisible()
  await expect(itemDetail(page).getByRole('textbox')).toHaveValue('색은 나중에')

  // The windows save different fields, first the name in one and then the colour in the other. The
  // second save must not bring back the old name, which that window may still hold.
  const editProject = (window: Page) => button(window, '프로젝트 편집 (이름·색상·채널·아카이브)').click()
  await editProject(other)
  await dialog(other).getByLabel('이름').fill('메신저 로드맵')
  await button(dialog(other), '저장').click()
  await expect(toast(other, '프로젝트 저장됨')).toBeVisible()
  await editProject(page)
  await dialog(page).getByRole('radio', { name: '보라' }).check()
  await button(dialog(page), '저장').click()
  await expect(toast(page, '프로젝트 저장됨')).toBeVisible()
  await expect(page.getByRole('button', { name: /^메신저 로드맵/ })).toBeVisible()
})

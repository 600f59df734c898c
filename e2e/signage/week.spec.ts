/*
 * Drives the weekly schedule editor of the signage console with pointer and keyboard. `pointAt`
 * turns a day and an hour into a screen point, drags and clicks act on such points, and the result
 * is read back from the blocks' accessible names. Within a test the steps build on one another, so
 * the blocks left by one step are what the next step's counts and times rest on.
 */
import type { Page } from '@playwright/test'
import { expectAccessible } from '../support/accessibility'
import { button, dialog, toast } from '../support/locators'
import { expect, test } from '../support/people'
import { openConsole, openTab } from './signage-windows'

const week = (page: Page) => page.getByRole('region', { name: '주간 편성' })
/**
 * Every button in the region counts as a block, so the counts in these tests hold only while the
 * week contains no other button.
 */
const blocks = (page: Page) => week(page).getByRole('button')
const block = (page: Page, time: string) => week(page).getByRole('button', { name: time })
const edited = (page: Page) => page.getByRole('region', { name: '스케줄 편집' })

/** A point of the week; Sunday is day 0. */
async function pointAt(page: Page, day: number, hour: number): Promise<[x: number, y: number]> {
  const box = await week(page).boundingBox()
  if (!box) throw new Error('The week is not on screen')
  // Half a day is added to hit the middle of a column: day 2 lies at 2.5/7 of the width, hour 9 at
  // 9/24 of the height.
  return [box.x + ((day + 0.5) / 7) * box.width, box.y + (hour / 24) * box.height]
}

/**
 * Each end is measured just before the pointer goes there. The six steps give the page
 * intermediate moves, where a single jump would give it one.
 */
async function drag(page: Page, from: [day: number, hour: number], to: [day: number, hour: number]): Promise<void> {
  await page.mouse.move(...(await pointAt(page, ...from)))
  await page.mouse.down()
  await page.mouse.move(...(await pointAt(page, ...to)), { steps: 6 })
  await page.mouse.up()
}

test('a week is drawn, moved, copied and cut with the pointer, and is the same after reopening', async ({ signIn }) => {
  const page = await signIn('박하린')
  await openConsole(page, '스케줄')
  await button(page, '새 스케줄').click()
  await dialog(page, '새 스케줄').getByLabel('스케줄 이름').fill('로비 한 주')
  await page.keyboard.press('Enter')
  await expect(edited(page).getByLabel('스케줄 이름')).toHaveValue('로비 한 주')
  await expect(blocks(page)).toHaveCount(0)
  await expect(button(page, '저장')).toBeDisabled()

  // Drawn upwards, from 11 to 9, yet the block must run from the earlier hour to the later.
  await drag(page, [2, 11], [2, 9])
  await expect(block(page, '화 09:00 – 11:00 성수 입구 루프')).toBeVisible()
  // Grabbed in its middle and carried two days and four hours on, so 09:00 – 11:00 on day 2
  // becomes 13:00 – 15:00 on day 4.
  await drag(page, [2, 10], [4, 14])
  await expect(block(page, '목 13:00 – 15:00')).toBeVisible()
  // Both drags start 0.05 of an hour, three minutes, inside an edge, which stretches the block
  // instead of moving it.
  await drag(page, [4, 13.05], [4, 12])
  await drag(page, [4, 14.95], [4, 16])
  await expect(block(page, '목 12:00 – 16:00')).toBeVisible()
  await edited(page).getByRole('combobox', { name: '플레이리스트' }).selectOption('부산 전시관 안내')

  await button(page, '평일').click()
  await expect(blocks(page)).toHaveCount(5)
  // The copy starts where its source ends and is as long: 12:00 – 16:00 gives 16:00 – 20:00, and
  // five blocks become six.
  await button(page, '같은 요일에 복제').click()
  await expect(block(page, '목 16:00 – 20:00 부산 전시관 안내')).toBeVisible()
  await block(page, '월 12:00').click()
  await edited(page).getByLabel('우선순위').fill('5')
  // The focus is in the priority field, so this key must edit the number and leave the selected
  // block alone.
  await page.keyboard.press('Backspace')
  await expect(blocks(page)).toHaveCount(6)
  await block(page, '화 12:00').click()
  await page.keyboard.press('Delete')
  await expect(blocks(page)).toHaveCount(5)
  // A click draws the shortest block, also at the very bottom.
  await page.mouse.click(...(await pointAt(page, 6, 23.99)))
  await expect(block(page, '토 23:45 – 24:00')).toBeVisible()

  await button(page, '저장').click()
  await expect(toast(page, '스케줄 저장됨')).toBeVisible()
  const names = await blocks(page).evaluateAll((shown) => shown.map((one) => one.getAttribute('aria-label')))
  await expectAccessible(page)
  await openTab(page, '그룹')
  await openTab(page, '스케줄')
  await expect(page.getByRole('button', { name: '로비 한 주' })).toContainText('6개 시간대')
  await expect(blocks(page)).toHaveCount(6)
  expect(await blocks(page).evaluateAll((shown) => shown.map((one) => one.getAttribute('aria-label')))).toEqual(names)
})

test('what is edited while a save is under way is still to be saved, and a failed delete loses nothing', async ({ signIn, control }) => {
  const page = await signIn('박하린')
  await openConsole(page, '스케줄')
  const name = edited(page).getByLabel('스케줄 이름')
  await expect(name).toHaveValue('선착장 하루')
  // Escape calls off what the pointer is doing, and never closes the editor.
  const shown = await blocks(page).count()
  await page.mouse.move(...(await pointAt(page, 1, 2)))
  await page.mouse.down()
  await page.mouse.move(...(await pointAt(page, 1, 4)), { steps: 3 })
  // The first Escape ends the drag and the second finds nothing to call off. Letting go afterwards
  // must add no block.
  for (const _ of ['the gesture', 'nothing']) await page.keyboard.press('Escape')
  await page.mouse.up()
  await expect(blocks(page)).toHaveCount(shown)
  await expect(button(page, '저장')).toBeDisabled()
  await name.fill('선착장')
  // The hold has to be in place before the click, and the name changes only once the request is
  // caught, so the later text cannot be part of what was sent.
  const save = await control.holdAnswer('PATCH /api/v1/signage/schedules/*')
  await button(page, '저장').click()
  await save.caught()
  await name.fill('선착장 겨울')
  await save.release()
  // The list shows the name that was saved, while the field keeps the newer one and so still has
  // something to save.
  await expect(page.getByRole('button', { name: /^선착장 3개/ })).toBeVisible()
  await expect(name).toHaveValue('선착장 겨울')
  await expect(button(page, '저장')).toBeEnabled()

  await control.refuse('DELETE /api/v1/signage/schedules/*', 503, undefined, { times: 1 })
  const remove = async () => {
    await button(edited(page), '삭제').click()
    await button(dialog(page, "'선착장 겨울' 스케줄을 삭제할까요?"), '삭제').click()
  }
  await remove()
  await expect(toast(page, '요청 실패 (HTTP 503)')).toBeVisible()
  await expect(dialog(page)).toBeHidden()
  await expect(name).toHaveValue('선착장 겨울')
  // Somebody else was quicker.
  await control.refuse('DELETE /api/v1/signage/schedules/*', 404, { error: '스케줄을 찾을 수 없습니다.' }, { times: 1 })
  // After a 404 the schedule counts as gone: the editor empties and the list shrinks, whereas the
  // 503 left both as they were.
  await remove()
  await expect(page.getByText('스케줄을 선택하세요')).toBeVisible()
  await expect(page.getByRole('group', { name: '스케줄 목록' }).getByRole('button')).toHaveCount(1)

  await page.getByRole('button', { name: '병원 진료 시간' }).click()
  await button(page, '지금 미리보기').click()
  await expect(dialog(page, /^지금 재생 — /)).toBeVisible()
  await page.keyboard.press('Escape')
  await expect(page.getByText(/^지금 활성: |^지금은 기본 편성/)).toBeVisible()
})

test('two windows that arrange one week save the blocks of both, and show what is saved', async ({ signIn, control }) => {
  const page = await signIn('박하린')
  const other = await page.context().newPage()
  await other.goto(page.url())
  for (const window of [page, other]) {
    await openConsole(window, '스케줄')
    await expect(edited(window).getByLabel('스케줄 이름')).toHaveValue('선착장 하루')
  }
  await page.mouse.click(...(await pointAt(page, 6, 3)))
  await expect(block(other, '토 03:00')).toBeVisible()
  await other.mouse.click(...(await pointAt(other, 5, 3)))
  await expect(block(page, '금 03:00')).toBeVisible()
  // Each window already shows the other's unsaved block, so this one save has to store both.
  await button(page, '저장').click()
  await expect(toast(page, '스케줄 저장됨')).toBeVisible()
  for (const window of [page, other]) {
    await expect(button(window, '저장')).toBeDisabled()
    for (const time of ['금 03:00', '토 03:00']) await expect(block(window, time)).toBeVisible()
  }
  const { body } = await (await control.actAs('harin.park')).ask('GET', '/signage/schedules')
  // With its quotes the pattern matches whole values only: one start for each of the two new
  // blocks.
  expect(JSON.stringify(body).match(/"03:00"/g)).toHaveLength(2)
})

/*
 * Works through the display tab of the signage console with a large stock of screens: pairing,
 * filtering, bulk assignment, player versions and refreshing. What matters is mostly what must
 * stay as it was, such as a selection under another filter, a version target that was not touched,
 * or the focused button. The rollout test therefore compares the dialog with what the server
 * itself has stored, and holds or refuses requests to show the page with old or absent data.
 */
import type { Page } from '@playwright/test'
import { pairingCode } from '../../sandbox/server/routes/signage/screens/seed'
import { expectAccessible } from '../support/accessibility'
import { button, dialog, toast } from '../support/locators'
import { expect, test } from '../support/people'
import { openConsole, signageOffice } from './signage-windows'

const card = (page: Page, name: string) => page.getByRole('article', { name, exact: true })
const search = (page: Page) => page.getByPlaceholder('이름·위치 검색')

test('a screen is paired by its code, then many are filtered, selected and assigned at once', async ({ signIn }) => {
  const page = await signIn('박하린')
  await openConsole(page)
  await expect(page.getByRole('region', { name: '주의가 필요한 화면' })).toContainText('편성 미배정')
  await expectAccessible(page)

  await button(page, '화면 추가').click()
  const pairing = dialog(page, '화면 추가 (페어링)')
  // Too short a code gets only a hint, while 'wrong1' gets as far as the server's 404. The dialog
  // stays open through both, so the name has to be typed only once.
  await pairing.getByLabel('등록 코드').fill('abc')
  await page.keyboard.press('Enter')
  await expect(toast(page, '플레이어 화면에 표시된 등록 코드를 입력하세요')).toBeVisible()
  await pairing.getByLabel('화면 이름').fill('여의도 승강장')
  await pairing.getByLabel('등록 코드').fill('wrong1')
  await page.keyboard.press('Enter')
  await expect(toast(page, '404: 등록 코드가 올바르지 않거나')).toBeVisible()
  // Blanks around the code and small letters must make no difference, as people type it from a
  // screen.
  await pairing.getByLabel('등록 코드').fill(` ${pairingCode.toLowerCase()} `)
  await page.keyboard.press('Enter')
  await expect(toast(page, "'여의도 승강장' 화면이 등록되었습니다")).toBeVisible()

  await search(page).fill('여의도')
  await button(page, '전체 선택 (15)').click()
  // Another search must not drop what was selected under the first: 15 screens and this one make
  // 16.
  await search(page).fill('뚝섬')
  await expect(card(page, '뚝섬 선착장 1번 화면')).toBeVisible()
  await page.getByLabel('뚝섬 선착장 1번 화면 선택').check()
  const bulk = page.getByRole('region', { name: '일괄 작업' })
  await expect(bulk).toContainText('16대 선택됨')
  await button(bulk, '편성 배정').click()
  const assigning = dialog(page, '16대 편성 배정')
  await expect(button(assigning, '적용')).toBeDisabled()
  await assigning.getByRole('tab', { name: '스케줄' }).click()
  await assigning.getByRole('combobox', { name: '스케줄' }).selectOption('선착장 하루')
  await button(assigning, '적용').click()
  await expect(toast(page, '편성 배정 (16대)')).toBeVisible()
  await expect(card(page, '뚝섬 선착장 1번 화면')).toContainText('선착장 하루')
  // The neighbour matches the same search but was not ticked, so the assignment must follow the
  // selection and not the filter.
  await expect(card(page, '뚝섬 선착장 2번 화면')).toContainText('미배정')

  await bulk.getByLabel('태그 추가').fill('승강장')
  await page.keyboard.press('Enter')
  await expect(toast(page, '태그 추가 (16대)')).toBeVisible()
  await button(bulk, '그룹 지정…').click()
  await page.getByRole('menuitem', { name: '(그룹 해제)' }).click()
  await expect(toast(page, '그룹 지정 (16대)')).toBeVisible()
  // The search is emptied first, as it would hide the tagged screens at the other place. The tag
  // filter then finds exactly the 16 that were selected.
  await search(page).fill('')
  await page.getByRole('combobox', { name: '태그' }).selectOption('#승강장')
  await expect(page.getByText('전체 선택 (16)')).toBeVisible()

  // Without an Enter behind it the tag is meant all the same.
  await button(card(page, '뚝섬 선착장 1번 화면'), '설정 · 편성').click()
  const settings = dialog(page, '디스플레이 설정')
  await settings.getByLabel('태그', { exact: true }).fill('강변')
  await button(settings, '저장').click()
  await expect(card(page, '뚝섬 선착장 1번 화면')).toContainText('#강변')
})

test('a version goes to the canaries, then to all, and no target is lost while the state cannot be loaded', async ({ signIn, control }) => {
  const { ask } = await signageOffice(control)
  // Asks the server and not the dialog, with the canary target first and the stable one second.
  const targets = async () => {
    const { stable_version, canary_version } = await ask('GET', '/rollout')
    return [canary_version, stable_version]
  }
  // Without a number of times the refusal lasts until it is released, so that the dialog opens
  // with no known targets.
  const outage = await control.refuse('GET /api/v1/signage/rollout', 502)
  const page = await signIn('박하린')
  await openConsole(page)
  await button(page, '버전').click()
  const rollout = dialog(page, '플레이어 버전 · 롤아웃')
  await expect(rollout.getByText('요청 실패 (HTTP 502)')).toBeVisible()
  await expect(rollout.getByText('보고된 버전 없음')).toBeVisible()
  // Applying now would send targets nobody has seen and could wipe out the stored ones.
  await expect(button(rollout, '적용')).toBeDisabled()
  await outage.release()
  await button(rollout, '다시 시도').click()
  await expect(rollout.getByLabel('Stable 타겟 (전체)')).toHaveValue('2.5.1')
  await rollout.getByLabel('Canary 타겟 (선도 검증)').selectOption('2.4.3')
  await button(rollout, '적용').click()
  await expect(toast(page, '롤아웃 적용됨')).toBeVisible()
  // Only the canary was chosen; the stable target must come through the save unchanged.
  expect(await targets()).toEqual(['2.4.3', '2.5.1'])

  await button(page, '버전').click()
  await rollout.getByLabel('Stable 타겟 (전체)').selectOption('2.4.3')
  // Holding the list keeps the page from learning the new targets that way after the save.
  const list = await control.hold('GET /api/v1/signage/displays')
  await button(rollout, '적용').click()
  await expect(rollout).toBeHidden()
  expect(await targets()).toEqual(['2.4.3', '2.4.3'])
  // Opened again before the list has come, the dialog must not bring the old targets back.
  await button(page, '버전').click()
  await expect(rollout.getByLabel('Stable 타겟 (전체)')).toHaveValue('2.4.3')
  await page.keyboard.press('Escape')
  await list.release()
  // Any number from 100 to 199 will do, so the test does not hang on the exact size of the stock.
  await expect(page.getByRole('region', { name: '주의가 필요한 화면' })).toContainText(/업데이트 필요 1\d\d대/)

  // Without any target the server has no rollout.
  await ask('POST', '/rollout', { stable_version: null, canary_version: null })
  // The targets were cleared past the page, which learns of it only by asking again.
  await button(page, '새로고침').click()
  await expect(page.getByRole('region', { name: '주의가 필요한 화면' })).not.toContainText('업데이트 필요')
  await button(page, '버전').click()
  await rollout.getByLabel('Canary 타겟 (선도 검증)').selectOption('2.4.3')
  await button(rollout, '적용').click()
  await expect(rollout).toBeHidden()
  // A canary alone leaves the stable target empty; the dialog must not fill in a version of its
  // own.
  expect(await targets()).toEqual(['2.4.3', null])
})

test('a refresh leaves the cards, the place in the list and the focus as they are', async ({ signIn, control }) => {
  const page = await signIn('박하린')
  await openConsole(page)
  const list = page.getByRole('group', { name: '디스플레이 목록' })
  await list.hover()
  await page.mouse.wheel(0, 1500)
  const place = () => list.evaluate((element) => element.scrollTop)
  await expect.poll(place).toBeGreaterThan(1000)
  await button(page, '설정 · 편성').nth(8).focus()
  // Which one is the eighth changes with the rows that the list has rendered.
  const focused = await page.evaluateHandle(() => document.activeElement)
  // The handle keeps the very element, so a card that was replaced by an equal one would fail
  // here. The body is ruled out because focus falls back to it when the focused element is
  // removed.
  const isFocused = () => focused.evaluate((element) => element !== document.body && element === document.activeElement)
  // Measured after the focus is set, since focusing a button may scroll the list.
  const before = await place()
  const load = await control.hold('GET /api/v1/signage/displays')
  // A real click would take the focus to the refresh button; a dispatched event starts the load
  // and leaves the focus alone.
  await page.getByRole('button', { name: '새로고침' }).dispatchEvent('click')
  await load.caught()
  await expect(page.getByText('불러오는 중…')).toBeVisible()
  expect(await isFocused()).toBe(true)
  await load.release()
  await expect(page.getByText('불러오는 중…')).toBeHidden()
  expect(await isFocused()).toBe(true)
  expect(await place()).toBe(before)
})

/*
 * Checks what the board shows on a Saturday: a rest-day page with a moving sky, and colleagues'
 * recommendations with photos. The server's clock is set before each test and openBoard sets the
 * page's to the same moment. The first test goes through the skies and the switch between resting
 * and working. The second takes one pick from creation to deletion, with a colleague on a phone
 * and another editing through the API in between.
 */
import { fileURLToPath } from 'node:url'
import { setWeather } from '../../sandbox/server/routes/work/status-board/rest-day'
import { typeKorean } from '../support/korean-input'
import { button, dialog } from '../support/locators'
import { expect, phone, test } from '../support/people'
import { card, openBoard, saturdayMorning } from './board-page'

const picture = (name: string) => fileURLToPath(new URL(`../../sandbox/people/files/${name}.webp`, import.meta.url))
/**
 * The null is a weather without an icon, which the page marks as "none".
 */
const skies = ['sun', 'cloud-sun', 'cloud', 'cloud-fog', 'cloud-drizzle', 'cloud-rain', 'cloud-snow', 'cloud-lightning', null]

test.beforeEach(({ control }) => control.setClock(saturdayMorning))

test('it is Saturday in Korea while a device has Friday; every sky moves, unless motion is reduced', async ({ signIn, control }) => {
  // 09:30 on Saturday in Korea is 00:30 UTC, and so 16:30 on Friday in Los Angeles. A page that
  // went by the device's own date would show a working day.
  const page = await signIn('한지우', { ...phone, timezoneId: 'America/Los_Angeles' })
  await openBoard(page, saturdayMorning)
  await expect(page.getByRole('heading', { name: '한지우님, 오늘은 쉬어가세요' })).toBeVisible()
  await expect(page.getByText('3월 7일 토요일')).toBeVisible()

  for (const icon of skies) {
    await control.turn(setWeather, { icon })
    await button(page, '새로고침').click()
    const moving = () => page.locator(`[data-sky="${icon ?? 'none'}"]`).evaluate((sky) => sky.getAnimations({ subtree: true }).length)
    // openBoard turned motion down, so it is allowed again before counting. The loop ends with it
    // reduced, which also suits the steps that follow.
    await page.emulateMedia({ reducedMotion: 'no-preference' })
    await expect.poll(moving, { timeout: 30_000 }).toBeGreaterThan(0)
    await page.emulateMedia({ reducedMotion: 'reduce' })
    await expect.poll(moving).toBe(0)
  }

  await button(page, '근무가 있어요').click()
  await expect(page.getByText('주말인데 근무 중이시네요')).toBeVisible()
  await expect(card(page, '오수빈')).toBeVisible()
  await button(page, '쉬러 가기').click()
  const picks = page.getByRole('region', { name: '전체 추천' })
  // The list grows in steps of 24: scrolling its status line into view takes it from 24 to 48, and
  // the second scroll reaches the end.
  for (const count of [24, 48]) {
    await expect(picks.getByRole('article')).toHaveCount(count)
    await picks.getByRole('status').scrollIntoViewIfNeeded()
  }
  await expect(picks.getByRole('status')).toHaveText('모든 추천을 다 봤어요')
  await expect(page.locator('.sky-light')).toBeHidden()
})

test('a pick gets its photo from a file, a paste and a phone, is liked by a colleague, edited and deleted', async ({ signIn, control }) => {
  const [jiwoo, doyun] = await Promise.all([signIn('한지우'), signIn('이도윤', phone)])
  await openBoard(jiwoo, saturdayMorning)
  await button(jiwoo, '추천하기').click()
  const editor = dialog(jiwoo, '새 추천')
  const preview = editor.getByAltText('대표 사진 미리보기')

  // The wait starts together with the click, or the file chooser could open before anybody
  // listens.
  const [chooser] = await Promise.all([jiwoo.waitForEvent('filechooser'), button(editor, '파일에서').click()])
  await chooser.setFiles(picture('pier-dusk'))
  await button(editor, '제거').click()
  // The paste is built inside the page from a real PNG, so no system clipboard is needed. It
  // bubbles, so a handler above the name field receives it as well.
  await editor.getByLabel('이름').evaluate(async (field) => {
    const drawing = new OffscreenCanvas(160, 90)
    drawing.getContext('2d')?.fillRect(0, 0, 80, 90)
    const clipboardData = new DataTransfer()
    clipboardData.items.add(new File([await drawing.convertToBlob()], 'shot.png', { type: 'image/png' }))
    field.dispatchEvent(new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true }))
  })
  // The pasted picture's address is kept to show later that the phone's photo replaced it.
  const pasted = (await preview.getAttribute('src')) ?? ''

  await button(editor, '핸드폰으로 촬영·업로드').click()
  const phoneDialog = dialog(jiwoo, '핸드폰으로 사진 올리기')
  const camera = await jiwoo.context().newPage()
  await camera.goto((await phoneDialog.getByRole('link').getAttribute('href')) ?? '')
  await camera.locator('input[type=file]').setInputFiles(picture('lunch-noodles'))
  await expect(phoneDialog).toBeHidden()
  await camera.close()
  await expect(preview).not.toHaveAttribute('src', pasted)

  await typeKorean(editor.getByLabel('이름'), '모퉁이 냉면')
  // The tags must come out as text on the card and not as bold type.
  await editor.getByLabel('설명').fill('<b>육수</b>가 좋아요')
  await editor.getByLabel('링크').fill('javascript:alert(1)')
  await button(editor, '추천 올리기').click()
  await expect(editor).toContainText('링크는 http(s):// 로 시작해야 해요.')
  // Capital letters in the scheme are accepted, so the check is not bound to lower case.
  await editor.getByLabel('링크').fill('HTTPS://map.example/1')
  await button(editor, '추천 올리기').click()
  await expect(card(jiwoo, '모퉁이 냉면')).toContainText('<b>육수</b>가 좋아요')

  await openBoard(doyun, saturdayMorning)
  await button(card(doyun, '모퉁이 냉면'), '모퉁이 냉면').click()
  const detail = dialog(doyun, '모퉁이 냉면')
  // An image that failed to load has a natural width of 0, so this tells a real photo from a
  // broken one.
  await expect(detail.locator('img').last()).not.toHaveJSProperty('naturalWidth', 0)
  await expect(button(detail, '수정')).toBeHidden()
  // The like must have reached the server before the other window loads its list again, or it
  // could still show 0.
  await Promise.all([doyun.waitForResponse(/\/like$/), button(detail, '좋아요 0').click()])

  await button(jiwoo, '맛집 31').click()
  await expect(button(card(jiwoo, '모퉁이 냉면'), '좋아요 1')).toBeVisible()
  await button(jiwoo, '모퉁이 냉면').click()
  await button(dialog(jiwoo), '수정').click()
  const revision = dialog(jiwoo, '추천 수정')
  const { ask } = await control.actAs('hyunwoo.kang')
  const [pick] = (await ask('GET', `/rest-picks?q=${encodeURIComponent('모퉁이')}`)).body.items
  // A colleague changes the area while the edit form is open with the old one. The save below must
  // keep 을지로 and add the new description, not write the whole old pick back.
  await ask('PATCH', `/rest-picks/${pick.pick_id}`, { ...pick, area: '을지로' })
  await revision.getByLabel('설명').fill('겨울에도 좋아요')
  await button(revision, '제거').click()
  await button(revision, '저장').click()
  await expect(revision).toBeHidden()
  await expect(card(jiwoo, '모퉁이 냉면')).toContainText(/을지로.*겨울에도 좋아요/)
  await expect(card(jiwoo, '모퉁이 냉면').locator('img')).toHaveCount(0)

  await button(jiwoo, '모퉁이 냉면').click()
  await button(dialog(jiwoo), '삭제').click()
  // The first click asks, the second confirms in the dialog then open. The count falls from 31 to
  // 30.
  await button(dialog(jiwoo), '삭제').click()
  await expect(button(jiwoo, '맛집 30')).toBeVisible()
})

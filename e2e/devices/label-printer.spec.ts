import { fileURLToPath } from 'node:url'
import { printerReport, troublePrinter } from '../../sandbox/server/routes/devices/label-printers'
import { expectAccessible } from '../support/accessibility'
import { typeKorean } from '../support/korean-input'
import { button, dialog, pressToClose, toast } from '../support/locators'
import { expect, test } from '../support/people'
import { canvasOf, dotsOfCanvas, dotsOfPicture, dragOnLabel, openLabelTool, pairPrinter, property, scan } from './label-tool'

const photo = fileURLToPath(new URL('../../sandbox/people/cameras/clips/front.jpg', import.meta.url))
const address = 'https://assets.brevant.example/B-0093'

test('a label with a text, a code and a photo is designed, printed three times, and read by a scanner', async ({
  signInOnDesktop,
  control,
}) => {
  const page = await openLabelTool(await signInOnDesktop('한지우'))
  await pairPrinter(page, 'B21-9F20')
  await page.getByRole('textbox', { name: '매수' }).fill('3')

  const [designer] = await Promise.all([page.context().waitForEvent('page'), button(page, '새 라벨').click()])
  await expect(designer.getByLabel('라벨 크기')).toHaveValue('50x30')
  await designer.getByLabel('라벨 이름').fill('현장 카메라')

  await button(designer, '텍스트 추가').click()
  await property(designer, '텍스트').fill('')
  const typing = await typeKorean(property(designer, '텍스트'), '정문 카메라')
  await typing.commit()
  await dragOnLabel(designer, [25, 15], [22, 4])
  await expect(property(designer, 'X')).toHaveValue('2')

  await button(designer, 'QR 코드 추가').click()
  await property(designer, 'QR 데이터').fill(address)
  await property(designer, '크기').fill('15')
  await dragOnLabel(designer, [20, 10], [40, 18])
  // A step back takes the whole gesture, and forth brings it again.
  const place = await property(designer, 'X').inputValue()
  await canvasOf(designer).press('Control+z')
  await expect(property(designer, 'X')).not.toHaveValue(place)
  await canvasOf(designer).press('Control+Shift+z')
  await expect(property(designer, 'X')).toHaveValue(place)

  await button(designer, '이미지 추가').click()
  const chooser = designer.waitForEvent('filechooser')
  await button(designer, '이미지 선택…').click()
  await (await chooser).setFiles(photo)
  await expect(button(designer, '이미지 교체…')).toBeVisible()
  await dragOnLabel(designer, [18, 8], [5, 13])
  await designer.keyboard.press('Shift+ArrowDown')
  await expect(designer.getByText('저장 안 됨')).toBeVisible()
  await expectAccessible(designer)
  await pressToClose(button(designer, '인쇄'))

  const progress = dialog(page, '인쇄 완료')
  await expect(progress).toBeVisible({ timeout: 60_000 })
  const preview = await dotsOfPicture(progress.getByAltText('라벨 미리보기'))
  await button(progress, '완료').click()
  const { labels, faults } = await control.turn(printerReport, 'B21-9F20')
  expect(faults).toEqual([])
  expect(labels.map(({ density }) => density)).toEqual([3, 3, 3])
  for (const { rows } of labels) expect(rows).toEqual(preview)
  expect(scan(preview)).toBe(address)

  // The designer shows the same dots.
  const [again] = await Promise.all([page.context().waitForEvent('page'), button(page, '수정').click()])
  await button(again, '흑백 미리보기').click()
  await expect.poll(() => dotsOfCanvas(canvasOf(again).locator('canvas'))).toEqual(preview)

  // A slip of the hand throws nothing away.
  await again.getByLabel('라벨 이름').fill('현관 카메라')
  await button(again, '닫기').first().click()
  await button(dialog(again, '저장하지 않은 변경이 있습니다. 닫을까요?'), '취소').click()
  await expect(again.getByLabel('라벨 이름')).toHaveValue('현관 카메라')
  // The system's own button asks nothing.
  await again.close()
  const [kept] = await Promise.all([page.context().waitForEvent('page'), button(page, '수정').click()])
  await expect(kept.getByLabel('라벨 이름')).toHaveValue('현관 카메라')
  await button(kept, '변경 버리기').click()
  await expect(kept.getByLabel('라벨 이름')).toHaveValue('현장 카메라')
})

test('a print that loses its link halfway is printed again from the history once the printer is back', async ({
  signInOnDesktop,
  control,
}) => {
  const page = await openLabelTool(await signInOnDesktop('한지우'))
  await Promise.all([
    pairPrinter(page, 'D110-4C1E', { amongAll: true }),
    expect(toast(page, '23/180매 사용')).toBeVisible({ timeout: 30_000 }),
  ])

  await control.turn(troublePrinter, { printer: 'D110-4C1E', cutLink: { afterRows: 100 } })
  // The press that prints also ends the correction of a text.
  await button(page, 'A-2417').dblclick()
  await page.getByLabel('라벨 텍스트').fill('A-2418')
  await button(page, '1매 인쇄 시작').click()
  const failed = dialog(page, '인쇄 실패')
  await expect(failed.getByRole('alert')).toContainText('disconnected')
  await button(failed, '다시 시도').click()
  await expect(toast(page, '프린터가 연결되어 있지 않습니다')).toBeVisible()
  await button(failed, '닫기').last().click()
  await page.getByRole('button', { name: /^D110-4C1E \(끊김\)/ }).click()
  await expectAccessible(page)
  await button(dialog(page, '프린터 관리'), '연결').click()
  await expect(page.getByText('프린터 연결 필요')).toBeHidden()

  await button(page, '인쇄 기록 (1)').click()
  const history = dialog(page, '인쇄 기록')
  await expect(history.getByRole('listitem')).toContainText('실패')
  await history.getByRole('listitem').hover()
  await button(history, '다시 인쇄').click()
  await expect(dialog(page, '인쇄 완료')).toBeVisible({ timeout: 60_000 })
  const { labels, faults } = await control.turn(printerReport, 'D110-4C1E')
  expect(faults).toEqual([])
  expect(labels).toHaveLength(1)
  expect(labels[0]?.rows).toEqual(await dotsOfPicture(dialog(page, '인쇄 완료').getByAltText('라벨 미리보기')))
  await button(dialog(page, '인쇄 완료'), '완료').click()
  await expect(dialog(page, '인쇄 완료')).toBeHidden()

  // That first print had the corrected text already.
  await expect(button(page, 'A-2418')).toBeVisible()
  await button(page, '1매 인쇄 시작').click()
  await expect(dialog(page, '인쇄 완료')).toBeVisible({ timeout: 60_000 })
  const { labels: both } = await control.turn(printerReport, 'D110-4C1E')
  expect(both).toHaveLength(2)
  expect(both[1]?.rows).toEqual(labels[0]?.rows)

  // The next opening finds the printer by itself.
  await page.reload()
  await expect(page.getByRole('button', { name: /^D110-4C1E \d*%?/ }).last()).toBeVisible()
  await expect(button(page, '1매 인쇄 시작')).toBeEnabled()
})

test('the designer prints with the label tool closed, as dark as the printer is set to, and shows what can’t be drawn', async ({
  signInOnDesktop,
  control,
}) => {
  const page = await openLabelTool(await signInOnDesktop('한지우'))
  // Without a printer a print is over at once, and never comes out later.
  const [early] = await Promise.all([page.context().waitForEvent('page'), button(page, '새 라벨').click()])
  await button(early, '텍스트 추가').click()
  await pressToClose(button(early, '인쇄'))
  await expect(toast(page, '프린터가 연결되어 있지 않습니다')).toBeVisible()
  await pairPrinter(page, 'B21-9F20')
  await button(page, '프린터 관리').click()
  await dialog(page, '프린터 관리').getByRole('tab', { name: '5' }).click()
  await page.keyboard.press('Escape')
  const [designer] = await Promise.all([page.context().waitForEvent('page'), button(page, '새 라벨').click()])
  await button(designer, '텍스트 추가').click()
  await page.close()

  // Also where the machine has no Korean font, letters are no empty boxes.
  const dots = async () => (await dotsOfCanvas(canvasOf(designer).locator('canvas'))).join()
  for (const letter of ['각', '힘']) {
    const before = await dots()
    await property(designer, '텍스트').fill(letter)
    await expect.poll(dots).not.toBe(before)
  }

  await button(designer, 'QR 코드 추가').click()
  await dragOnLabel(designer, [25, 15], [25, 28])
  await property(designer, 'QR 데이터').fill(address.repeat(90))
  await expect(designer.getByText('QR 코드에 담기에는 글이 너무 깁니다')).toBeVisible()
  // A label that can't be drawn at all leaves the canvas clear, which counts as black.
  await expect.poll(dots).toMatch(/01/)
  await property(designer, 'QR 데이터').fill(address)
  await expect(designer.getByText('QR 코드에 담기에는 글이 너무 깁니다')).toBeHidden()

  const [tool] = await Promise.all([designer.context().waitForEvent('page'), button(designer, '인쇄').click()])
  await expect(dialog(tool, '인쇄 완료')).toBeVisible({ timeout: 60_000 })
  const { labels } = await control.turn(printerReport, 'B21-9F20')
  expect(labels.map(({ density }) => density)).toEqual([5])
})

import type { Page } from '@playwright/test'
import { expectAccessible } from '../support/accessibility'
import { button, dialog, messageRow, openChannel, openTool, toast } from '../support/locators'
import { expect, test } from '../support/people'

const name = '점검 순서.txt'
const row = (page: Page, title: string) => page.getByRole('button', { name: title })
const detail = (page: Page) => dialog(page, /^파일$/)
const editor = (page: Page) => dialog(page, /^점검 순서/)

async function drop(page: Page, text: string) {
  await page.getByLabel('자료 목록').waitFor()
  const dataTransfer = await page.evaluateHandle(
    (file) => {
      const transfer = new DataTransfer()
      transfer.items.add(new File([file.text], file.name, { type: 'text/plain' }))
      return transfer
    },
    { name, text },
  )
  await page.getByPlaceholder('제목·태그 검색').dispatchEvent('drop', { dataTransfer })
}

test('a dropped file is shared, edited in turn, restored and at last withdrawn', async ({ signInOnDesktop, address }) => {
  test.slow()
  const [main, haneul] = await Promise.all([signInOnDesktop('한지우'), signInOnDesktop('류하늘')])
  const [jiwoo] = await Promise.all([main.context().waitForEvent('page'), openTool(main, '자료실')])
  await button(jiwoo, '허용').click()
  await drop(jiwoo, '1. 전원')
  await expect(toast(jiwoo, '1개 항목을 자료실에 추가했습니다')).toBeVisible()
  await expectAccessible(jiwoo)
  await row(jiwoo, name).click()
  await detail(jiwoo).getByLabel('태그').fill('점검')
  await jiwoo.keyboard.press('Enter')
  await expect(detail(jiwoo).getByText('점검', { exact: true })).toBeVisible()
  await button(detail(jiwoo), '공유').click()
  await button(dialog(jiwoo, /^공유 ·/), '제품 기획').click()
  await button(jiwoo, '채널에 공유').click()
  await expect(detail(jiwoo)).toContainText('1개 채널 · 0명')
  await button(detail(jiwoo), '편집').click()
  await editor(jiwoo).getByRole('textbox').fill('1. 전원\n2. 화면')

  await openChannel(haneul, '제품 기획')
  await messageRow(haneul, name).getByText('열기').click()
  await button(haneul, '허용').click()
  await expect(detail(haneul)).toContainText('한지우 편집 중')
  await button(detail(haneul), '공개').click()
  await expect(toast(haneul, '공개 전환 실패')).toBeVisible()
  await button(detail(haneul), '편집').click()
  await button(editor(haneul), '편집 권한 가져오기').click()
  await editor(haneul).getByRole('textbox').fill('1. 전원\n2. 소리')
  await button(editor(haneul), '저장').click()
  await expect(toast(haneul, '저장했습니다 (새 버전)')).toBeVisible()

  await button(editor(jiwoo), '저장').click()
  await expect(toast(jiwoo, '저장 실패 — 류하늘님이 편집 중입니다')).toBeVisible()
  await button(editor(jiwoo), '닫기').click()
  await button(dialog(jiwoo, /저장하지 않은 변경/), '확인').click()
  await button(editor(haneul), '닫기').click()
  await expect(detail(haneul)).not.toContainText('편집 중')

  await button(detail(jiwoo), '버전 2').click()
  await button(jiwoo, '이 버전으로').click()
  await expect(detail(jiwoo)).toContainText('v1 · 2개 버전')
  await button(detail(haneul), '다운로드').click()
  await expect.poll(async () => (await haneul.request.get(`${address}/desktop/folder/${name}`)).text()).toBe('1. 전원')
  await button(detail(haneul), '닫기').click()
  await openChannel(haneul, '제품 기획')

  const box = await jiwoo.context().newPage()
  await box.goto(`${address}/desktop/#app-window?kind=plugin&arg=file-vault`)
  await button(box, '허용').click()
  const file = box.getByRole('group', { name })
  await file.hover()
  await button(file, '채널에 공유').click()
  await dialog(box).getByRole('tab', { name: '채널' }).click()
  await dialog(box).getByText('제품 기획').first().click()
  await button(dialog(box), '공유').click()
  await expect(messageRow(haneul, name)).toHaveCount(2)
  await file.hover()
  await button(file, '삭제(휴지통)').click()
  await expect(file).toBeHidden()
  await button(box, '휴지통').click()
  await file.hover()
  await button(file, '영구 삭제').click()
  await expect(dialog(box)).toContainText('채널 [제품 기획] 에서')
  await button(dialog(box), '확인').click()
  await expect(toast(box, '영구 삭제했습니다 (채널 1곳 회수)')).toBeVisible()
  await expect(messageRow(haneul, name)).toHaveCount(0)
})

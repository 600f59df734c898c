/*
 * Walks receipts through the tool in a browser: adding them by file, phone or paste, correcting
 * what was recognised, submitting, rejecting, approving and exporting. Pages act for the people
 * signed in, while `control` refuses or holds back chosen answers and asks the server directly as
 * a given person. The sample pictures tie the steps together, since the same bytes are uploaded,
 * pasted again as a duplicate and looked for in the exported archive. Within a test the steps
 * build on each other, because later ones search for receipts that earlier ones have saved.
 */
import { readFile } from 'node:fs/promises'
import type { Page } from '@playwright/test'
import { unzipSync } from 'fflate'
import { readSheet } from 'read-excel-file/node'
import { samplePicture } from '../../sandbox/people/receipts/samples'
import { expectAccessible } from '../support/accessibility'
import { button, dialog, messageField, openChannel, openTool, toast } from '../support/locators'
import { expect, phone, test } from '../support/people'

const rows = (page: Page) => page.getByRole('region', { name: '영수증 목록' }).getByRole('listitem')
/**
 * Matches both titles of the form, so one locator serves a new receipt and a saved one that is
 * being edited.
 */
const review = (page: Page) => dialog(page, /영수증 (검토|수정)/)
const fileOf = (sample: string) => ({ name: `${sample}.png`, mimeType: 'image/png', buffer: samplePicture(sample) })
/** The first recognition starts the engine. */
const patiently = { timeout: 45_000 }

async function addBy(page: Page, way: string) {
  await button(page, '영수증 추가').click()
  await page.getByRole('menuitem', { name: way }).click()
}

async function openReceipt(page: Page, search: string) {
  await page.getByPlaceholder('상호/영수증번호').fill(search)
  // The list must have narrowed to one row before the click, or `first()` could open a receipt
  // that the search is about to remove.
  await expect(rows(page)).toHaveCount(1)
  await rows(page).getByRole('button').first().click()
}

test('a receipt is read, corrected and submitted, then rejected and exported by the accountant', async ({ signIn, control }) => {
  const [jiwoo, naeun] = await Promise.all([signIn('한지우', phone), signIn('권나은')])
  await openTool(jiwoo, '영수증 관리')
  // The wait for the chooser starts together with the clicks, as an event that fires before anyone
  // listens is lost.
  const [chooser] = await Promise.all([jiwoo.waitForEvent('filechooser'), addBy(jiwoo, '파일 선택')])
  await chooser.setFiles(fileOf('stationery'))
  const form = review(jiwoo)
  await expect(form.getByLabel('합계')).toHaveValue('35,200', patiently)
  await expect(form.getByLabel('거래일자')).toHaveValue('2026-03-12')
  await expect(form.getByText('적격증빙', { exact: true })).toBeVisible()
  await form.getByLabel('공급가액').fill('4만원')
  await button(form, '제출').click()
  await expect(toast(jiwoo, '숫자를 읽을 수 없습니다')).toBeVisible()
  // Text that is no number stays as typed, so that the person can correct it instead of starting
  // over.
  await expect(form.getByLabel('공급가액')).toHaveValue('4만원')
  await form.getByLabel('공급가액').fill('40,000원')
  // The total follows the supply value: 43,200 is the 40,000 just typed plus 3,200 of tax.
  await expect(form.getByLabel('합계')).toHaveValue('43,200')
  await button(form, '프로젝트').click()
  const year = jiwoo.getByRole('group', { name: '연도' }).getByRole('button').first()
  await year.click()
  await expect(year).toHaveAttribute('aria-pressed', 'true')
  // The button must keep the focus after the press, so that the keyboard can press it again at
  // once.
  await expect(year).toBeFocused()
  await year.click()
  await jiwoo.getByPlaceholder('코드 · 프로젝트명').fill('바다박물관 상설')
  await dialog(jiwoo, '프로젝트 선택').getByRole('button', { name: /B2417/ }).click()
  await expect(button(form, '프로젝트')).toContainText('B2417 강릉 바다박물관 상설전')
  await button(form, '임시저장').click()
  await openReceipt(jiwoo, '모아 문구')
  await button(dialog(jiwoo), '수정').click()
  await form.getByLabel('적요/메모').fill('도면 출력용')
  // Nothing has saved the memo at this point, so after the reload it can only come from what the
  // form itself has kept.
  await jiwoo.reload()
  await openReceipt(jiwoo, '모아 문구')
  // What its form has kept is not in the receipt yet.
  await button(dialog(jiwoo), '제출').click()
  // Submitting from the details brings up the form with the kept memo instead of handing in the
  // receipt without it.
  await expect(form.getByLabel('적요/메모')).toHaveValue('도면 출력용')
  await expectAccessible(jiwoo)
  await button(form, '제출').click()
  // A list of one pattern also demands exactly one row, so a second copy of the receipt would fail
  // here.
  await expect(rows(jiwoo)).toHaveText([/₩43,200제출2026-03-12 · 기타 · 강릉 바다박물관 상설전/])
  await expect(button(jiwoo, '세무사 내보내기 (ZIP)')).toBeHidden()

  await openTool(naeun, '영수증 관리')
  await openReceipt(naeun, '모아 문구')
  const detail = dialog(naeun, '모아 문구')
  await button(detail, '반려').click()
  await expect(toast(naeun, '반려 사유를 입력하세요')).toBeVisible()
  await detail.getByLabel('결재 의견').fill('금액이 전표와 다릅니다')
  // The refusal holds for a single request. The next press, with the same opinion still in its
  // field, reaches the server and rejects the receipt.
  await control.refuse('POST /api/v1/receipts/*/reject', 409, { error: '이미 처리된 영수증입니다.' }, { times: 1 })
  await button(detail, '반려').click()
  await expect(toast(naeun, '처리 실패: 409: 이미 처리된 영수증입니다.')).toBeVisible()
  await button(detail, '반려').click()
  await expect(rows(naeun)).toHaveText([/반려/])
  await openReceipt(jiwoo, '모아 문구')
  await expect(dialog(jiwoo)).toContainText('결재자권나은결재의견금액이 전표와 다릅니다')

  await naeun.getByPlaceholder('상호/영수증번호').clear()
  await expect(rows(naeun)).toHaveCount(100)
  // November has 30 days, so this date can't be read and the export must stop with a message
  // instead of using some other period.
  await naeun.getByLabel('종료일').fill('11/31')
  await button(naeun, '세무사 내보내기 (ZIP)').click()
  await expect(toast(naeun, '날짜나 시각을 읽을 수 없습니다')).toBeVisible()
  await naeun.getByLabel('종료일').fill('2099-12-31')
  const [download] = await Promise.all([naeun.waitForEvent('download'), button(naeun, '세무사 내보내기 (ZIP)').click()])
  await expect(toast(naeun, '날짜나 시각을 읽을 수 없습니다')).toBeHidden()
  expect(download.suggestedFilename()).toBe('receipts-export.zip')
  // Everything in the archive besides the workbook is taken to be a picture.
  const { '영수증.xlsx': workbook = [], ...pictures } = unzipSync(await readFile(await download.path()))
  // The first and the last row are left out, so the sums below come from the lines between them
  // and not from a row that may already hold totals.
  const lines = (await readSheet(Buffer.from(workbook))).slice(1, -1)
  // Columns count from zero: 4 is the supply value, 5 the tax and 6 the total. A sum of 43200
  // becomes ₩43,200, as the page writes it.
  const won = (column: number) => `₩${lines.reduce((sum, line) => sum + Number(line[column]), 0).toLocaleString('en-US')}`
  await expect(naeun.getByRole('region', { name: '집계' })).toHaveText(`건수${lines.length}건합계${won(6)}공급가액${won(4)}부가세${won(5)}`)
  // Looks for the picture by its bytes, so the name it has in the archive doesn't matter.
  expect(Object.values(pictures).some((bytes) => samplePicture('stationery').equals(bytes))).toBe(true)
})

test('photos from a phone are reviewed in turn, and a pasted one is known as a duplicate', async ({ signIn, control }) => {
  const page = await signIn('한지우')
  // The first request for the categories fails, and the retry button must be enough to get the
  // tool going.
  await control.refuse('GET /api/v1/receipts/categories', 503, {}, { times: 1 })
  await openTool(page, '영수증 관리')
  await button(page, '다시 시도').click()

  const [created] = await Promise.all([page.waitForResponse(/upload-pickup\/create/), addBy(page, '모바일 업로드')])
  const { mobile_url } = await created.json()
  // Posts to the address that the page was given for the phone, so no second browser is needed.
  const sendFromPhone = (sample: string) => page.request.post(mobile_url, { multipart: { file: fileOf(sample) } })
  await sendFromPhone('coffee')
  await expect(review(page).getByLabel('상호')).toHaveValue('나무 커피', patiently)
  // The second photo is sent while the first is still under review. Its form must wait until the
  // first has been submitted.
  await sendFromPhone('parking')
  await button(review(page), '제출').click()
  await expect(review(page).getByLabel('상호')).toHaveValue('강변 주차장', patiently)
  await expect(review(page).getByText('검증요망')).toBeVisible()
  await button(review(page), '임시저장').click()
  await addBy(page, '모바일 업로드')
  // Asking for a mobile upload again shows the same address, so a phone that has it open can go on
  // sending.
  await expect(dialog(page, '모바일에서 영수증 추가')).toContainText(mobile_url)
  await button(dialog(page), '완료').click()
  await openReceipt(page, '강변')
  await button(dialog(page), '삭제').click()
  await button(dialog(page, /영수증을 삭제할까요/), '삭제').click()
  // The search still holds 강변, so the coffee receipt doesn't show and the list is empty once the
  // parking one is deleted.
  await expect(page.getByText('영수증이 없습니다')).toBeVisible()

  // Builds the paste event inside the page. The bytes travel as an array of plain numbers, because
  // arguments of `evaluate` are serialised on the way.
  const paste = (sample: 'coffee' | 'parking', text = '') =>
    page.evaluate(
      ([bytes, words]) => {
        const clipboardData = new DataTransfer()
        clipboardData.items.add(new File([new Uint8Array(bytes)], 'image.png', { type: 'image/png' }))
        clipboardData.setData('text/plain', words)
        document.body.dispatchEvent(new ClipboardEvent('paste', { clipboardData, bubbles: true }))
      },
      [[...samplePicture(sample)], text] as const,
    )
  // A table's cell brings a picture of itself.
  await paste('parking', '강변 주차장')
  // Without text beside it the picture is taken as a receipt. It is the coffee one submitted
  // above, hence the warning with that receipt's number.
  await paste('coffee')
  await expect(review(page).getByText(/중복 가능성: R-\d{4}-0151/)).toBeVisible(patiently)
})

test('a receipt whose answer a reload has cut off is there again, and is not handed in twice', async ({ signIn, control }) => {
  const page = await signIn('한지우')
  await openTool(page, '영수증 관리')
  // Recognition is refused here, so the values that matter below are the ones typed by hand.
  await control.refuse('POST /api/v1/receipts/extract', 503)
  const [chooser] = await Promise.all([page.waitForEvent('filechooser'), addBy(page, '파일 선택')])
  await chooser.setFiles(fileOf('parking'))
  await review(page).getByLabel('상호').fill('언덕 주차장')
  await review(page).getByLabel('거래일자').fill('2026-03-12')
  await review(page).getByLabel('합계').fill('7000')
  // Holds back the answer to the submission. Reloading once it is caught leaves the page without
  // knowing what became of its receipt.
  const unanswered = await control.holdAnswer('POST /api/v1/receipts/')
  await button(review(page), '제출').click()
  await unanswered.caught()
  await page.reload()
  await unanswered.release()
  // The form is back after the reload and is submitted a second time. The single row expected at
  // the end shows that this made no second receipt.
  await button(review(page), '제출').click()
  await expect(toast(page, '제출 완료')).toBeVisible()
  await page.getByPlaceholder('상호/영수증번호').fill('언덕')
  await expect(rows(page)).toHaveText([/₩7,000제출/])
})

test('on the desktop the accountant draws on a receipt, has it read again and approves it', async ({ signInOnDesktop, control }) => {
  const naeun = await control.actAs('naeun.kwon')
  const { items } = (await naeun.ask('GET', '/receipts/?status=submitted')).body
  // Needs a receipt that this person handles as accountant and that has a picture to draw on.
  const receipt = items.find((item: { my_role: string; attachments: [] }) => item.my_role === 'admin' && item.attachments.length)
  // A known total, set by hand, lets the questions below be matched by their amount.
  await naeun.ask('PATCH', `/receipts/${receipt._id}`, { total: 22_000 })
  const main = await signInOnDesktop('권나은')
  // On the desktop the tool opens in a window of its own, which arrives as a new page of the same
  // context.
  const [page] = await Promise.all([main.context().waitForEvent('page'), openTool(main, '영수증 관리')])
  await button(page, '허용').click()
  await openReceipt(page, receipt.receipt_no)
  const image = button(page, '크게 보기 (펜툴·다운로드)')
  const [pictures] = await Promise.all([main.context().waitForEvent('page'), image.click()])
  await pictures.waitForLoadState()
  await button(pictures, '그림 그리기').click()
  const surface = pictures.getByLabel('그림', { exact: true })
  await surface.dragTo(surface, { sourcePosition: { x: 40, y: 40 }, targetPosition: { x: 200, y: 300 } })
  await button(pictures, '완료').click()
  await expect(image).toHaveText('1')

  await button(dialog(page), '자료실').click()
  // Polled, as the click returns before the file has to be stored.
  await expect
    .poll(() => page.evaluate(async () => JSON.stringify(await api.inventory?.list({ scope: 'mine' }))))
    .toContain(receipt.receipt_no)

  // What was corrected by hand stays until the second answer.
  for (const answer of ['취소', '바꾸기']) {
    await button(page, '다시 텍스트 추출').click()
    // The second round must ask about ₩22,000 again, which shows that 취소 left the total alone. The
    // newly recognised amount is left open.
    await button(dialog(page, /^합계를 ₩22,000에서 ₩[\d,]+으로 바꿀까요\?/), answer).click(patiently)
  }
  await expect(toast(page, '다시 인식 완료')).toBeVisible(patiently)
  await openReceipt(page, receipt.receipt_no)
  // The stroke drawn earlier must outlast the new recognition.
  await expect(image).toHaveText('1')
  await button(dialog(page), '승인').click()
  // The picture bears no date, and the checked one stays.
  await expect(rows(page)).toContainText([`승인${receipt.txn_date}`])
})

test('in the conversation beside a tool, a picture stays in the message and a command reaches the tool', async ({ signIn }) => {
  const page = await signIn('한지우')
  await openChannel(page, '성수 플래그십 오픈')
  await page.getByRole('button', { name: '박하린 정보' }).last().click()
  await page.getByRole('button', { name: '메시지', exact: true }).click()
  const beside = page.getByRole('complementary', { name: '다이렉트 메시지' })
  await openTool(page, '영수증 관리')
  // The event bubbles from the message field up to the document, where the receipt tool could take
  // the picture as well.
  await messageField(beside).evaluate(
    (field, bytes) => {
      const clipboardData = new DataTransfer()
      clipboardData.items.add(new File([new Uint8Array(bytes)], 'image.png', { type: 'image/png' }))
      field.dispatchEvent(new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true }))
    },
    [...samplePicture('coffee')],
  )
  await expect(beside.getByText('image.png')).toBeVisible()
  // Checked after the attachment has appeared, when the paste has been handled; earlier, a hidden
  // form would prove nothing.
  await expect(review(page)).toBeHidden()
  await beside.getByText('image.png').hover()
  await button(beside, '제거').click()

  await openTool(page, '전자결재')
  await expect(page.getByRole('navigation', { name: '결재함' })).toBeVisible()
  await messageField(beside).fill('/결재 회의실 모니터를 사고자 합니다')
  await messageField(beside).press('Enter')
  // Only the words after the command become the content of the draft.
  await expect(dialog(page, '새 기안').getByLabel('결재 받을 내용')).toHaveValue('회의실 모니터를 사고자 합니다')
})

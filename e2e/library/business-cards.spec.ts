/*
 * Takes the card scanner from a photo, a phone, pasted text or a dropped file to a saved card, and
 * on to the colleague, the channel and the address book that receive it. Tests enter through
 * openCards, and the 20 cards it waits for are the base of the later totals. Server refusals are
 * set up just before the step that should meet them. Drafts, counts and the clipboard carry over
 * from step to step, so the order within a test matters.
 */
import { readFileSync } from 'node:fs'
import type { Page } from '@playwright/test'
import { sampleCards } from '../../sandbox/people/business-cards/samples'
import { expectAccessible } from '../support/accessibility'
import { button, dialog, messageRow, openChannel, openTool, toast } from '../support/locators'
import { expect, test } from '../support/people'
import { openCardsWindow } from './cards-window'

const photoOf = (name: string) => sampleCards.find(({ fields }) => fields.name === name)?.photo ?? ''
const list = (page: Page) => page.getByRole('group', { name: '명함 목록' })
const info = (page: Page) => page.getByRole('region', { name: '정보', exact: true })
const field = (page: Page, name: string) => page.getByRole('textbox', { name, exact: true })
const count = (page: Page, cards: number) => page.getByRole('heading', { name: `연락처 (${cards})` })

async function openCards(main: Page) {
  const page = await openCardsWindow(main)
  await expect(count(page, 20)).toBeVisible()
  return page
}

/**
 * Waits for the file chooser before pressing the button that opens it, since the event would be
 * missed otherwise. Several names go in as one selection, which is what starts a batch.
 */
async function choosePhotos(page: Page, ...names: string[]) {
  const chooser = page.waitForEvent('filechooser')
  await button(page, '이미지').click()
  await (await chooser).setFiles(names.map(photoOf))
}

async function drop(page: Page, file: { type: string; bytes: number[] }) {
  // A DataTransfer can be built only inside the page, so the bytes travel there as plain numbers
  // and a handle to the result comes back. Both events below carry that same handle.
  const dataTransfer = await page.evaluateHandle(({ type, bytes }) => {
    const transfer = new DataTransfer()
    transfer.items.add(new File([new Uint8Array(bytes)], 'dropped', { type }))
    return transfer
  }, file)
  await list(page).dispatchEvent('dragover', { dataTransfer })
  await expect(page.getByText('이미지를 놓으면 명함으로 등록')).toBeVisible()
  await list(page).dispatchEvent('drop', { dataTransfer })
}

async function showCard(page: Page, name: string) {
  await page.getByPlaceholder('이름 / 회사 / 이메일…').fill(name)
  await list(page).getByRole('button', { name }).click()
}

test('a photo is cut out, read, corrected and saved; a colleague shares the card, and it is copied into the address book', async ({
  signInOnDesktop,
}) => {
  test.slow()
  const [main, harin] = await Promise.all([signInOnDesktop('한지우'), signInOnDesktop('박하린').then(openCards)])
  const jiwoo = await openCards(main)

  await choosePhotos(jiwoo, '문정후')
  const photo = jiwoo.getByRole('img', { name: '명함 사진' })
  // Where the corners of the card lie in the photo, as fractions of its width and height measured
  // from the top left.
  const corners = { '왼쪽 위': [0.166, 0.113], '오른쪽 위': [0.907, 0.27], '오른쪽 아래': [0.834, 0.887], '왼쪽 아래': [0.093, 0.73] }
  for (const [corner, [x = 0, y = 0]] of Object.entries(corners)) {
    await button(jiwoo, `${corner} 모서리`).hover()
    // Measured anew for each corner and after the hover, which may scroll the handle into view and
    // so move the photo. With a frame 600 wide that starts at 100, the fraction 0.166 puts the
    // pointer at 199.6.
    const frame = (await photo.boundingBox()) ?? { x: 0, y: 0, width: 0, height: 0 }
    await jiwoo.mouse.down()
    await jiwoo.mouse.move(frame.x + x * frame.width, frame.y + y * frame.height)
    await jiwoo.mouse.up()
  }
  await button(jiwoo, '텍스트 추출').click()
  // Reading the text from the picture may take far longer than an ordinary step, hence the timeout
  // of a minute.
  await expect(field(jiwoo, '휴대폰')).toHaveValue('010-6565-4049', { timeout: 60_000 })
  await field(jiwoo, '이름').fill('문정후')
  await field(jiwoo, 'URL').fill('www.badamuseum.example')
  await expectAccessible(jiwoo)
  await button(jiwoo, '저장').click()
  await expect(toast(jiwoo, '연락처 저장됨')).toBeVisible()

  await showCard(harin, '문정후')
  await expect(info(harin).getByRole('link', { name: '010-6565-4049' })).toHaveAttribute('href', 'tel:010-6565-4049')
  await expect(info(harin).getByRole('link', { name: 'www.badamuseum.example' })).toHaveAttribute('href', 'https://www.badamuseum.example')
  await expectAccessible(harin)
  await button(info(harin), '삭제').click()
  await button(dialog(harin, '문정후을(를) 삭제할까요?'), '삭제').click()
  // Deleting does not remove a card that a colleague still shares: the steps below go on to share
  // it from the same details.
  await expect(toast(harin, '동료가 아직 공유 중')).toBeVisible()

  await button(info(harin), '공유').click()
  await dialog(harin, '연락처 공유')
    .getByRole('option', { name: /성수 플래그십 오픈/ })
    .click()
  // The dialog's last button sends; the one pressed before it only picked the channel.
  await dialog(harin, '연락처 공유').getByRole('button').last().click()
  await expect(toast(harin, '채널에 공유됨')).toBeVisible()
  await openChannel(main, /성수 플래그십 오픈/)
  await expect(messageRow(main, '[연락처] 문정후')).toContainText('M: 010-6565-4049')

  const [book] = await Promise.all([main.waitForEvent('popup'), openTool(main, '주소록')])
  await button(book, '허용').click()
  await button(book, '가져오기 / 내보내기').click()
  await button(book, '명함 스캔 데이터 가져오기').click()
  await expect(toast(book, /명함 \d+건/)).toBeVisible()
  await book.keyboard.press('Escape')
  await book.getByLabel('이름·이메일·회사·전화 검색').fill('010-6565-4049')
  await expect(book.getByRole('group', { name: '연락처 목록' }).getByRole('button', { name: '문정후' })).toContainText('명함')
})

test('cards come in a batch, from the phone and from text', async ({ signInOnDesktop, control }) => {
  test.slow()
  const jiwoo = await openCards(await signInOnDesktop('한지우'))

  // Refuses a single upload, so one of the three photos fails and the other two must still be
  // registered. Which photo is hit does not matter, as the toast is checked by its counts alone.
  await control.refuse('POST /api/v1/uploads', 400, { error: '거부됨' }, { times: 1 })
  await choosePhotos(jiwoo, '김태오', '이소율', '문정후')
  await expect(toast(jiwoo, '2개 등록 · 1개 실패')).toBeVisible()
  await list(jiwoo).getByRole('button', { name: '인식 대기' }).first().click()
  await button(info(jiwoo), '자동 크롭').click()
  await expect(toast(jiwoo, '명함 영역 감지됨')).toBeVisible()
  await button(jiwoo, '취소').first().click()

  await button(jiwoo, '모바일').click()
  const code = dialog(jiwoo, '모바일에서 명함 추가')
  // A second page in the same browser context plays the phone and opens the link offered by the
  // dialog. That dialog stays open in the first window and reports the arrival.
  const phonePage = await jiwoo.context().newPage()
  await phonePage.goto((await code.getByRole('link').getAttribute('href')) ?? '')
  await phonePage.locator('input[type=file]').last().setInputFiles(photoOf('문정후'))
  await expect(code.getByText('1개 도착')).toBeVisible()
  await button(code, '완료').click()
  // 20 at the start, two from the batch and one from the phone. The card made from text below
  // brings it to 24, and deleting that one gives 23 again.
  await expect(count(jiwoo, 23)).toBeVisible()

  await button(jiwoo, '텍스트').click()
  await expect(field(jiwoo, '원본 텍스트')).toBeFocused()
  await expect(button(jiwoo, '연락처 등록')).toBeDisabled()
  // The single name line is split into name, company and department: 노을빛, 한빛상사 and 영업팀. The phone
  // number gets its hyphens.
  await field(jiwoo, '원본 텍스트').fill('[연락처 공유]\n이름: 노을빛-한빛상사 영업팀\n휴대전화: 01012345678')
  // A name corrected by hand is taken as it stands, so its hyphen does not split it the way the
  // one in the text did.
  await field(jiwoo, '이름').fill('Jean-Luc Kim')
  await button(jiwoo, '연락처 등록').click()
  await showCard(jiwoo, 'Jean-Luc Kim')
  await button(info(jiwoo), '편집').click()
  await field(jiwoo, '직책').fill('과장')
  await button(jiwoo, '연락처 저장').click()
  await expect(info(jiwoo).getByRole('definition')).toHaveText(['Jean-Luc Kim', '한빛상사', '영업팀', '과장', '010-1234-5678'])

  await button(info(jiwoo), '삭제').click()
  await button(dialog(jiwoo, /삭제할까요/), '삭제').click()
  await expect(jiwoo.getByText('조직 공유 · 23개')).toBeVisible()
})

test('a card is copied, pasted and edited again, and each refusal is told', async ({ signInOnDesktop, control }) => {
  test.slow()
  const jiwoo = await openCards(await signInOnDesktop('한지우'))
  await jiwoo.context().grantPermissions(['clipboard-read', 'clipboard-write'])
  // The refusal is spent after one request, so the same action succeeds when it is repeated.
  const refuseOnce = (request: string) => control.refuse(request, 502, { error: '점검 중' }, { times: 1 })

  await showCard(jiwoo, '이소율')
  await button(info(jiwoo), '복사').click()
  await expect(toast(jiwoo, '클립보드에 복사됨')).toBeVisible()
  // Copying put text on the clipboard, so the button, which looks for an image, finds none. The
  // keyboard paste below takes the same text and fills the form with it.
  await button(jiwoo, '붙여넣기').click()
  await expect(toast(jiwoo, '클립보드에 이미지 없음')).toBeVisible()
  await jiwoo.getByRole('heading', { name: '정보' }).click()
  await jiwoo.keyboard.press('ControlOrMeta+V')
  await expect(field(jiwoo, '휴대전화')).toHaveValue('010-2556-6652')
  await jiwoo.keyboard.press('Escape')
  await button(jiwoo, '자료실에 저장').click()
  await expect(toast(jiwoo, '자료실에 저장됨')).toBeVisible()

  await drop(jiwoo, { type: 'application/pdf', bytes: [] })
  await expect(toast(jiwoo, '이미지 파일이 없습니다')).toBeVisible()
  // The same type with real picture bytes opens the form, while three stray bytes are turned down
  // as unreadable. The type alone therefore does not decide.
  await drop(jiwoo, { type: 'image/jpeg', bytes: [...readFileSync(photoOf('문정후'))] })
  await expect(jiwoo.getByRole('heading', { name: '새 명함 등록' })).toBeVisible()
  await button(jiwoo, '취소').first().click()
  await drop(jiwoo, { type: 'image/jpeg', bytes: [1, 2, 3] })
  await expect(toast(jiwoo, '이미지를 읽을 수 없습니다')).toBeVisible()

  await refuseOnce('POST /api/v1/card/detect')
  await button(jiwoo.getByRole('toolbar'), '자동 크롭').click()
  await expect(toast(jiwoo, '자동 크롭 실패: detect HTTP 502')).toBeVisible()
  await button(jiwoo.getByRole('toolbar'), '편집').click()
  await field(jiwoo, '직책').fill('차장')
  await refuseOnce('POST /api/v1/ocr/recognize')
  await button(jiwoo, '텍스트 추출').click()
  await expect(toast(jiwoo, 'OCR 실패: OCR 서버 오류 502: ')).toBeVisible()
  // Moving a corner changes the picture, so saving has to upload it and meets the refusal. With
  // nothing but a corrected field the picture stays as it is, and the upload might not be asked
  // for at all.
  await button(jiwoo, '왼쪽 위 모서리').press('ArrowRight')
  await refuseOnce('POST /api/v1/uploads')
  await button(jiwoo, '저장').click()
  await expect(toast(jiwoo, '저장 실패: ')).toBeVisible()
  await button(jiwoo, '저장').click()
  // The second 저장 stores the job title typed before both failures, so a refused request does not
  // cost what was entered.
  await expect(list(jiwoo).getByRole('button', { name: '이소율' })).toContainText('차장')
  await expect(jiwoo.getByText('조직 공유 · 20개')).toBeVisible()
})

test('what is typed about cards outlives another row, another photo and a reload; a corrected field leaves the picture and a colleague’s change', async ({
  signInOnDesktop,
}) => {
  test.slow()
  const [jiwoo, harin] = await Promise.all(['한지우', '박하린'].map(async (name) => openCards(await signInOnDesktop(name))))
  if (!jiwoo || !harin) return
  const picture = jiwoo.getByRole('img', { name: '이소율' }).last()

  await showCard(jiwoo, '이소율')
  // Kept to compare after the save: the same address means that correcting a field did not replace
  // the picture.
  const address = await picture.getAttribute('src')
  await button(jiwoo.getByRole('toolbar'), '편집').click()
  await field(jiwoo, '직책').fill('차장')
  // Starts a new card while the edit of another is unsaved. Both drafts have to survive side by
  // side.
  await choosePhotos(jiwoo, '문정후')
  await expect(jiwoo.getByRole('heading', { name: '새 명함 등록' })).toBeVisible()
  await field(jiwoo, '이름').fill('문정후')
  await showCard(harin, '이소율')
  await button(harin.getByRole('toolbar'), '편집').click()
  await field(harin, '메모').fill('전시 담당')
  await button(harin, '저장').click()
  await expect(toast(harin, '연락처 저장됨')).toBeVisible()

  await list(jiwoo).getByRole('button', { name: '이소율' }).click()
  await expect(info(jiwoo)).toContainText('전시 담당')
  await button(jiwoo.getByRole('toolbar'), '편집').click()
  await expect(jiwoo.getByText('저장하지 않은 변경이 있습니다')).toBeVisible()
  // The draft was begun before the colleague wrote the note. Saving may change the job title
  // alone; if the whole old card were written back, 전시 담당 would be lost.
  await button(jiwoo, '저장').click()
  await list(jiwoo).getByRole('button', { name: '이소율' }).click()
  await expect(info(jiwoo)).toContainText('차장')
  await expect(info(jiwoo)).toContainText('전시 담당')
  expect(await picture.getAttribute('src')).toBe(address)

  await button(jiwoo, '이어서 등록').click()
  await expect(field(jiwoo, '이름')).toHaveValue('문정후')
  await button(jiwoo, '취소').first().click()
  await expect(button(jiwoo, '이어서 등록')).toBeHidden()

  await button(jiwoo, '텍스트').click()
  await field(jiwoo, '원본 텍스트').fill('이름: 노을빛')
  await jiwoo.reload()
  await button(jiwoo, '텍스트').click()
  await expect(dialog(jiwoo)).toContainText('저장하지 않은 변경이 있습니다')
  await expect(field(jiwoo, '이름')).toHaveValue('노을빛')
  // Escape discards the draft that outlived the reload, so the next form opens empty.
  await jiwoo.keyboard.press('Escape')
  await button(jiwoo, '텍스트').click()
  await expect(field(jiwoo, '이름')).toHaveValue('')
})

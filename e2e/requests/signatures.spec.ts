/*
 * Follows notices that must be signed, from the request through reading, signing and re-signing to
 * the ledger as CSV and PDF. One side is driven through pages, the other through `control`, which
 * signs, closes or changes a request while a page still shows its earlier state. Most checks
 * concern that gap: a signature counts for the text as it stands, so a changed notice has to be
 * read to its end again. Cards, banner and dialog show the same requests and must agree after each
 * step.
 */
import { readFile } from 'node:fs/promises'
import type { Page } from '@playwright/test'
import { parse } from 'csv-parse/sync'
import { getDocumentProxy, getMeta } from 'unpdf'
import { changeNotice, growRoster, letSignerLeave } from '../../sandbox/server/routes/requests/cards/switches'
import { expectAccessible } from '../support/accessibility'
import { button, dialog, messageField, messageRow, openChannel, sidebarRow, toast } from '../support/locators'
import { expect, phone, test } from '../support/people'

const signButton = (page: Page) => button(dialog(page), '확인했습니다 · 서명')
const banner = (page: Page) => page.getByRole('region', { name: '서명이 필요한 공지' })

/**
 * Starts waiting before the click, so that a quick download isn't missed, and reads the file for
 * checks of its name and bytes.
 */
async function download(page: Page, label: string) {
  const started = page.waitForEvent('download')
  await button(dialog(page), label).click()
  const file = await started
  return { name: file.suggestedFilename(), bytes: await readFile(await file.path()) }
}

test('a notice is signed by PIN from its card, changed, signed again, reminded of and closed', async ({ signIn, control }) => {
  // Triples the time limit, as this test takes one request through its whole life with two people
  // signed in.
  test.slow()
  const [harin, subin] = await Promise.all([signIn('박하린'), signIn('오수빈')])
  await Promise.all([openChannel(harin, '현장 설치'), openChannel(subin, '현장 설치')])
  const card = (page: Page) => messageRow(page, '보안 서약서')

  // The first line serves as the title. Sixty lines below it make the notice too long to be seen
  // without scrolling.
  const text = `보안 서약서\n${'출입증을 빌려주지 않습니다.\n'.repeat(60)}`
  // Closes whatever dialog is open and asks for signatures again, starting from the given message
  // text.
  const openWith = async (field: string) => {
    await harin.keyboard.press('Escape')
    await messageField(harin).fill(field)
    await button(harin, '필독 확인·서명 요청').click()
  }
  const kept = [
    ['다른 공지', '휴직'],
    [text, '작성자'],
  ] as const
  for (const [field, reason] of kept) {
    await openWith(field)
    await dialog(harin).getByRole('checkbox', { name: '박하린' }).uncheck()
    await dialog(harin).getByLabel('박하린 제외 사유').fill(reason)
  }
  // Each text has its own draft, and an empty field brings back the latest one. The second text
  // was edited last, so '' gives 작성자; then 다른 공지 gives 휴직 and the long text 작성자 again. That order
  // also leaves the real notice open for sending.
  for (const [field, reason] of [['', '작성자'], ...kept] as const) {
    await openWith(field)
    await expect(dialog(harin)).toContainText('저장하지 않은 변경이 있습니다')
    await expect(dialog(harin).getByLabel('박하린 제외 사유')).toHaveValue(reason)
  }
  await button(dialog(harin), '확인·서명 요청 보내기').click()
  await expect(messageField(harin)).toHaveValue('')

  // Left unawaited until after the click: the observer has to be in place before the dialog
  // appears, and it reports the label of whatever has the focus at that moment.
  const focusAtOpening = subin.evaluate(
    () =>
      new Promise((resolve) => {
        const look = () => document.querySelector('[role=dialog]') && resolve(document.activeElement?.ariaLabel)
        new MutationObserver(look).observe(document.body, { childList: true, subtree: true })
      }),
  )
  await button(card(subin), '확인·서명').click()
  expect(await focusAtOpening, 'A key pressed as the notice appears is for the notice').toBe('공지 내용')
  await expect(signButton(subin)).toBeDisabled()
  // The focus is already in the notice, so End scrolls it to the bottom, which is what enables
  // signing.
  await subin.keyboard.press('End')
  await dialog(subin).getByLabel('서명 PIN (최초').fill('1234')
  await subin.setViewportSize({ width: 1440, height: 600 })
  const notice = dialog(subin).getByRole('region', { name: '공지 내용' })
  // Pixels of text still below the visible part. With a text 1,200 high, an area of 200 and a
  // scroll position of 1,000, nothing is hidden.
  const linesHidden = () => notice.evaluate((area) => area.scrollHeight - area.clientHeight - area.scrollTop)
  // The lower window shrinks the notice, and a reader who was at its end must still be there.
  await expect.poll(linesHidden).toBeLessThan(8)
  // A phone's keyboard takes room while the text still scrolls.
  await notice.evaluate((area) => {
    area.scrollTop -= 2
    area.style.maxHeight = '200px'
  })
  // Waits until the new height is in effect; before that, the next check could pass on the old
  // layout.
  await expect.poll(() => notice.evaluate((area) => area.clientHeight)).toBe(200)
  await expect.poll(linesHidden).toBeLessThan(8)
  await expectAccessible(subin, '[role=dialog]')
  await signButton(subin).click()
  await expect(card(subin)).toContainText('완료')

  const minjun = await control.actAs('minjun.choi')
  const [{ id }] = (await minjun.ask('GET', '/ack-requests/mine')).body.items
  // Signs before the text changes and the person leaves, so the roster must list a former signer
  // under those released.
  await minjun.ask('POST', `/ack-requests/${id}/sign`, { pin: '0000' })
  await control.turn(changeNotice, { id, body: '출입증과 열쇠를 빌려주지 않습니다.' })
  await control.turn(letSignerLeave, { tag: 'minjun.choi' })
  await card(subin).getByRole('button', { name: '확인 현황' }).click()
  await expect(dialog(subin).getByRole('list', { name: '대상 해제(퇴사)' })).toContainText('최민준')
  await expect(button(dialog(subin), 'PDF')).toBeHidden()
  await button(dialog(subin), '닫기').click()

  await control.turn(changeNotice, { id, body: '아무것도 빌려주지 않습니다.' })
  await button(card(subin), '내용 변경 — 재서명').click()
  await expect(dialog(subin)).toContainText('아무것도 빌려주지 않습니다.')
  // The PIN set above is 1234, so 9999 is refused. After the reset the same 9999 is accepted as a
  // new first PIN.
  await dialog(subin).getByLabel('서명 PIN').fill('9999')
  await signButton(subin).click()
  await expect(dialog(subin)).toContainText('PIN이 올바르지 않습니다.')
  await button(dialog(subin), 'PIN을 잊으셨나요?').click()
  await dialog(subin).getByLabel('서명 PIN (최초').fill('9999')
  await signButton(subin).click()
  await expect(card(subin)).toContainText('완료')

  await card(harin).getByRole('button', { name: '확인 현황' }).click()
  // Names match by substring unless `exact` is set, and 서명 is also part of longer names such as
  // 미서명.
  await expect(dialog(harin).getByRole('list', { name: '서명', exact: true })).toContainText('오수빈')
  await expect(dialog(harin).getByRole('list', { name: '대상 제외' })).toContainText('요청자 제외 · 작성자')
  await expectAccessible(harin, '[role=dialog]')
  await button(dialog(harin), '미서명자 재촉').click()
  await expect(toast(harin, '미서명 4명에게 재확인을 요청했습니다')).toBeVisible()
  const donghyun = await control.actAs('donghyun.seo')
  // The reminder is looked up in the inbox of someone who hasn't signed.
  expect(JSON.stringify((await donghyun.ask('GET', '/messages/inbox')).body)).toContain('확인·서명을 기다리고 있습니다')

  const csv = await download(harin, 'CSV')
  expect(csv.name).toBe('서명대장-보안 서약서.csv')
  // The UTF-8 byte order mark, by which spreadsheet programs recognise the encoding of the Korean
  // text. The parser is told of it too, or it would stick to the first column's name.
  expect([...csv.bytes.subarray(0, 3)]).toEqual([0xef, 0xbb, 0xbf])
  expect(parse(csv.bytes, { bom: true, columns: true })).toContainEqual(expect.objectContaining({ 이름: '오수빈', 상태: '서명' }))

  await button(dialog(harin), '마감').click()
  await expect(card(harin)).toContainText('마감됨')
})

test('on a phone, notices are signed from the banner and from the notification centre', async ({ signIn, control }) => {
  const harin = await control.actAs('harin.park')
  // This request has no body and is signed by typing one's name, unlike the PIN used above.
  const direct = { channel: 'dm:minseo.namgung', title: '개인정보 서약', signature_mode: 'name', required_tags: ['minseo.namgung'] }
  await harin.ask('POST', '/ack-requests', direct)
  const page = await signIn('남궁민서', phone)

  await banner(page).getByRole('button', { name: '확인·서명이 필요한 공지 2건' }).click()
  // The list also fixes the order: the notice with a deadline comes before the one without.
  await expect(banner(page).getByRole('listitem')).toHaveText([/박하린 · #notice · 마감/, /^개인정보 서약박하린\s*서명$/])
  await banner(page).getByRole('button', { name: '개인정보 서약' }).click()
  await expect(dialog(page)).toContainText('(내용 없음)')
  await dialog(page).getByLabel('서명할 이름').fill('남궁민서')
  await signButton(page).click()
  await expect(banner(page)).toContainText('1건')

  await openChannel(page, '알림')
  await page.getByRole('tab', { name: '확인 요청' }).click()
  await page.getByRole('button', { name: '현장 안전 수칙 개정' }).click()
  await dialog(page).getByRole('region', { name: '공지 내용' }).press('End')
  // Reading to the end is enough for this notice; neither a name nor a PIN is filled in.
  await signButton(page).click()
  await expect(page.getByText('확인·서명할 공지가 없습니다.')).toBeVisible()
})

test('a card signs nothing once its request is closed, and a forged one stays on its payload', async ({ signIn, control }) => {
  const harin = await control.actAs('harin.park')
  // A message can claim any request. This one has only its own payload to show, so the card reads
  // 0/3 and the one button starting with 확인 is the status, not the one for signing.
  const forged = { request_id: 'nowhere', title: '위조된 공지', status: 'open', required_count: 3 }
  await harin.ask('POST', '/messages', { channel: 'notice', body: '', msg_type: 'ack_request', ack_request: forged })
  const page = await signIn('남궁민서')
  await openChannel(page, '공지사항')
  await expect(messageRow(page, '위조된 공지').getByRole('button', { name: /^확인/ })).toHaveText(['확인 현황 (0/3)'])

  const card = messageRow(page, '현장 안전 수칙 개정')
  await expect(card).toContainText('서명 11 / 13 (퇴사 1 제외)')
  await harin.ask('POST', '/ack-requests/ack-site-rules/close', {})
  await button(card, '확인·서명').click()
  await expect(card).toContainText('마감됨')
  // Checked once the card says it is closed, so the press has been dealt with and a dialog would
  // have had its chance to open.
  await expect(dialog(page)).toHaveCount(0)
})

test('what changed under its signer is read again before it is signed, and the banner follows the card', async ({ signIn, control }) => {
  const page = await signIn('남궁민서')
  await expect(banner(page)).toContainText('1건')
  await openChannel(page, '공지사항')
  const card = messageRow(page, '현장 안전 수칙 개정')
  await button(card, '확인·서명').click()
  const notice = dialog(page).getByRole('region', { name: '공지 내용' })
  await notice.press('End')
  await expect(signButton(page)).toBeEnabled()

  // The new text is long again, so being at the end of the old one can't count as having read it.
  await control.turn(changeNotice, { id: 'ack-site-rules', body: `안전모를 벗지 않습니다.\n${'현장에서는 뛰지 않습니다.\n'.repeat(80)}` })
  await signButton(page).click()
  await expect(notice).toContainText('안전모를 벗지 않습니다.')
  await expect(dialog(page)).toContainText('그사이 공지가 바뀌었습니다')
  await expect(signButton(page)).toBeDisabled()
  // The press must have been stopped in the page: no request to sign was sent for the text that
  // had been replaced.
  expect(await control.requests({ path: '/api/v1/ack-requests/ack-site-rules/sign' })).toEqual([])

  await notice.press('End')
  await signButton(page).click()
  await expect(card).toContainText('완료')
  await expect(banner(page)).toHaveCount(0)
})

test('the ledger is drawn from the roster as it stands at the press, in a typeface that has its letters', async ({ signIn, control }) => {
  const page = await signIn('박하린')
  await sidebarRow(page, '읽기만').click()
  await openChannel(page, '공지사항')
  const card = messageRow(page, '현장 안전 수칙 개정')
  await expect(card).toContainText('서명 11')
  await card.getByRole('button', { name: '확인 현황' }).click()
  await expect(dialog(page)).toContainText('서명 11')
  // The dialog already shows the roster, yet the PDF fails with this one request. That proves the
  // ledger is fetched anew at the press.
  await control.refuse('GET /api/v1/ack-requests/ack-site-rules', 500, undefined, { times: 1 })
  await button(dialog(page), 'PDF').click()
  await expect(toast(page, 'PDF 생성에 실패했습니다')).toBeVisible()

  const rareLetters = '똠뷁쀍'
  // False as long as a part of the typeface needed for these letters isn't loaded. Drawing the PDF
  // has to load it, hence true afterwards.
  const hasLetters = () => page.evaluate((text) => document.fonts.check('20px "Pretendard Variable"', text), rareLetters)
  expect(await hasLetters()).toBe(false)
  await control.turn(changeNotice, { id: 'ack-site-rules', body: rareLetters })
  // Both changes come after the dialog was opened, so only a ledger drawn from fresh data reaches
  // the four pages expected below.
  await control.turn(growRoster, { id: 'ack-site-rules', signers: 100 })
  const { name, bytes } = await download(page, 'PDF')
  expect(await hasLetters()).toBe(true)

  // Copies the bytes into a plain `Uint8Array`, since pdf.js doesn't accept a Node `Buffer`.
  const pdf = await getDocumentProxy(new Uint8Array(bytes))
  expect(name).toBe('서명대장-현장 안전 수칙 개정.pdf')
  expect(pdf.numPages).toBe(4)
  // A4 upright, in points.
  expect((await pdf.getPage(4)).view).toEqual([0, 0, 595.28, 841.89])
  expect((await getMeta(pdf)).info.Title).toBe('확인·서명 대장 — 현장 안전 수칙 개정')
})

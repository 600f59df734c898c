/*
 * Runs requests for documents between a person who asks and people who hand in files, with some
 * steps done through the server so that they happen behind an open page's back. The long test
 * covers asking, submitting, rejecting, submitting again, closing and downloading everything as an
 * archive. The short one replaces files just before each decision and expects the decision to be
 * held back until the new files are on view. Both use one title containing a slash and tags, which
 * must survive as text and be made fit for a file name.
 */
import type { Page } from '@playwright/test'
import { strFromU8, unzipSync } from 'fflate'
import { expectAccessible } from '../support/accessibility'
import { button, dialog, messageRow, openChannel, toast } from '../support/locators'
import { expect, phone, test } from '../support/people'

const title = '1/4분기 <b>정산서</b>'
const card = (page: Page) => messageRow(page, title)

/**
 * The wait for the chooser begins before the click that opens it and is awaited only afterwards;
 * awaiting it first would block forever. Files without a type count as plain text.
 */
async function pickFiles(page: Page, files: [name: string, content: string, mimeType?: string][]) {
  const chooser = page.waitForEvent('filechooser')
  await dialog(page).getByRole('button', { name: '파일 선택' }).click()
  await (await chooser).setFiles(
    files.map(([name, content, mimeType = 'text/plain']) => ({ name, mimeType, buffer: Buffer.from(content) })),
  )
}

async function upload(address: string, token: string, content: string) {
  // No content type is set by hand, because fetch has to add the boundary of the multipart body
  // itself.
  const body = new FormData()
  body.set('file', new File([content], 'a.txt'))
  return (await fetch(`${address}/api/v1/uploads`, { method: 'POST', body, headers: { 'x-client-token': token } })).json()
}

const filesInZip = (archive: Buffer): Record<string, string> =>
  Object.fromEntries(Object.entries(unzipSync(archive)).map(([name, content]) => [name, strFromU8(content)]))

test('documents are asked of two people, one is rejected and handed in again, and the request is closed', async ({
  signIn,
  signInOnDesktop,
  control,
  address,
}) => {
  // Triples the time limit for this long course of steps.
  test.slow()
  const [harin, subin] = await Promise.all([signInOnDesktop('박하린'), signIn('오수빈', phone)])
  await Promise.all([openChannel(harin, '현장 설치'), openChannel(subin, '현장 설치')])

  await button(harin, '문서 제출 요청').click()
  const form = dialog(harin, '문서 제출 요청')
  await form.getByLabel('제목').fill(title)
  await expect(button(form, '요청 게시')).toBeDisabled()
  await form.getByRole('checkbox', { name: '최민준' }).check()
  // Searching by initial consonants filters the list but selects nobody, and typed text without a
  // selection stops the posting. The person ticked earlier disappears from the list yet stays
  // chosen, so the card later counts two.
  await form.getByPlaceholder('이름·초성').fill('ㅇㅅㅂ')
  await expect(form.getByRole('checkbox', { name: '최민준' })).toBeHidden()
  await button(form, '요청 게시').click()
  await expect(toast(harin, "'ㅇㅅㅂ' 은(는) 선택되지 않았습니다")).toBeVisible()
  await form.getByRole('checkbox', { name: '오수빈' }).check()
  // This search text remains as well, but it fits somebody already ticked and therefore does not
  // stop the posting.
  await form.getByPlaceholder('이름·초성').fill('수빈')
  // Mixed case, a comma and a plain space are all accepted here; the submitter reads the three
  // types in lower case with leading dots.
  await form.getByLabel('허용 형식').fill('TXT, svg html')
  await expectAccessible(harin, '[role=dialog]')
  await button(form, '요청 게시').click()
  await expect(card(harin)).toContainText('제출 0 / 2')

  await button(card(subin), '제출하기').click()
  await expect(dialog(subin, title)).toContainText('(.txt, .svg, .html)')
  await pickFiles(subin, [
    ['도장.svg', '<svg xmlns="http://www.w3.org/2000/svg"/>', 'image/svg+xml'],
    ['양식.html', '<script>alert(1)</script>', 'text/html'],
    ['초안.txt', '초안'],
  ])
  await dialog(subin).getByLabel('메모 (선택)').fill('도장도 넣었습니다')
  await expect(button(dialog(subin), '제출하기')).toBeEnabled()
  // Only one answer is replaced by a 502, so the same button works on the next press.
  await control.answerInstead('POST /api/v1/document-requests/*/submit', 502, undefined, { times: 1 })
  await button(dialog(subin), '제출하기').click()
  await expect(toast(subin, '제출 실패')).toBeVisible()
  // What went out without an answer is nothing new to its sender.
  await button(dialog(subin).getByRole('listitem').filter({ hasText: '초안.txt' }), '제거').click()
  await button(dialog(subin), '제출하기').click()
  await expect(card(subin)).toContainText('제출 완료')

  const minjun = await control.actAs('minjun.choi')
  // The new request's id is taken from the latest status call the server received. Cutting off the
  // prefix and the "/status" ending leaves a path that ask can extend.
  const [{ path: statusPath = '' } = {}] = (await control.requests({ path: '/api/v1/document-requests/*/status' })).slice(-1)
  const request = statusPath.replace(/^\/api\/v1|\/status.*/g, '')
  const file = await upload(address, minjun.token, '민준의 정산')
  // The name tries to climb out of its folder; the archive below must hold it with its slashes
  // replaced.
  await minjun.ask('POST', `${request}/submit`, { attachments: [{ ...file, name: '../../정산.txt' }] })

  await card(harin).getByRole('button', { name: '제출 현황' }).click()
  const panel = dialog(harin, title)
  const row = panel.getByRole('listitem').filter({ hasText: '오수빈' })
  await row.getByRole('button', { name: '2개 파일' }).click()
  await expect(row).toContainText('도장도 넣었습니다')
  await expect(button(row, '다운로드')).toHaveCount(2)
  // An SVG and an HTML file are offered for download only, with neither a view button nor a
  // picture in the row.
  await expect(button(row, '파일보기').or(row.locator('img'))).toHaveCount(0)
  await row.getByLabel('검토 코멘트').fill('정산서가 빠졌습니다')
  await button(row, '반려').click()
  await expect(panel).toContainText('반려 1')
  await expectAccessible(harin, '[role=dialog]')

  // Holds back only the submitter's loading of the request, so the dialog can be examined before
  // it knows of the earlier submission.
  const unloaded = await control.hold('GET /api/v1/document-requests/*', { person: 'subin.oh' })
  await button(card(subin), '다시 제출').click()
  await pickFiles(subin, [
    ['정산서.txt', '첫째'],
    ['정산서.txt', '둘째'],
  ])
  // Each content is two Hangul syllables of three bytes in UTF-8, which makes 6 B. Both files stay
  // listed although they share a name.
  await expect(dialog(subin).getByText('6 B')).toHaveCount(2)
  await expect(button(dialog(subin), '제출하기'), 'Nobody sees yet what this would replace').toBeDisabled()
  await unloaded.release()
  await expect(dialog(subin)).toContainText('반려됨 · 다시 제출하세요')
  await expect(dialog(subin)).toContainText('검토 메모: 정산서가 빠졌습니다')
  await expect(dialog(subin).getByLabel('메모 (선택)')).toHaveValue('도장도 넣었습니다')
  await button(panel, '마감').click()
  await expect(card(harin)).toContainText('마감됨')
  await button(dialog(subin), '다시 제출').click()
  await expect(toast(subin, '이미 마감된 요청입니다.')).toBeVisible()
  await button(panel, '다시 열기').click()
  await expect(panel).toContainText('진행 중')
  const elsewhere = await control.actAs('subin.oh')
  // The same person submits from another place while the dialog is open. The next press therefore
  // only shows what would be replaced, and the one after it replaces it.
  await elsewhere.ask('POST', `${request}/submit`, { attachments: [{ ...file, name: '현장 사진.txt' }] })
  await button(dialog(subin), '다시 제출').click()
  await expect(toast(subin, '이미 제출한 파일이 있습니다. 다시 제출하면 교체됩니다.')).toBeVisible()
  await expect(dialog(subin)).toContainText('현장 사진.txt')
  await button(dialog(subin), '다시 제출').click()
  await expect(dialog(subin)).toHaveCount(0)

  await button(panel, '새로고침').click()
  await expect(row).toContainText('제출됨')
  await button(row, '승인').click()
  await expect(panel).toContainText('승인 1')
  await button(panel, '마감').click()
  await expect(button(panel, '다시 열기')).toBeVisible()
  await button(card(subin), '다시 제출').click()
  await expect(dialog(subin)).toContainText('이미 마감된 요청입니다.')

  await panel.getByLabel('전체 선택').check()
  await button(panel, '선택 ZIP (2)').click()
  await expect(toast(harin, 'ZIP 다운로드 완료')).toBeVisible()
  const saved = await harin.request.get(`${address}/desktop/folder/${encodeURIComponent('1_4분기 _b_정산서__b_.zip')}`)
  // One folder for each person, and a second file of the same name gets a number instead of
  // overwriting the first. The photo submitted elsewhere is absent because the last submission
  // replaced it.
  expect(filesInZip(await saved.body())).toEqual({
    '최민준 (minjun.choi)/.._.._정산.txt': '민준의 정산',
    '오수빈 (subin.oh)/정산서.txt': '첫째',
    '오수빈 (subin.oh)/정산서 (2).txt': '둘째',
  })
})

test('files that were replaced meanwhile are shown before they are accepted or rejected', async ({ signIn, control, address }) => {
  const [harin, minjun] = [await control.actAs('harin.park'), await control.actAs('minjun.choi')]
  const asked = { channel: 'install-crew', title, mode: 'assigned', assignees: ['minjun.choi'] }
  const { id } = (await harin.ask('POST', '/document-requests', asked)).body.request
  const file = await upload(address, minjun.token, '정산')
  // One upload is submitted under changing names, so the name alone tells which submission the row
  // shows.
  const submit = (name: string) => minjun.ask('POST', `/document-requests/${id}/submit`, { attachments: [{ ...file, name }] })
  await submit('첫째.txt')

  const page = await signIn('박하린')
  await openChannel(page, '현장 설치')
  await card(page).getByRole('button', { name: '제출 현황' }).click()
  const row = dialog(page, title).getByRole('listitem').filter({ hasText: '최민준' })
  await row.getByRole('button', { name: '1개 파일' }).click()
  await row.getByLabel('검토 코멘트').fill('확인했습니다')
  for (const [decision, newer] of [
    ['반려', '둘째.txt'],
    ['승인', '셋째.txt'],
  ] as const) {
    await submit(newer)
    await button(row, decision).click()
    await expect(row).toContainText(newer)
    await expect(row).toContainText('제출됨')
  }
  // Neither press reached the server as a review: each only brought the newer file into view. The
  // press below then goes through, with the comment typed before both replacements.
  expect(await control.requests({ path: '/api/v1/document-requests/*/submissions/*/review' })).toEqual([])
  await button(row, '승인').click()
  await expect(dialog(page, title)).toContainText('승인 1')
  await expect(row).toContainText('검토 메모: 확인했습니다')
})

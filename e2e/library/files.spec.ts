/*
 * Drives the library window and the file box in a real browser against a sandbox server, following
 * items from their arrival to sharing, restoring and deletion. The helpers open the windows and
 * bring files in by drop or file chooser. Many steps lean on what earlier ones left on the server,
 * so their order matters. Colleagues act either in pages of their own or through the API, and
 * `control` holds or refuses chosen requests to bring about a race or a failure on purpose.
 */
import type { Locator, Page } from '@playwright/test'
import { allowMail, mailList, mailReader, mailRow, mailShortcut } from '../mail/mailbox'
import { expectAccessible } from '../support/accessibility'
import { button, dialog, messageRow, openChannel, openTool, toast } from '../support/locators'
import { expect, test } from '../support/people'

/**
 * Rows and cards are looked up by this spelling, while `drop` and the test of several files send
 * it as NFD, where a Hangul syllable is split into its letters. A match there therefore also shows
 * that the name was put together again.
 */
const name = '점검 순서.txt'
const row = (page: Page, title: string) => page.getByRole('button', { name: title })
const detail = (page: Page) => dialog(page, /^파일$/)
/**
 * The editor's title begins with the file name, whereas the item's own dialog is called exactly
 * 파일, so neither pattern matches the other dialog.
 */
const editor = (page: Page) => dialog(page, /^점검 순서/)

async function drop(page: Page, text: string) {
  // The drop is dispatched once and not repeated, so the list has to be there before it.
  await page.getByLabel('자료 목록').waitFor()
  // A `File` cannot be handed over from Node, so the transfer is built inside the page and only a
  // handle to it comes back.
  const dataTransfer = await page.evaluateHandle(
    (file) => {
      const transfer = new DataTransfer()
      transfer.items.add(new File([file.text], file.name, { type: 'text/plain' }))
      return transfer
    },
    // As a Mac spells it.
    { name: name.normalize('NFD'), text },
  )
  // The event bubbles, so it also reaches a drop handler on an element around the search field.
  await page.getByPlaceholder('제목·태그 검색').dispatchEvent('drop', { dataTransfer })
}

async function openLibrary(main: Page): Promise<Page> {
  // The wait for the new page starts before the click; started afterwards, it could miss a window
  // that opens quickly.
  const [page] = await Promise.all([main.context().waitForEvent('page'), openTool(main, '자료실')])
  await button(page, '허용').click()
  return page
}

/**
 * Each name in `names` gets the same text, and all of them are chosen in one go, as when several
 * files are marked in the file dialog.
 */
async function upload(page: Page, opener: Locator, text: string, names = [name]) {
  const [chooser] = await Promise.all([page.waitForEvent('filechooser'), opener.click()])
  await chooser.setFiles(names.map((chosen) => ({ name: chosen, mimeType: 'text/plain', buffer: Buffer.from(text) })))
}

/**
 * A second page in the same browser context shares the cookies of `main`, so nobody has to sign in
 * again.
 */
async function openFileBox(main: Page): Promise<Page> {
  const box = await main.context().newPage()
  await box.goto(new URL('/desktop/#app-window?kind=plugin&arg=file-vault', main.url()).href)
  await button(box, '허용').click()
  return box
}

/**
 * Reads the file back from the desktop's folder with the cookies of the page. Callers poll it,
 * because the click on the download button returns before the file need be there.
 */
const downloaded = async (page: Page) => (await page.request.get(new URL(`/desktop/folder/${name}`, page.url()).href)).text()

test('a dropped file is shared, edited in turn and restored', async ({ signInOnDesktop, control }) => {
  // Triples the time limit; the wait for the heartbeat further down may take 60 seconds on its
  // own.
  test.slow()
  const [main, haneul] = await Promise.all([signInOnDesktop('한지우'), signInOnDesktop('류하늘')])
  const jiwoo = await openLibrary(main)
  await drop(jiwoo, '1. 전원')
  await expect(toast(jiwoo, '1개 항목을 자료실에 추가했습니다')).toBeVisible()
  await expectAccessible(jiwoo)
  await row(jiwoo, name).click()
  await detail(jiwoo).getByLabel('태그').fill('점검')
  await jiwoo.keyboard.press('Enter')
  await expect(detail(jiwoo).getByText('점검', { exact: true })).toBeVisible()
  // The tag field is empty after Enter, and Backspace in it must not take away the tag 점검. The
  // colleague's view confirms that later.
  await jiwoo.keyboard.press('Backspace')
  await detail(jiwoo).getByLabel('태그').fill('현장')
  // The tag 현장 is typed but not confirmed when Escape closes the item. Reopening it shows that the
  // tag was kept all the same.
  await jiwoo.keyboard.press('Escape')
  await row(jiwoo, name).click()
  await expect(detail(jiwoo).getByText('현장', { exact: true }), 'Escape has closed the item').toBeVisible()
  await detail(jiwoo).getByLabel('태그').fill('안내')
  await button(detail(jiwoo), '공유').click()
  const sharing = dialog(jiwoo, /^공유 ·/)
  // Public channels that they are not in come after their own, and the host decides about those.
  await button(sharing, '제품 기획').hover()
  // The wheel acts on what lies under the pointer, hence the hover before it.
  await jiwoo.mouse.wheel(0, 100_000)
  await button(sharing, '화면 관제').click()
  await button(jiwoo, '채널에 공유').click()
  await expect(toast(jiwoo, '채널 멤버만 할 수 있습니다.')).toBeVisible()
  // The refusal has left the sharing dialog open, so the next choice is made in the same one.
  await button(sharing, '화면 관제').hover()
  await jiwoo.mouse.wheel(0, -100_000)
  await button(sharing, '제품 기획').click()
  await button(jiwoo, '채널에 공유').click()
  await expect(detail(jiwoo)).toContainText('1개 채널 · 0명')
  await button(detail(jiwoo), '편집').click()
  await editor(jiwoo).getByRole('textbox').fill('1. 전원\n2. 화면')

  await openChannel(haneul, '제품 기획')
  await messageRow(haneul, name).getByText('열기').click()
  await button(haneul, '허용').click()
  await expect(detail(haneul)).toContainText('한지우 편집 중')
  await expect(detail(haneul).getByText('점검', { exact: true }), 'Backspace has left the tag').toBeVisible()
  await expect(detail(haneul).getByText('안내', { exact: true }), 'Another button was pressed instead of Enter').toBeVisible()
  await button(detail(haneul), '공개').click()
  await expect(toast(haneul, '공개 전환 실패'), 'The host decides about another person’s file').toBeVisible()
  await button(detail(haneul), '편집').click()
  await button(editor(haneul), '편집 권한 가져오기').click()
  await editor(haneul).getByRole('textbox').fill('1. 전원\n2. 소리')
  // The hold is set before the click, so the save is certain to be under way when Escape is
  // pressed. Without it the answer might come first and the key would prove nothing.
  const save = await control.hold('POST /api/v1/vault/files/*/text')
  await button(editor(haneul), '저장').click()
  await save.caught()
  // Nothing closes the editor while it saves.
  await haneul.keyboard.press('Escape')
  await save.release()
  await expect(toast(haneul, '저장했습니다 (새 버전)')).toBeVisible()

  // Known from the next heartbeat.
  await expect(editor(jiwoo)).toContainText('다른 사용자가 편집 권한을 가져갔습니다', { timeout: 60_000 })
  const replacing = dialog(jiwoo, /새 버전을 저장했습니다/)
  // This draft began from version 1, and a colleague has saved version 2 since, so saving first
  // asks about replacing it. Agreeing is still not enough while the colleague holds the right to
  // edit.
  await button(editor(jiwoo), '저장').click()
  await button(replacing, '확인').click()
  await expect(toast(jiwoo, '저장 실패 — 류하늘님이 편집 중입니다')).toBeVisible()
  // Closing the editor gives the right to edit back, which the next line waits for before the
  // other person tries again.
  await button(editor(haneul), '닫기').click()
  await expect(detail(haneul)).not.toContainText('편집 중')
  await button(editor(jiwoo), '저장').click()
  // Declining stores nothing, so the text with 화면 now exists only as a draft, and the reload puts
  // that draft to the test.
  await button(replacing, '취소').click()
  await jiwoo.reload()
  await row(jiwoo, name).click()
  await button(detail(jiwoo), '편집').click()
  // The draft is shown beside the text and does not overwrite it: the field holds the stored
  // version with 소리, and the unsaved one with 화면 is offered apart.
  await expect(editor(jiwoo)).toContainText(/입력하던 내용: 1. 전원\s2. 화면/)
  await expect(editor(jiwoo).getByRole('textbox')).toHaveValue('1. 전원\n2. 소리')
  await button(editor(jiwoo), '닫기').last().click()
  await button(editor(jiwoo), '닫기').click()

  await button(detail(jiwoo), '버전 2').click()
  await button(jiwoo, '이 버전으로').click()
  // Going back makes version 1 current without adding a third, hence v1 of 2 versions. Both pages
  // have to show it, though only one of them asked for it.
  for (const page of [jiwoo, haneul]) await expect(detail(page)).toContainText('v1 · 2개 버전')
  await button(detail(haneul), '다운로드').click()
  await expect.poll(() => downloaded(haneul)).toBe('1. 전원')
})

test('a stored file gets a new version, is fetched from its card and at last withdrawn', async ({ signInOnDesktop }) => {
  const main = await signInOnDesktop('한지우')
  await openChannel(main, '제품 기획')
  const box = await openFileBox(main)
  await upload(box, button(box, '업로드'), '1. 전원')
  const file = box.getByRole('group', { name })
  await file.hover()
  await button(file, '버전 이력').click()
  // U+202E turns the direction of what follows, so this name would be displayed as 점검exe.txt. The
  // list must drop the character and show the true ending, txt.exe.
  await upload(box, button(box, '새 버전'), '1. 전원\n2. 화면', ['점검\u202etxt.exe'])
  // With an array, the list must have exactly these two entries in this order: the new version
  // first and marked as current, then the old one.
  await expect(dialog(box).getByRole('listitem')).toContainText([/^v2점검txt\.exe.*현재$/, /^v1/])
  await button(dialog(box), '닫기').click()
  await file.hover()
  await button(file, '채널에 공유').click()
  await dialog(box).getByRole('tab', { name: '채널' }).click()
  await dialog(box).getByText('제품 기획').first().click()
  await button(dialog(box), '공유').click()
  // The card still goes by the first name although version 2 was uploaded under another, and the
  // download brings the text of version 2.
  await button(messageRow(main, name), '다운로드').click()
  await expect.poll(() => downloaded(main)).toBe('1. 전원\n2. 화면')

  await file.hover()
  await button(file, '삭제(휴지통)').click()
  await expect(file).toBeHidden()
  await button(box, '휴지통').click()
  // The same locator now finds the card in the trash, which is why its absence from the normal
  // view is checked before switching.
  await file.hover()
  await button(file, '영구 삭제').click()
  await expect(dialog(box)).toContainText('채널 [제품 기획] 에서')
  await button(dialog(box), '확인').click()
  await expect(toast(box, '영구 삭제했습니다 (채널 1곳 회수)')).toBeVisible()
  // Deleting for good also takes the card out of the channel, in a window that took no part in the
  // deletion.
  await expect(messageRow(main, name)).toHaveCount(0)
})

test('of several files for the file box, those before a refused one are stored and listed', async ({ signInOnDesktop, control }) => {
  const box = await openFileBox(await signInOnDesktop('한지우'))
  // The first file is stopped after its upload, at the step that stores it. Uploads are refused
  // only from then on, so the 413 strikes the second file and not the first. This depends on the
  // files being sent one after the other.
  const first = await control.hold('POST /api/v1/vault/from-upload')
  await upload(box, button(box, '업로드'), '1. 전원', [name.normalize('NFD'), '늦은 파일.txt'])
  await first.caught()
  await control.refuse('POST /api/v1/uploads', 413)
  await first.release()
  await expect(toast(box, '업로드 실패')).toBeVisible()
  await expect(box.getByRole('group', { name })).toBeVisible()
  await expect(box.getByText('늦은 파일.txt')).toHaveCount(0)
})

test('a link, a note and a collection are made, and the note is shared with a colleague and the company', async ({
  signInOnDesktop,
  control,
}) => {
  const page = await openLibrary(await signInOnDesktop('한지우'))
  await page.setViewportSize({ width: 390, height: 800 })

  await button(page, '새 컬렉션').click()
  await dialog(page).getByLabel('컬렉션 이름').fill(' 전시 ')
  await button(page, '만들기').click()
  // Being attached is enough, since in a window 390 pixels wide the collection need not be in
  // view.
  await expect(button(page, '전시')).toBeAttached()

  await button(page, '링크').click()
  await dialog(page).getByLabel('주소').fill('www.firm.example')
  // Only one request is refused. The second press works with the address still in the dialog, so a
  // failure must not clear what was typed.
  await control.refuse('POST /api/v1/inventory/items', 500, undefined, { times: 1 })
  await button(page, '추가').click()
  await expect(toast(page, '링크 추가 실패')).toBeVisible()
  await button(page, '추가').click()
  await row(page, 'www.firm.example').click()
  // The address was typed without a scheme, and the link must lead to https. The closing slash is
  // left open.
  await expect(dialog(page, /^링크$/).getByRole('link')).toHaveAttribute('href', /^https:\/\/www\.firm\.example\/?$/)
  await button(page, '이름 변경').click()
  // Escape must end only the renaming; the next step still needs the dialog around it.
  await page.keyboard.press('Escape')
  await button(dialog(page), '삭제').click()
  await button(dialog(page), '삭제').click()
  await expect(row(page, 'www.firm.example')).toBeHidden()

  // Both dialogs are left half filled and the page is reloaded. The link starts empty again, while
  // the note comes back with its title and a notice of unsaved changes.
  await button(page, '링크').click()
  await dialog(page).getByLabel('주소').fill('half.example')
  await page.keyboard.press('Escape')
  await button(page, '메모').click()
  await dialog(page).getByLabel('제목').fill('열쇠 위치')
  await page.keyboard.press('Escape')
  await page.reload()
  await button(page, '링크').click()
  await expect(dialog(page).getByLabel('주소')).toHaveValue('')
  await page.keyboard.press('Escape')
  await button(page, '메모').click()
  await expect(dialog(page)).toContainText('저장하지 않은 변경이 있습니다')
  await expect(dialog(page).getByLabel('제목')).toHaveValue('열쇠 위치')
  await button(page, '추가').click()
  await row(page, '열쇠 위치').click()
  const note = dialog(page, /^메모$/)
  const share = dialog(page, /^공유 ·/)
  await expect(note).toContainText('(빈 메모)')
  await button(note, '공유').click()
  await share.getByRole('tab', { name: '사람' }).click()
  const search = share.getByPlaceholder('이름으로 검색')
  await search.fill('박하린')
  await share.getByRole('listitem').getByText('박하린').first().click()
  await search.fill('류하늘')
  // The second name has been typed but not picked from the list. Sharing must say so instead of
  // quietly leaving that colleague out.
  await button(share, '1명에게 공유').click()
  await expect(toast(page, "'류하늘' 은(는) 선택되지 않았습니다")).toBeVisible()
  await share.getByRole('listitem').getByText('류하늘').first().click()
  await expectAccessible(page)
  // What is left in the search field is now part of a name that has been picked, so it must not
  // hold up the sharing as the full name did before.
  await search.fill('하늘')
  await button(share, '2명에게 공유').click()
  await expect(note).toContainText('0개 채널 · 2명')
  await button(note, '공유').click()
  await share.getByRole('tab', { name: '공용함 공개' }).click()
  await button(share, '공용함에 공개').click()
  await expect(note).toContainText('회사 공용')

  const haneul = await control.actAs('haneul.ryu')
  // The note was shared both with the person and with the company, so it has to come first in
  // either list.
  for (const scope of ['shared', 'org']) {
    expect((await haneul.ask('GET', `/inventory/items?scope=${scope}`)).body.items[0].title).toBe('열쇠 위치')
  }
})

test('attachments of a message and of a mail are kept in the library', async ({ signInOnDesktop, control }) => {
  const [main, haneul] = await Promise.all([signInOnDesktop('한지우'), control.actAs('haneul.ryu')])
  const elsewhere = 'https://sounds.example/call-chime.wav'
  // The sound is answered from a local file, so the test needs no network. The route is set on the
  // context, which covers the library window opened later too.
  await main.context().route(elsewhere, (route) => route.fulfill({ path: 'sandbox/people/files/call-chime.wav' }))
  await haneul.ask('POST', '/messages', {
    channel: 'product-planning',
    body: '호출음입니다',
    attachments: [{ url: elsewhere, name: '새 호출음.wav', mime: 'audio/wav', size: 1 }],
  })
  await openChannel(main, '제품 기획')
  await button(messageRow(main, '호출음입니다'), '자료실에 저장').click()
  await expect(toast(main, '자료실에 저장됨')).toBeVisible()

  const library = await openLibrary(main)
  await row(library, '새 호출음.wav').click()
  // A range other than 0 shows that the player has read the length of the sound, and so has really
  // loaded it.
  await expect(dialog(library, '녹음').getByLabel('탐색')).not.toHaveAttribute('max', '0')
  // A colleague's recording may lie anywhere, and must not take the window there.
  const apart = library.context().waitForEvent('page')
  await dialog(library, '녹음').getByLabel('다운로드').click()
  // The foreign address opens in a page of its own. After that is closed, the library must still
  // show the dialog that the next step closes.
  await (await apart).close()
  await button(dialog(library), '닫기').click()

  const [mail] = await Promise.all([main.context().waitForEvent('page'), mailShortcut(main).click()])
  await mail.setViewportSize({ width: 1440, height: 900 })
  await allowMail(mail)
  await mailRow(mailList(mail), '원격 점검 프로그램 전달').first().click()
  await button(mailReader(mail).getByRole('listitem').filter({ hasText: '설치 안내.txt' }), '자료실에 저장').click()
  // The library window has been open since before the mail was read, so the new item has to appear
  // there without a reload.
  await expect(row(library, '설치 안내.txt')).toContainText('v1')
})

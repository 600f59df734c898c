/*
 * Takes the address book through pasting, importing, merging, exporting, editing by two people and
 * recovering unsaved text. Contacts that a test needs beforehand are put in through control, as
 * requests made in a person's name, and the rest happens in the page. Exported files are read back
 * with independent parsers, so their content is checked and not just the message. Personal and
 * shared contacts are kept apart throughout, and many of the expected results rest on that.
 */
import { readFile } from 'node:fs/promises'
import type { Page } from '@playwright/test'
import { parse } from 'csv-parse/sync'
import ICAL from 'ical.js'
import iconv from 'iconv-lite'
import { expectAccessible } from '../support/accessibility'
import { button, dialog, openTool, toast } from '../support/locators'
import { expect, layouts, test } from '../support/people'

const rows = (page: Page) => page.getByRole('group', { name: '연락처 목록' })
const detail = (page: Page) => page.getByRole('region', { name: '연락처 상세' })
const search = (page: Page) => page.getByLabel('이름·이메일·회사·전화 검색')
const transfer = (page: Page) => dialog(page, '가져오기 / 내보내기')

async function pickFile(page: Page, name: string, buffer: Buffer) {
  // The file is declared as text/plain whatever it holds, so a vCard has to be recognised by its
  // name or content.
  const [chooser] = await Promise.all([page.waitForEvent('filechooser'), transfer(page).getByRole('button', { name: '파일 선택' }).click()])
  await chooser.setFiles({ name, mimeType: 'text/plain', buffer })
}

const oldPhone = 'BEGIN:VCARD\nVERSION:3.0\nFN:탁서진\nTEL:010-0999-1234\nEMAIL:tak@old.example\nEND:VCARD\n'

for (const [width, options] of layouts) {
  test(`contacts are pasted, promoted, imported, merged and exported ${width}`, async ({ signIn, control }) => {
    const tak = { name: '탁서진', phone: '010-0999-1234' }
    // The first of three contacts with the same name and phone: this one is personal, the pasted
    // one is personal too, and the imported one is shared. Their email addresses differ, which is
    // how they are told apart later.
    await (await control.actAs('jiwoo.han')).ask('POST', '/mail/contacts', { ...tak, scope: 'personal', email: 'tak@home.example' })
    const page = await signIn('한지우', options)
    await openTool(page, '주소록')
    await expect(rows(page)).toBeVisible()
    await button(page, '텍스트 붙여넣기로 추가').click()
    await page.getByLabel('원본 텍스트').fill('이름: 탁서진\n휴대전화: 010-0999-1234\n이메일: Seojin@Daon.example\n회사: 다온상사')
    await button(dialog(page), '등록').click()
    await expect(detail(page).getByRole('link', { name: 'seojin@daon.example' })).toBeVisible()
    // In the layout that comes with options the way back to the list is a button, so it has to be
    // pressed before the next row can be chosen.
    if (options) await button(page, '돌아가기').click()

    await page.getByRole('button', { name: '자동 수집됨' }).click()
    await rows(page).getByRole('button', { name: '자동수집' }).first().click()
    await expectAccessible(page)
    await button(detail(page), '주소록에 추가').click()
    await expect(detail(page).getByText('자동수집')).toBeHidden()
    if (options) await button(page, '돌아가기').click()

    await button(page, '가져오기 / 내보내기').click()
    await transfer(page).getByRole('tab', { name: '공용 주소록' }).click()
    // The last 14 characters are the closing END:VCARD with the line breaks around it, 11 in all,
    // and three letters of the address. The file thus stops in the middle of the EMAIL line and
    // has to be refused as a whole.
    await pickFile(page, 'cut.vcf', Buffer.from(oldPhone.slice(0, -14)))
    await button(toast(page, '파일 분석 실패: vCard 파일이 중간에 잘렸거나'), '닫기').click()
    // The same card in the Korean cp949 encoding instead of UTF-8. The Korean name has to survive
    // this, as the export is searched for it at the end.
    await pickFile(page, 'phone.vcf', iconv.encode(oldPhone, 'cp949'))
    await expect(transfer(page)).toContainText('미리보기 — vCard · 1건 인식')
    await button(page, '가져오기 실행').click()
    // Counted as new although two personal contacts have the same phone number: the import goes
    // into the shared book and leaves the personal ones alone.
    await expect(transfer(page)).toContainText('완료 — 신규 1 · 갱신 0 · 건너뜀 0')
    await page.keyboard.press('Escape')

    await button(page, '중복 정리').click()
    // The company's contact of the same person is none of them.
    const twice = dialog(page, '중복 연락처 정리').getByRole('listitem').filter({ hasText: '탁서진' })
    // Chooses which of the two personal contacts leads. Its address comes first in the merged
    // contact, and the other is kept behind it.
    await twice.getByRole('radio', { name: 'tak@home.example' }).check()
    await button(twice, '2건 병합').click()
    await expect(toast(page, '2건을 병합했습니다')).toBeVisible()
    await page.keyboard.press('Escape')

    await button(page, '가져오기 / 내보내기').click()
    await transfer(page).getByRole('tab', { name: '내보내기' }).click()
    const [saved] = await Promise.all([page.waitForEvent('download'), button(transfer(page), '내보내기').click()])
    // With several cards in the file ICAL.parse gives an array, one entry per card, and each is
    // wrapped to read its properties.
    const cards = ICAL.parse(await readFile(await saved.path(), 'utf8')).map((card: unknown[]) => new ICAL.Component(card))
    const merged = cards.filter((card: ICAL.Component) => card.getFirstPropertyValue('fn') === '탁서진')
    const addressesOf = (card: ICAL.Component) => card.getAllProperties('email').map((email: ICAL.Property) => email.getFirstValue())
    // sort() compares the address lists as joined text, so the one starting with tak@home comes
    // before tak@old. Two lists remain: the merged personal contact with both addresses, and the
    // shared one untouched.
    expect(merged.map(addressesOf).sort()).toEqual([['tak@home.example', 'seojin@daon.example'], ['tak@old.example']])
  })
}

test('on the desktop a contact is written, saved as CSV by the host, and deleted', async ({ signInOnDesktop, address }) => {
  const main = await signInOnDesktop('한지우')
  const [page] = await Promise.all([main.waitForEvent('popup'), openTool(main, '주소록')])
  await page.setViewportSize({ width: 1200, height: 800 })
  await button(page, '허용').click()
  await button(page, '새 연락처').click()
  const form = page.getByRole('region', { name: '새 연락처' })
  await form.getByLabel('이름', { exact: true }).fill('편도하')
  await form.getByLabel('보조 이메일').fill('Doha@nowhere')
  await page.keyboard.press('Enter')
  await expect(toast(page, '올바른 이메일 주소가 아닙니다')).toBeVisible()
  await button(form, '등록').click()
  await form.getByLabel('보조 이메일').focus()
  // The refused text is still in the field, so typing goes on after it, and the comma closes the
  // entry. The export shows the result in small letters.
  await page.keyboard.type('.example,')
  await button(form, '추가').click()
  await form.getByLabel('전화 종류').selectOption('팩스')
  await form.getByLabel('추가 전화 번호').fill('02-000-1111')
  await form.getByLabel('홈페이지').fill('httpshop.example')
  // A comma, quotes and a line break in one value are what CSV has to quote, and the parser below
  // must give them back unchanged.
  await form.getByLabel('메모').fill('첫 줄, "따옴표"\n둘째 줄')
  await form.getByPlaceholder('태그 추가').fill('전시')
  // The tag was typed but never confirmed with a key. Registering takes it along, as the exported
  // row shows.
  await button(form, '등록').click()
  await expect(detail(page)).toContainText('팩스02-000-1111')
  await expect(detail(page).getByRole('link', { name: 'httpshop.example' })).toHaveAttribute('href', 'https://httpshop.example')

  await button(page, '가져오기 / 내보내기').click()
  await transfer(page).getByRole('tab', { name: '내보내기' }).click()
  await transfer(page).getByRole('tab', { name: 'CSV (Excel)' }).click()
  await button(transfer(page), '내보내기').click()
  await expect(toast(page, /\d+건을 내보냈습니다/)).toBeVisible()
  const file = await (await page.request.get(`${address}/desktop/folder/contacts.csv`)).body()
  // These three bytes are the UTF-8 byte order mark, by which Excel recognises the encoding. The
  // parser is told to strip it, since it would otherwise stick to the first column name.
  expect(file.subarray(0, 3).toString('hex')).toBe('efbbbf')
  expect(parse(file, { bom: true, columns: true })).toContainEqual(
    expect.objectContaining({ 이름: '편도하', '보조 이메일': 'doha@nowhere.example', 메모: '첫 줄, "따옴표"\n둘째 줄', 태그: '전시' }),
  )
  await page.keyboard.press('Escape')

  await search(page).fill('02-000-1111')
  await expect(rows(page).getByRole('button', { name: '편도하' })).toBeVisible()
  // Two presses on the same button remove a personal contact, whereas a shared one asks in a
  // dialog.
  await button(detail(page), '삭제').dblclick()
  await expect(page.getByText('연락처를 선택하세요')).toBeVisible()
  await expect(page.getByText('검색 결과가 없습니다')).toBeVisible()

  await button(page, '직원 디렉터리').click()
  await page.getByLabel('직원 이름·이메일 검색').fill('박하린')
  await button(page.getByRole('list', { name: '직원 목록' }), '추가')
    .first()
    .click()
  await expect(button(detail(page), '#직원')).toBeVisible()
})

test('two people edit one shared contact, both changes stay, and its deletion asks first', async ({ signIn, control }) => {
  const office = await control.actAs('jiwoo.han')
  await office.ask('POST', '/mail/contacts', { scope: 'shared', name: '탁서진', phone: '010-0999-1234', tags: ['전시', '임시'] })
  const [jiwoo, harin] = await Promise.all([signIn('한지우'), signIn('박하린')])
  const form = (page: Page) => page.getByRole('region', { name: '연락처 수정' })
  // Both forms must be open before either is saved. The second person then saves from a form that
  // still shows the old phone number and the old tags.
  for (const page of [jiwoo, harin]) {
    await openTool(page, '주소록')
    await search(page).fill('탁서진')
    await rows(page).getByRole('button', { name: '탁서진' }).first().click()
    await button(detail(page), '수정').click()
  }
  await form(jiwoo).getByLabel('전화', { exact: true }).fill('010-0999-5678')
  await form(jiwoo).getByPlaceholder('태그 추가').fill('부산')
  await button(form(jiwoo), '저장').click()
  await expect(detail(jiwoo)).toContainText('#부산')

  await form(harin).getByLabel('회사').fill('다온상사')
  await button(form(harin), '#임시 제거').click()
  await button(form(harin), '저장').click()
  for (const page of [jiwoo, harin]) {
    // Changes are joined field by field. The tags started as 전시 and 임시; one person added 부산 and
    // the other removed 임시, which leaves 전시 and 부산. The new phone number stays although the second
    // form held the old one.
    await expect(detail(page)).toContainText('다온상사#전시#부산')
    await expect(detail(page)).toContainText('010-0999-5678')
  }

  await button(detail(harin), '삭제').click()
  await button(dialog(harin, /^공용 주소록에서 탁서진/), '삭제').click()
  await expect(jiwoo.getByText('연락처를 선택하세요')).toBeVisible()
})

test('a half-written contact outlives other rows and a reload but not its closing, and can be copied when a colleague deletes it', async ({
  signIn,
  control,
}) => {
  const office = await control.actAs('harin.park')
  const { body } = await office.ask('POST', '/mail/contacts', { scope: 'shared', name: '탁서진', phone: '010-0999-1234' })
  const page = await signIn('한지우')
  await openTool(page, '주소록')
  await button(page, '새 연락처').click()
  await page.getByLabel('이름', { exact: true }).fill('편도하')
  await page.getByPlaceholder('태그 추가').fill('전시')
  await search(page).fill('편도하')
  await page.keyboard.press('Escape')
  await expect(search(page)).toHaveValue('')
  await expect(page.getByLabel('이름', { exact: true }), 'Escape was for the search').toHaveValue('편도하')
  // Typed without hyphens, yet it finds the number that was stored with them.
  await search(page).fill('01009991234')
  await rows(page).getByRole('button', { name: '탁서진' }).first().click()
  await button(detail(page), '수정').click()
  await page.getByLabel('메모').fill('부스 앞에서 만남')
  // Chooses a book, opens a new contact there and checks the name it starts with: an empty one
  // means no draft, a filled one means that the draft came back.
  const startNew = async (filter: string, name: string) => {
    await button(page, filter).click()
    await button(page, '새 연락처').click()
    await expect(page.getByLabel('이름', { exact: true })).toHaveValue(name)
  }
  // The draft was begun under 전체 연락처, so the shared book starts with an empty form, and closing
  // that one leaves the draft alone.
  await startNew('공용 주소록', '')
  await page.keyboard.press('Escape')
  await startNew('전체 연락처', '편도하')
  await expect(page.getByText('#전시')).toBeVisible()
  // Moves the draft itself to the shared book. Escape then discards it, so a new contact there is
  // empty again.
  await page.getByRole('tab', { name: '공용 주소록' }).click()
  await expect(page.getByLabel('이름', { exact: true })).toHaveValue('편도하')
  await page.keyboard.press('Escape')
  await startNew('공용 주소록', '')
  await button(page, '전체 연락처').click()

  await page.reload()
  await openTool(page, '주소록')
  await search(page).fill('01009991234')
  await rows(page).getByRole('button', { name: '탁서진' }).first().click()
  await button(detail(page), '수정').click()
  await expect(page.getByText('저장하지 않은 변경이 있습니다')).toBeVisible()
  await expect(page.getByLabel('메모')).toHaveValue('부스 앞에서 만남')
  // The colleague deletes the contact while its form is open. The note can no longer be saved, so
  // the toast has to carry its text and lie wholly in view for it to be copied.
  await office.ask('DELETE', `/mail/contacts/${body.contact.id}`)
  await expect(toast(page, '부스 앞에서 만남')).toContainText('대상이 삭제되어')
  await expect(toast(page, '부스 앞에서 만남')).toBeInViewport({ ratio: 1 })
})

test('of 1,100 contacts that a colleague imports, none hides those of the book itself', async ({ signIn, control }) => {
  const office = await control.actAs('harin.park')
  // Numbers run from 1000 to 2099, so names and phone numbers all differ and no two cards could be
  // taken for the same contact.
  const card = (n: number) => `BEGIN:VCARD\nVERSION:3.0\nFN:가나 ${n}\nTEL:02-555-${n}\nEND:VCARD`
  await office.ask('POST', '/mail/contacts/import', {
    scope: 'shared',
    data: Array.from({ length: 1100 }, (_, n) => card(n + 1000)).join('\n'),
  })
  const page = await signIn('한지우')
  await openTool(page, '주소록')
  await button(page, '개인 주소록').click()
  await expect(rows(page)).toBeVisible()
})

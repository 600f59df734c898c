/*
 * Checks the board of daily work on a fixed Thursday afternoon, with entries written by hand, by
 * an outside program and left unshared overnight. Both the server's clock and the page's are set,
 * because the board decides by date what is yesterday's and what has expired. The first test
 * watches one entry travel from a phone to a colleague's desktop. The second starts a child
 * process that knows nothing but an address and a PIN, and the third moves both clocks to the next
 * day.
 */
import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { fileURLToPath } from 'node:url'
import { expectAccessible } from '../support/accessibility'
import { typeKorean } from '../support/korean-input'
import { button, dialog, toast } from '../support/locators'
import { expect, phone, test } from '../support/people'
import { card, openBoard, thursdayAfternoon } from './board-page'

test.beforeEach(({ control }) => control.setClock(thursdayAfternoon))

test('an entry carried on from yesterday on a phone reaches a desktop at once, where its author is then hidden', async ({
  signIn,
  signInOnDesktop,
}) => {
  const [jiwoo, yerin] = await Promise.all([signIn('한지우', phone), signInOnDesktop('신예린')])
  await Promise.all([openBoard(jiwoo, thursdayAfternoon), openBoard(yerin, thursdayAfternoon)])
  await expect(card(yerin, '한지우')).toBeVisible()

  await button(jiwoo, '내 오늘의 업무 수정').click()
  await expect(button(jiwoo, '대상 구성원 설정')).toBeHidden()
  const composer = dialog(jiwoo, '오늘의 업무 기록')
  const done = composer.getByLabel('오늘 한 일')
  await expect(composer.getByRole('region', { name: '지난 업무' })).toContainText('어제3월 11일 (수)')
  await button(composer, '이어쓰기').first().click()
  // Waits for the carried-over text to arrive, because inputValue reads once and would otherwise
  // return an empty string. The text is compared on the other desktop further down.
  await expect(done).not.toHaveValue('')
  const carriedOn = await done.inputValue()
  await typeKorean(composer.getByLabel('앞으로 할 일'), '리허설 참관')
  await button(composer, '공유하기').click()
  await expect(composer).toBeHidden()
  await expect(card(jiwoo, '한지우')).toContainText('직접 작성')

  // Well before the next poll: the host tells of it.
  await expect(card(yerin, '한지우')).toContainText('리허설 참관')
  await card(yerin, '한지우').getByRole('button').click()
  await expect(dialog(yerin, '한지우').getByRole('region', { name: '오늘 현황' })).toContainText(carriedOn)
  await expect(dialog(yerin, '한지우').getByRole('region', { name: '최근 공유 이력' })).toContainText('3월 11일 (수)')
  await yerin.keyboard.press('Escape')

  await button(yerin, '대상 구성원 설정').click()
  const members = dialog(yerin, '오늘의 업무 대상 구성원')
  // The search takes a Latin spelling although the list shows the name in Korean.
  await members.getByLabel('이름 검색').fill('jiwoo')
  await button(members.getByRole('listitem').filter({ hasText: '한지우' }), '표시').click()
  await button(members, '저장').click()
  await expect(members).toBeHidden()
  await expect(card(yerin, '한지우')).toBeHidden()
})

test('a program given only URL and PIN writes the entry, until it is revoked', async ({ signIn }) => {
  const page = await signIn('한지우')
  await openBoard(page, thursdayAfternoon)
  await expect(page.getByRole('complementary', { name: '에이스 명예의 전당' })).toContainText('전설')
  await button(page, 'AI 하이라이트').click()
  await expect(page.getByRole('heading', { name: 'AI 하이라이트 (규칙 기반)' })).toBeVisible()
  await expectAccessible(page)

  await button(page, '내 오늘의 업무 수정').click()
  await button(page, 'Claude 연동').click()
  const pairing = dialog(page, 'Claude Code 연동')
  await button(pairing, '연동 키 발급').click()
  await expect(pairing.getByRole('listitem').last()).toContainText('PIN 대기')
  // The two definitions in the dialog, URL and PIN, become the program's arguments in that order.
  const urlAndPin = await pairing.getByRole('definition').allTextContents()

  const program = spawn(process.execPath, [fileURLToPath(new URL('./outside-assistant.mjs', import.meta.url)), ...urlAndPin])
  // One line in, one status out. Calls must be awaited one by one, since each takes the next piece
  // of output as its answer: "200\n" becomes 200.
  async function post(text: string): Promise<number> {
    program.stdin.write(`${text}\n`)
    return Number(String(await once(program.stdout, 'data')))
  }
  try {
    expect(await post('빌드 스크립트 정리')).toBe(200)
    // Half an hour passes on the page's clock only. The key on offer expires, yet the program that
    // has already used it stays listed as connected.
    await page.clock.setSystemTime('2026-03-12T15:30:00+09:00')
    await expect(pairing).toContainText('만료됨 — 다시 발급하세요')
    await page.keyboard.press('Escape')
    await expect(pairing).toBeHidden()
    await button(page, 'Claude 연동').click()
    await expect(pairing.getByRole('listitem')).toHaveText([/작업용 노트북연결됨마지막 사용 3월/])
    await button(pairing, '폐기').click()
    await expect(toast(page, '연동을 폐기했습니다')).toBeVisible()
    // After revoking, the same running program gets a 404, and the card at the end still shows its
    // first text.
    expect(await post('몰래 고친 글')).toBe(404)
  } finally {
    // The child process would outlive a failed test, so it is ended either way.
    program.kill()
  }

  await button(pairing, '닫기').click()
  await button(dialog(page, '오늘의 업무 기록'), '닫기').click()
  await button(page, '새로고침').first().click()
  await expect(card(page, '한지우')).toContainText(/AI 작성.*빌드 스크립트 정리/)
})

test('what was written yesterday and not shared is given back today', async ({ signIn, control }) => {
  const page = await signIn('한지우')
  await openBoard(page, thursdayAfternoon)
  await button(page, '내 오늘의 업무 수정').click()
  const done = dialog(page, '오늘의 업무 기록').getByLabel('오늘 한 일')
  // Typed but deliberately not shared, since an unshared draft is what the next day has to bring
  // back.
  await done.fill('리허설 동선 확인')

  const friday = '2026-03-13T09:00:00+09:00'
  await control.setClock(friday)
  await page.clock.setSystemTime(friday)
  // The reload clears whatever the page held in memory, so the draft can only come back from where
  // it was stored.
  await page.reload()
  await openBoard(page, friday)
  await button(page, '내 오늘의 업무 수정').click()
  await expect(toast(page, '지난 날짜에 쓰고 공유하지 않은 내용입니다')).toContainText('리허설 동선 확인')
  // Yesterday's text is offered in the notice and not put into today's field.
  await expect(done).toHaveValue('')
})

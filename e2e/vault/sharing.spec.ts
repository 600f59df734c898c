/*
 * Shares passwords between colleagues, by permissions on an entry and by a card sent to a channel,
 * with a separate window for each person. The first test follows one entry through granting,
 * editing, revoking and expiry, and then reads the audit log. The second follows a card from the
 * sender to a desktop recipient and to a browser, which cannot open a vault. The last one checks
 * where a thread refuses to take a password. Dialogs stay open between steps, so a later click
 * often acts on what an earlier step left on screen.
 */
import type { Page } from '@playwright/test'
import { dayMs } from '../../src/foundation/dates/durations'
import { expectAccessible } from '../support/accessibility'
import { button, dialog, messageRow, openChannel, toast } from '../support/locators'
import { expect, test } from '../support/people'
import { createEntry, entryRow, openVault, readPassword, unlock } from './vault-page'

const title = '옥상 조명 제어'

/**
 * Expects the entry's dialog to be open on its permissions tab. It returns once the name is in the
 * list, so the next grant starts after this one has arrived. Without an expiry the date field is
 * left alone.
 */
async function grant(page: Page, name: string, level: string, expiry?: string) {
  const detail = dialog(page, title)
  await button(detail, '권한 추가').click()
  const form = detail.getByRole('region', { name: '권한 추가' })
  await form.getByPlaceholder('사용자 검색 (이름·아이디·이메일)').fill(name)
  await form.getByRole('button', { name: new RegExp(name) }).click()
  await form.getByLabel('권한 레벨').selectOption(level)
  if (expiry) await form.getByLabel('만료 (선택)').fill(expiry)
  await button(form, '권한 부여').click()
  await expect(detail.getByRole('list', { name: '권한' })).toContainText(name)
}

test('three colleagues share an entry, and the audit tells the story', async ({ signInOnDesktop, control }) => {
  // Each person signs in and unlocks a seeded vault at the same time as the others. The check
  // below also narrows the types, since destructured items may be undefined.
  const [jiwoo, harin, haneul] = await Promise.all(
    ['한지우', '박하린', '류하늘'].map(async (name) => openVault(await signInOnDesktop(name))),
  )
  if (!jiwoo || !harin || !haneul) throw new Error('Somebody is missing')
  await createEntry(jiwoo, title, 'first-Light-1')
  await entryRow(jiwoo, title).click()
  await dialog(jiwoo, title).getByRole('tab', { name: '권한·공유' }).click()
  await grant(jiwoo, '박하린', 'edit')
  // It ends at midnight, so tomorrow could be in a minute.
  const inTwoDays = new Date(Date.now() + 2 * dayMs).toISOString().slice(0, 10)
  // The field takes a plain date, here the UTC day: at 08:00 UTC on 10 March it is 2026-03-12.
  await grant(jiwoo, '류하늘', 'use', inTwoDays)
  await expectAccessible(jiwoo)

  const openShared = async (page: Page) => page.getByRole('tab', { name: '공유됨' }).click()
  await Promise.all([openShared(harin), openShared(haneul)])
  expect(await readPassword(haneul, title)).toBe('first-Light-1')
  // The level "use" lets a colleague read the password but not edit it. With "edit" the edit
  // button appears below, though deleting stays out of reach.
  await expect(button(dialog(haneul, title), '수정')).toBeHidden()

  await entryRow(harin, title).click()
  await expect(button(dialog(harin, title), '수정')).toBeVisible()
  await expect(button(dialog(harin, title), '삭제')).toBeHidden()
  await button(dialog(harin, title), '수정').click()
  const form = dialog(harin, '항목 수정')
  // A personal entry is sealed with its owner's master key, which no colleague has, so a shared
  // entry cannot be switched to that mode here.
  await expect(form.getByRole('checkbox', { name: /개인 전용 모드/ })).toBeDisabled()
  await form.getByRole('textbox', { name: /^비밀번호/ }).fill('second-Light-2')
  await button(form, '저장').click()
  await expect(form).toBeHidden()
  // readPassword leaves its dialog open. It is closed first so that the row can be clicked again
  // and the new password read.
  await button(dialog(haneul, title), '닫기').click()
  expect(await readPassword(haneul, title)).toBe('second-Light-2')

  // The owner's dialog has been open since the grants. Revealing here shows that a colleague's
  // edit is still readable to the owner.
  const detail = dialog(jiwoo, title)
  await detail.getByRole('tab', { name: '개요' }).click()
  await button(detail, '보기').click()
  await expect(detail.getByText('second-Light-2')).toBeVisible()
  await detail.getByRole('tab', { name: '권한·공유' }).click()
  await button(detail, '박하린 권한 취소').click()
  await button(dialog(jiwoo, '"박하린" 권한을 취소할까요?'), '권한 취소').click()
  await expect(detail.getByRole('list', { name: '권한' })).not.toContainText('박하린')
  // This dialog was opened while the permission still held, so the refusal has to come when the
  // password is asked for.
  await button(dialog(harin, title), '보기').click()
  await expect(dialog(harin, title).getByText('403: insufficient permission')).toBeVisible()

  // Two days on is past the expiry. Granted at 08:00 on 10 March until the 12th, the clock now
  // stands at 08:00 on the 12th, after that day's midnight.
  await control.advanceClock(2 * dayMs)
  // The password is still on screen from before, so it is hidden first to make the next click ask
  // again.
  await button(dialog(haneul, title), '가리기').click()
  await button(dialog(haneul, title), '보기').click()
  await expect(dialog(haneul, title).getByText('403: insufficient permission')).toBeVisible()
  await detail.getByRole('tab', { name: '감사 로그' }).click()
  const audit = detail.getByRole('list', { name: '감사 로그' })
  // Action and name run together because the row's text has no space between them. An expiry is
  // nobody's deed and has no name. Several rows can match, as 류하늘 read the password twice, so the
  // first is enough.
  for (const deed of ['생성한지우', '권한 부여한지우', '수정박하린', '비밀번호 표시류하늘', '권한 취소한지우', '권한 만료']) {
    await expect(audit.getByRole('listitem').filter({ hasText: deed }).first()).toBeVisible()
  }
})

test('a card takes a password to those in the channel who have a vault', async ({ signInOnDesktop, signIn, control }) => {
  // 이도윤 is signed in twice, on the desktop and in a browser, to see the same card in both.
  const [jiwoo, doyun, browser] = await Promise.all([signInOnDesktop('한지우'), signInOnDesktop('이도윤'), signIn('이도윤')])
  await Promise.all([jiwoo, doyun, browser].map((page) => openChannel(page, '성수 플래그십 오픈')))
  await button(jiwoo, '비밀번호 첨부').click()
  const sheet = dialog(jiwoo, '비밀번호 첨부')
  await unlock(sheet)
  await expect(sheet.getByRole('button', { name: /노트북 잠금 해제/ })).toBeDisabled()
  await button(sheet, '새 비밀번호 등록').click()
  const form = dialog(jiwoo, '새 비밀번호')
  await form.getByLabel('제목 *').fill('2층 조명')
  await form.getByPlaceholder('비밀번호 입력 또는 아래에서 생성').fill('upstairs-Light-3')
  await button(form, '만들기').click()
  await expect(sheet.getByRole('region', { name: '1. 공유할 비밀번호' })).toContainText('2층 조명')
  // He is added with the channel.
  await sheet.getByPlaceholder('사용자 검색 (이름·아이디·이메일)').fill('이도윤')
  await sheet.getByRole('button', { name: /^이 채널/ }).click()
  await expectAccessible(jiwoo)
  // 황보라 is in the channel but has no vault, so the sender is told about her by name instead of the
  // sharing failing.
  await button(sheet, '공유하고 보내기').click()
  // Everybody in the channel gets it one after the other.
  await expect(toast(jiwoo, '금고 미설정')).toContainText('황보라', { timeout: 60_000 })

  const card = (page: Page) => messageRow(page, '2층 조명').getByRole('button', { name: /보기/ })
  await card(doyun).click()
  const viewer = dialog(doyun, '공유된 비밀번호')
  await unlock(viewer)
  await button(viewer, '보기').click()
  await expect(viewer.getByText('upstairs-Light-3')).toBeVisible()
  await button(viewer, '가리기').click()
  // The card outlives its entry. A 404 from the host has to become a sentence about a deleted
  // entry, not a bare error.
  await control.host.fail('password.entries.reveal', '404: entry not found')
  await button(viewer, '보기').click()
  await expect(viewer.getByText('원본 비밀번호 항목을 찾을 수 없습니다 (삭제되었을 수 있습니다).')).toBeVisible()

  // A browser has no vault, and says so.
  await card(browser).click()
  await expect(dialog(browser).getByText('비밀번호 금고는 데스크톱 앱에서만 열 수 있습니다.')).toBeVisible()
  // The message may carry the card, but never the password in plain text.
  expect(JSON.stringify(await control.requests({ path: '/api/v1/messages' }))).not.toContain('upstairs-Light-3')
})

test('a thread offers no password where its card could not go', async ({ signIn }) => {
  const page = await signIn('한지우')
  const thread = page.getByRole('complementary', { name: '스레드' })
  const startThread = async (text: string) => {
    const row = messageRow(page, text).last()
    // A list that is still loading can move the row from under the pointer.
    await expect(async () => {
      // The click gives up after two seconds, so that a moved row is hovered again instead of
      // waited for until the test runs out.
      await row.hover()
      await row.getByRole('button', { name: '답글', exact: true }).click({ timeout: 2000 })
    }).toPass()
  }
  await button(page, 'DM').click()
  await page
    .getByRole('region', { name: '다이렉트 메시지' })
    .getByRole('button', { name: /박하린/ })
    .click()
  await startThread('현장 입구 비밀번호가 바뀌었어요')
  // The file button is awaited first. A check for something hidden passes at once while the thread
  // is still empty, so on its own it would prove nothing.
  await expect(button(thread, '파일 첨부')).toBeVisible()
  await expect(button(thread, '비밀번호 첨부')).toBeHidden()

  await openChannel(page, '성수 플래그십 오픈')
  await startThread('오픈 전 마지막 점검 일정 공유드려요.')
  await button(thread, '비밀번호 첨부').click()
  // In a public channel the button is there but answers with a notice. Only after that notice does
  // the absence of a dialog mean anything.
  await expect(toast(page, '공개 채널 스레드에서는 비밀번호를 공유할 수 없습니다')).toBeVisible()
  await expect(dialog(page)).toBeHidden()
})

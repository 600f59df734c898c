/*
 * Types text without saving it, leaves the place where it was typed and comes back to find it
 * again. The phone test does so with a project note and a proposal's activities, by changing tabs,
 * turning the screen and reloading. The review test uses two people at once: the manager's unsaved
 * goal must reach the other person through a move to the next stage, and that person's own text
 * must outlast a walk through other months.
 */
import type { Page } from '@playwright/test'
import { button, dialog, messageField, openChannel, openTool, type Place, toast } from '../support/locators'
import { expect, phone, test } from '../support/people'

const tab = (page: Page, name: string) => page.getByRole('tab', { name, exact: true })
const part = (place: Place, name: string) => place.getByRole('group', { name })
/**
 * Swaps width and height, so a second call restores the first orientation. Without a fixed
 * viewport the phone's own size is used.
 */
const turn = (page: Page) => {
  const { width, height } = page.viewportSize() ?? phone.viewport
  return page.setViewportSize({ width: height, height: width })
}

test('on a phone a half-written note and activity outlast a look at the chat, a turn and a reload', async ({ signIn }) => {
  const page = await signIn('한지우', phone)
  const note = page.getByRole('complementary', { name: '프로젝트 정보' }).getByRole('textbox', { name: '메모' })
  async function openNote() {
    await openChannel(page, /진행 프로젝트/)
    await tab(page, '프로젝트 관리').click()
    await page.getByRole('group', { name: '프로젝트 목록' }).getByRole('button', { name: '강릉 바다박물관 상설전' }).click()
    await tab(page, '프로젝트 정보').click()
  }
  await openNote()
  await note.fill('조명 견적을 다시 받기로')
  await tab(page, '채널').click()
  await expect(messageField(page)).toBeVisible()
  await tab(page, '프로젝트 정보').click()
  await expect(note).toHaveValue('조명 견적을 다시 받기로')
  await turn(page)
  await turn(page)
  await page.reload()
  // The reload loses the place in the app, so the way to the note is walked again.
  await openNote()
  await expect(note).toHaveValue('조명 견적을 다시 받기로')
  await button(page, '추가').click()
  await expect(note).toHaveValue('')

  await openChannel(page, '제안 프로젝트')
  await tab(page, '제안 관리').click()
  await page.getByRole('button', { name: '제주 공항 라운지 제안' }).click()
  const mine = page.getByRole('complementary', { name: '제안 정보' }).getByRole('listitem').filter({ hasText: '한지우' })
  await page.getByLabel('활동 종류').selectOption('방문')
  await page.getByPlaceholder('미팅·연락·제출').fill('현장에서 만나')
  await button(mine, '수정').click()
  await mine.getByRole('textbox').fill('다시 쓰는 기록')
  await tab(page, '채널').first().click()
  await tab(page, '제안 정보').click()
  await expect(page.getByPlaceholder('미팅·연락·제출')).toHaveValue('현장에서 만나')
  // The option was chosen by its label, but the field reports its value, hence "visit".
  await expect(page.getByLabel('활동 종류')).toHaveValue('visit')
  await expect(mine.getByRole('textbox')).toHaveValue('다시 쓰는 기록')
  // Cancelling must also drop the kept text: after another change of tabs the record shows its
  // edit button, not the text field.
  await button(mine, '취소').click()
  await tab(page, '채널').first().click()
  await tab(page, '제안 정보').click()
  await expect(button(mine, '수정')).toBeVisible()
})

test('a review and its goals are there again after another half-year, and go on with a move', async ({ signIn }) => {
  const [subject, manager] = await Promise.all([signIn('최민준'), signIn('박하린')])
  await openTool(manager, '직원 성과 관리')
  await tab(manager, '팀').click()
  const openMember = () => manager.getByRole('row', { name: '최민준' }).click()
  await openMember()
  await button(manager, '평가 생성').click()
  const goals = part(manager, '목표 (OKR/KPI)').first()
  await button(goals, '추가').click()
  await goals.getByLabel('목표 제목').fill('무사고 시공')
  await button(dialog(manager, /최민준/), '닫기').click()
  await openMember()
  await expect(goals.getByLabel('목표 제목')).toHaveValue('무사고 시공')
  await expect(goals).toContainText('저장하지 않은 변경이 있습니다')
  // The goal has not been saved by hand at this point, yet the other person reads it below, so the
  // move has to take it along.
  await button(manager.getByRole('article').first(), '목표 설정').click()
  await expect(toast(manager, '→ 목표 설정')).toBeVisible()

  await openTool(subject, '직원 성과 관리')
  await expect(part(subject, '목표 (OKR/KPI)')).toContainText('무사고 시공')
  const text = subject.getByRole('textbox', { name: '자기평가' })
  await text.fill('상반기에는 현장 세 곳을')
  // One click for each character, so seven months. A half-year has six, so seven steps end in
  // another half from whichever month they start: June goes back to November, July to December.
  for (const _ of '1234567') await button(subject, '이전 달').click()
  await expect(text).toBeHidden()
  for (const _ of '1234567') await button(subject, '다음 달').click()
  await expect(text).toHaveValue('상반기에는 현장 세 곳을')
})

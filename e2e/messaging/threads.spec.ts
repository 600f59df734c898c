/*
 * Follows replies from the channel into the thread panel and the thread inbox, with two people on
 * different screen sizes. The small helpers at the top open a thread or the inbox and answer
 * there, and the tests combine them so that one page's reply has to change what the other page
 * shows. The tests rely on seeded conversations, so the reply counts start from a known number.
 * The last test holds back an AI answer to check that it is not shown after the thread was left.
 */
import type { Page } from '@playwright/test'
import { messageField, messageRow, openChannel, sendMessage, thread } from '../support/locators'
import { expect, phone, test } from '../support/people'

const parentText = '오픈 전 마지막 점검 일정 공유드려요.'

/**
 * `sendMessage` gets the panel instead of the page, so the text goes into the thread's field and
 * not the channel's.
 */
const answer = (page: Page, text: string) => sendMessage(thread(page), text)
const openInbox = (page: Page) => page.getByRole('button', { name: '스레드', exact: true }).click()
const inInbox = (page: Page, text: string) => page.getByRole('listitem').filter({ hasText: text })

/**
 * The row is hovered before its reply button is clicked. `exact` keeps out longer names that
 * contain the same word, such as the button that counts replies.
 */
async function startThread(page: Page, text: string) {
  await messageRow(page, text).last().hover()
  await messageRow(page, text).last().getByRole('button', { name: '답글', exact: true }).click()
}

test('a reply waits in the inbox of the other, who reads and answers it', async ({ signIn }) => {
  const [jiwoo, harin] = await Promise.all([signIn('한지우'), signIn('박하린', phone)])
  // The inbox is opened before the reply is written, so the step from 4 to 5 has to arrive in a
  // list already on screen. The answer further down makes it 6.
  await openInbox(harin)
  await expect(inInbox(harin, parentText)).toContainText('답글 4')

  await openChannel(jiwoo, '성수 플래그십 오픈')
  await startThread(jiwoo, parentText)
  await answer(jiwoo, '사다리도 한 대 챙겨 가겠습니다.')
  await expect(inInbox(harin, parentText)).toContainText('답글 5')
  await expect(harin.getByText('개 안 읽음')).toBeVisible()

  await inInbox(harin, parentText).getByRole('button').first().click()
  await expect(messageRow(thread(harin), '사다리도 한 대')).toBeInViewport()
  await answer(harin, '고마워요, 입구에서 봬요.')
  await expect(messageRow(thread(jiwoo), '고마워요, 입구에서 봬요.')).toBeInViewport()
  await expect(messageRow(thread(jiwoo), '사다리도 한 대')).toHaveCount(1)

  await thread(harin).getByRole('button', { name: '닫기' }).click()
  await harin.getByRole('button', { name: '뒤로' }).click()
  await openInbox(harin)
  await expect(inInbox(harin, parentText)).toContainText('답글 6')
  // Having read the thread clears the unread mark, and the person's own answer must not bring it
  // back.
  await expect(harin.getByText('개 안 읽음')).toHaveCount(0)
})

test('a thread between two people opens beside their conversation', async ({ signIn }) => {
  // Takes the phone's viewport without its other settings, because this window is widened to 1440
  // pixels below, where thread and conversation have to fit side by side.
  const [jiwoo, harin] = await Promise.all([signIn('한지우'), signIn('박하린', { viewport: phone.viewport })])
  await jiwoo.getByRole('button', { name: 'DM', exact: true }).click()
  await jiwoo.getByRole('main').getByRole('button', { name: '박하린' }).first().click()
  await startThread(jiwoo, '그럼 트럭에 실어 둘게요')
  await answer(jiwoo, '장갑도 부탁드려요.')
  await expect(messageRow(thread(jiwoo), '장갑도 부탁드려요.')).toBeVisible()

  await openInbox(harin)
  await harin.setViewportSize({ width: 1440, height: 900 })
  await inInbox(harin, '그럼 트럭에 실어 둘게요').getByRole('button').first().click()
  await answer(harin, '두 켤레 넣었어요.')
  await expect(messageRow(thread(jiwoo), '두 켤레 넣었어요.')).toBeVisible()
  await thread(harin).getByRole('button', { name: '닫기' }).click()
  await expect(messageField(harin, '한지우')).toBeVisible()
})

test('a summary that comes late does not show in another thread', async ({ signIn, control }) => {
  const jiwoo = await signIn('한지우')
  await openChannel(jiwoo, '성수 플래그십 오픈')
  await startThread(jiwoo, parentText)
  // The answer is held before the click, and `caught` confirms that the request is under way
  // before the thread changes. Going to another thread and back means the late answer meets the
  // same parent again, yet belongs to the earlier visit.
  const late = await control.holdAnswer('POST /api/v1/ai/chat')
  const summarize = thread(jiwoo).getByRole('button', { name: 'AI 요약' })
  await summarize.click()
  await late.caught()
  await startThread(jiwoo, '입구 포스터 시안입니다.')
  await startThread(jiwoo, parentText)
  await late.release()

  // The button must be usable again before the absence of a summary is checked, and a second
  // request then has to bring one.
  await expect(summarize).toBeEnabled()
  await expect(thread(jiwoo).getByRole('region', { name: 'AI 요약' })).toHaveCount(0)
  await summarize.click()
  await expect(thread(jiwoo).getByRole('region', { name: 'AI 요약' })).toContainText('(1)')
})

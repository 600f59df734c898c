/*
 * Follows a message from the moment a colleague sends it to the notice that announces it and to
 * the end of that notice. Colleagues act through the server's interface, while the recipient is
 * watched in one or more signed-in pages. Notices end by reading on another device, by deletion or
 * by a click, and each test first sees the notice or the message before it expects one to be gone.
 */
import type { Page } from '@playwright/test'
import { messageRow, notices, openChannel } from '../support/locators'
import { expect, phone, test } from '../support/people'

/** Lets the page believe that another tab is in front, and keeps what it shows the system. */
async function hide(page: Page) {
  await page.evaluate(() => {
    // An own property on the document shadows the browser's getter. No event tells the page of it,
    // so the value counts when the page reads it.
    Object.defineProperty(document, 'hidden', { configurable: true, value: true })
    const shown: Notification[] = []
    Reflect.set(window, 'shown', shown)
    // The subclass still creates a real notification, so the kept object is an event target on
    // which a click can be dispatched later.
    window.Notification = class extends Notification {
      // A browser without an interface of its own never grants it.
      static override readonly permission = 'granted'
      constructor(title: string, options?: NotificationOptions) {
        super(title, options)
        shown.push(this)
      }
    }
  })
}
/**
 * Title and body are joined by a space, so a title 박하린 and its text become one string to compare.
 */
const systemNotices = (page: Page) =>
  page.evaluate(() => (Reflect.get(window, 'shown') as Notification[]).map(({ title, body }) => `${title} ${body}`))

test('a message in another channel is announced until it was read, on whichever device', async ({ signIn, control }) => {
  const [desk, pocket, subin] = await Promise.all([signIn('한지우'), signIn('한지우', phone), control.actAs('subin.oh')])
  await subin.ask('POST', '/messages', { channel: 'busan-exhibit', body: '안내 화면 글자를 키웠습니다' })
  await expect(notices(desk)).toContainText('#부산 전시관 안내오수빈: 안내 화면 글자를 키웠습니다')

  await notices(pocket).getByRole('button', { name: '안내 화면 글자를' }).click()
  await expect(messageRow(pocket, '안내 화면 글자를 키웠습니다')).toBeInViewport()
  await expect(notices(desk)).toHaveCount(0)
})

test('the current conversation is announced only while another view hides it', async ({ signIn, control }) => {
  const [jiwoo, subin] = await Promise.all([signIn('한지우'), control.actAs('subin.oh')])
  const say = (body: string) => subin.ask('POST', '/messages', { channel: 'seongsu-open', body })
  await openChannel(jiwoo, '성수 플래그십 오픈')
  await say('간판 불 켰습니다')
  await expect(messageRow(jiwoo, '간판 불 켰습니다')).toBeVisible()
  // Checked after the message is visible in the conversation; earlier, the count would be zero
  // simply because nothing had arrived.
  await expect(notices(jiwoo)).toHaveCount(0)
  await jiwoo.getByRole('button', { name: '일정' }).click()
  await say('사진도 올릴게요')
  await expect(notices(jiwoo)).toContainText('사진도 올릴게요')
})

test('a deleted message can no longer be read in its notice, in a browser and on the desktop', async ({
  signIn,
  signInOnDesktop,
  control,
}) => {
  const [browser, desktop, subin] = await Promise.all([signIn('한지우'), signInOnDesktop('한지우'), control.actAs('subin.oh')])
  const popup = desktop.frameLocator('#notice-popup').locator('#root')
  const { body } = await subin.ask('POST', '/messages', { channel: 'busan-exhibit', body: '금고 번호는 4711' })
  // Both places must have shown the number, or its absence after the deletion would prove nothing.
  for (const shown of [notices(browser), popup]) await expect(shown).toContainText('4711')
  await subin.ask('DELETE', `/messages/${body.notification_id}`)
  for (const shown of [notices(browser).getByText('4711'), popup.getByText('4711')]) await expect(shown).toBeHidden()
})

test('while the page is hidden the system shows the notice, and a click on it opens the conversation', async ({ signIn, control }) => {
  const [jiwoo, harin] = await Promise.all([signIn('한지우'), control.actAs('harin.park')])
  await hide(jiwoo)
  await harin.ask('POST', '/messages', { to: ['jiwoo.han'], body: '인쇄소에서 전화 왔어요' })
  await expect.poll(() => systemNotices(jiwoo)).toEqual(['박하린 인쇄소에서 전화 왔어요'])

  // The page is brought to the conversation by the event alone; the poll above made sure that a
  // first notification exists.
  await jiwoo.evaluate(() => (Reflect.get(window, 'shown') as Notification[])[0]?.dispatchEvent(new Event('click')))
  await expect(messageRow(jiwoo, '인쇄소에서 전화 왔어요')).toBeInViewport()
  await expect(notices(jiwoo)).toHaveCount(0)
})

/*
 * Shares a screen from one desktop and judges by the colour in the viewers' videos what reaches
 * them. The first test keeps one share alive through a pause, a fresh capture, a returning viewer
 * and a renegotiated link. The others begin with a refused permission, end a share by closing a
 * window, or run a whole share without a network. In the first three cases of an ending seen by
 * others, the card in the conversation must finally say that the share is over.
 */
import type { Page } from '@playwright/test'
import type { SandboxControl } from '../../sandbox/server/control'
import { fieldsOf } from '../../src/platform/bridge/json-fields'
import { expectAccessible } from '../support/accessibility'
import { button, choiceCard, openChannel } from '../support/locators'
import { expect, test } from '../support/people'
import { chooseLightPicture, expectMoving, expectScreen, openSender, shareCard, startSharing, stopSharing, watch } from './shared-picture'

const channel = '성수 플래그십 오픈'
const drawing = '성수 플래그십 도면'

/** The viewer's window asks for a new link, as when the old one is lost; only the sharer may offer one. */
async function renewLink(viewer: Page, sharer: Page, control: SandboxControl): Promise<void> {
  // The request goes to the sharer's device, whose id only that window can tell.
  const { device_id: to_device_id } = await sharer.evaluate(() => api.screenShare.selfInfo())
  // The window keeps its query inside the hash, so it is cut out by hand: "#/view?call_id=7" gives
  // "call_id=7", and from that "7".
  const call_id = new URLSearchParams(new URL(viewer.url()).hash.split('?')[1]).get('call_id')
  const request = { type: 'screen:renegotiate', call_id, to_device_id, request: true }
  await viewer.evaluate((signal) => api.screenShare.sendSignal(signal), request)
  const renewals = async () => {
    const signals = await control.requests({ path: '/api/v1/screens/signals' })
    // Signals whose sdp has no type add an empty array and so drop out, leaving offers and answers
    // in the order they were sent.
    const renewed = signals.flatMap(({ body }) => fieldsOf(fieldsOf(body).sdp).type ?? [])
    // A busy machine may lose the link once more, and renew it by itself.
    return renewed.slice(0, 2)
  }
  await expect.poll(renewals).toEqual(['offer', 'answer'])
}

test('two colleagues watch a shared window, through a pause, a new capture and a new link, until it is stopped', async ({
  control,
  signInOnDesktop,
}) => {
  const [jiwoo, harin, minjun] = await Promise.all(['한지우', '박하린', '최민준'].map(signInOnDesktop))
  // The array made by map has no fixed length for the type checker, so this check narrows the
  // three pages for the rest of the test.
  if (!jiwoo || !harin || !minjun) throw new Error('Three people take part.')
  for (const page of [jiwoo, harin, minjun]) await openChannel(page, channel)
  const sender = await openSender(jiwoo)
  await choiceCard(sender, drawing).click()
  await chooseLightPicture(sender)
  await button(sender, '공유 시작').click()
  await expect(sender.getByText('[보기] 대기')).toBeVisible()

  const first = await watch(harin, '한지우')
  await expectScreen(first, drawing)
  const second = await watch(minjun, '한지우')
  await expectScreen(second, drawing)
  await expect(sender.getByText('2명 시청 중')).toBeVisible()

  await button(sender, '일시정지').click()
  for (const viewer of [first, second]) await expectScreen(viewer, 'black')
  // Neither a new capture nor a viewer who comes back brings a paused picture to light.
  await button(sender, '현재 소스 다시 캡처').click()
  await second.close()
  // Waiting for the count to fall to one keeps the later "2명" from being the old count, still
  // standing from before the window closed.
  await expect(sender.getByText('1명 시청 중')).toBeVisible()
  const again = await watch(minjun, '한지우')
  await expect(sender.getByText('2명 시청 중')).toBeVisible()
  // A video without a frame reads as "nothing", so "black" shows that the returning viewer does
  // receive the paused picture.
  for (const viewer of [first, again]) await expectScreen(viewer, 'black')

  await button(sender, '재개').click()
  for (const viewer of [first, again]) await expectScreen(viewer, drawing)
  await renewLink(first, jiwoo, control)
  // A frozen last frame would still have the right colour, so after a new link the frames
  // themselves are counted.
  await expectMoving(first)

  // The waits exist before the click, since the windows may close at once. The second viewer's
  // first window is not among them, being closed already.
  const closed = [sender, first, again].map((page) => page.waitForEvent('close'))
  await button(sender, '중지').click()
  await Promise.all(closed)
  await expect(shareCard(harin, '한지우')).toContainText('공유 종료됨')
})

test('a share begins when the system allows it, and is over for everybody when its window is closed', async ({
  signInOnDesktop,
  control,
}) => {
  const [jiwoo, harin] = await Promise.all([signInOnDesktop('한지우'), signInOnDesktop('박하린')])
  for (const page of [jiwoo, harin]) await openChannel(page, channel)
  const sender = await openSender(jiwoo)
  await chooseLightPicture(sender)
  // The answer stays in force until it is released, so the same sender's window can be refused
  // first and then started again without being reopened.
  const refusal = await control.host.answer('capture.permission', { status: 'denied', appName: 'Parlora' })
  await button(sender, '공유 시작').click()
  await expect(sender.getByRole('alert')).toContainText('화면 녹화 권한 필요')
  await expectAccessible(sender)
  await refusal.release()
  await button(sender, '공유 시작').click()
  const viewer = await watch(harin, '한지우')
  await expectScreen(viewer, '전체 화면 1')
  await expectAccessible(sender)
  await expectAccessible(viewer)

  await Promise.all([viewer.waitForEvent('close'), sender.close({ runBeforeUnload: true })])
  await expect(shareCard(harin, '한지우')).toContainText('공유 종료됨')

  // The window that is shown may be closed, too.
  const next = await startSharing(jiwoo, '라이브 발표')
  // Stopping a track from script fires no ended event, so the event is sent by hand, as the
  // browser would when the captured window disappears.
  const endPicture = (video: HTMLElement) => {
    const { srcObject } = video as HTMLVideoElement
    if (srcObject instanceof MediaStream) srcObject.getVideoTracks()[0]?.dispatchEvent(new Event('ended'))
  }
  await Promise.all([next.waitForEvent('close'), next.getByLabel('공유 중인 화면').evaluate(endPicture)])
})

test('a card that the host posts only after the share is over says so', async ({ signInOnDesktop, control }) => {
  const [jiwoo, harin] = await Promise.all([signInOnDesktop('한지우'), signInOnDesktop('박하린')])
  for (const page of [jiwoo, harin]) await openChannel(page, channel)
  const network = await control.takeNetwork('jiwoo.han')
  // The share may not begin until the desktop knows it is offline, or its card could still be
  // posted at once.
  await expect.poll(() => jiwoo.evaluate(() => api.getConnectionState())).not.toBe('connected')
  const sender = await openSender(jiwoo)
  await button(sender, '공유 시작').click()
  await stopSharing(sender)
  // The share is already over when the network returns, so the card must appear as ended;
  // reconnecting may take a while, hence the long wait.
  await network.giveBack()
  await expect(shareCard(harin, '한지우')).toContainText('공유 종료됨', { timeout: 45_000 })
})

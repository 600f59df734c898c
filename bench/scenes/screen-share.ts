import type { Page } from '@playwright/test'
import { hangOnWall } from '../../e2e/calls/room-wall'
import { expectScreen, openSender, watch } from '../../e2e/calls/shared-picture'
import { button, openChannel } from '../../e2e/support/locators'
import { mediaLoad } from '../../sandbox/server/routes/calls/media'
import type { Scene } from '../scene'

const channel = '성수 플래그십 오픈'
const watchedMs = 8000
const postedMessages = 5000
const casts = 20

async function start(page: Page, mode: string): Promise<Page> {
  const sender = await openSender(page)
  await sender.getByRole('tab', { name: mode }).click()
  await button(sender, '공유 시작').click()
  await button(sender, '중지').waitFor()
  return sender
}

async function stop(sender: Page): Promise<void> {
  await Promise.all([sender.waitForEvent('close'), button(sender, '중지').click()])
}

/** From the press on the card until a frame has been shown. */
async function firstPictureAfter(page: Page) {
  const pressedAt = performance.now()
  const viewer = await watch(page, '한지우')
  await viewer.waitForFunction(() => (document.querySelector('video')?.getVideoPlaybackQuality().totalVideoFrames ?? 0) > 0)
  return { viewer, ms: performance.now() - pressedAt }
}

const framesOf = (viewer: Page) => viewer.evaluate(() => document.querySelector('video')?.getVideoPlaybackQuality().totalVideoFrames ?? 0)

/** A screen for a colleague, a presentation in full size, and a wall after many messages and casts. */
export const scene: Scene = {
  timeoutMs: 15 * 60_000,
  async play({ control, signIn, figure, screenshot }) {
    const [{ page: jiwoo }, { page: harin }] = await Promise.all([signIn('한지우', 'desktop'), signIn('박하린', 'desktop')])
    for (const page of [jiwoo, harin]) await openChannel(page, channel)

    const sharing = await start(jiwoo, `에 공유`)
    figure('card to the first picture, ms', (await firstPictureAfter(harin)).ms, { atMost: 3000 })
    await stop(sharing)

    const presenting = await start(jiwoo, '라이브 발표')
    const { viewer, ms } = await firstPictureAfter(harin)
    figure('card to the first picture of a presentation, ms', ms, { atMost: 3000 })
    await viewer.waitForTimeout(3000)
    const before = await framesOf(viewer)
    await viewer.waitForTimeout(watchedMs)
    figure('frames a second of a presentation in 1080p', (await framesOf(viewer)) / (watchedMs / 1000) - before / (watchedMs / 1000), {
      atLeast: 20,
    })
    await screenshot(viewer, 'presentation')
    await stop(presenting)
    await viewer.close()
    const { publishers, readers } = await control.turn(mediaLoad)
    figure('streams left on the media server', publishers + readers, { atMost: 0 })

    const { page: room, heapMiB } = await signIn('권나은', 'desktop')
    await hangOnWall(room, '한강 회의실')
    const author = await control.actAs('jiwoo.han')
    const post = async (count: number) => {
      for (let n = 0; n < count; n++) await author.ask('POST', '/messages', { channel: 'seongsu-open', body: `벽에 걸린 글 ${n}` })
    }
    const cast = async () => {
      const sender = await start(jiwoo, '회의실 화면')
      await expectScreen(room, '전체 화면 1')
      await stop(sender)
      await room.locator('video').waitFor({ state: 'detached' })
    }
    // The store keeps the newest 2,000; what is flat is flat from there on.
    await post(2000)
    await cast()
    const heap = await heapMiB()
    await post(postedMessages)
    for (let n = 0; n < casts; n++) await cast()
    figure('growth of the wall’s heap, MiB', (await heapMiB()) - heap, { atMost: 2 })
    await screenshot(room, 'wall')
  },
}

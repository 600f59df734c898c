/*
 * Measures how soon a shared screen reaches a colleague and how many frames of a presentation
 * arrive. One page shares and the other opens the viewer, first for a share in the channel, then
 * for a presentation. Both are stopped before the media server is asked for its load, as the last
 * figure allows no streams.
 */
import type { Page } from '@playwright/test'
import { startSharing, stopSharing, watch } from '../../e2e/calls/shared-picture'
import { openChannel } from '../../e2e/support/locators'
import { mediaLoad } from '../../sandbox/server/routes/calls/media'
import type { Scene } from '../scene'

const channel = '성수 플래그십 오픈'
const watchedMs = 8000

/** From the press on the card until a frame has been shown. */
async function firstPictureAfter(page: Page) {
  const pressedAt = performance.now()
  const viewer = await watch(page, '한지우')
  // A missing video element counts as zero frames, so the wait also covers the time before it
  // exists.
  await viewer.waitForFunction(() => (document.querySelector('video')?.getVideoPlaybackQuality().totalVideoFrames ?? 0) > 0)
  return { viewer, ms: performance.now() - pressedAt }
}

/**
 * A running total, not a rate: the rate comes from the difference of two readings.
 */
const framesOf = (viewer: Page) => viewer.evaluate(() => document.querySelector('video')?.getVideoPlaybackQuality().totalVideoFrames ?? 0)

/** A screen for a colleague, and a presentation in full size. */
export const scene: Scene = {
  async play({ control, signIn, figure, screenshot }) {
    const [{ page: jiwoo }, { page: harin }] = await Promise.all([signIn('한지우', 'desktop'), signIn('박하린', 'desktop')])
    for (const page of [jiwoo, harin]) await openChannel(page, channel)

    const sharing = await startSharing(jiwoo, '에 공유')
    figure('card to the first picture, ms', (await firstPictureAfter(harin)).ms, { atMost: 3000 })
    await stopSharing(sharing)

    const presenting = await startSharing(jiwoo, '라이브 발표')
    const { viewer, ms } = await firstPictureAfter(harin)
    figure('card to the first picture of a presentation, ms', ms, { atMost: 3000 })
    // Three seconds to settle keep the start of the stream out of the rate. After that, 160 frames
    // in 8 seconds would give 20.
    await viewer.waitForTimeout(3000)
    const before = await framesOf(viewer)
    await viewer.waitForTimeout(watchedMs)
    figure('frames a second of a presentation in 1080p', ((await framesOf(viewer)) - before) / (watchedMs / 1000), {
      atLeast: 20,
    })
    await screenshot(viewer, 'presentation')
    await stopSharing(presenting)
    await viewer.close()
    const { publishers, readers } = await control.turn(mediaLoad)
    figure('streams left on the media server', publishers + readers, { atMost: 0 })
  },
}

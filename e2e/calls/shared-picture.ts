import type { Locator, Page } from '@playwright/test'
import { drawnScreens } from '../../sandbox/desktop/screens/drawn-screens'
import { phonePlaces } from '../../sandbox/desktop/services/android-mirror/played-phone'
import { button, dialog, messageRows, type Place, pressToClose } from '../support/locators'
import { expect } from '../support/people'

const colors = [{ name: 'black', color: '#000000' }, ...drawnScreens, ...Object.values(phonePlaces)]

const channels = (color: string) => [1, 3, 5].map((at) => Number.parseInt(color.slice(at, at + 2), 16))

/** Which of the sandbox's screens a video shows, told by its colour; "black" for a paused one, "nothing" before the first frame. */
async function screenOn(video: Locator): Promise<string> {
  const seen = await video.evaluate((element) => {
    const surface = new OffscreenCanvas(1, 1).getContext('2d')
    if (!(element instanceof HTMLVideoElement) || !surface || !element.videoWidth) return null
    surface.drawImage(element, element.videoWidth / 2, element.videoHeight * 0.7, 1, 1, 0, 0, 1, 1)
    return [...surface.getImageData(0, 0, 1, 1).data]
  })
  if (!seen) return 'nothing'
  const distance = (color: string) => channels(color).reduce((sum, value, at) => sum + Math.abs(value - (seen[at] ?? 0)), 0)
  return colors.reduce((nearest, one) => (distance(one.color) < distance(nearest.color) ? one : nearest)).name
}

/** Waits until the video shows this screen. */
export const expectScreen = (place: Place, name: string) =>
  expect.poll(() => screenOn(place.locator('video')), { timeout: 45_000 }).toBe(name)

/** Waits until frames go on arriving. */
export async function expectMoving(place: Place): Promise<void> {
  const frames = () =>
    place.locator('video').evaluate((video) => (video instanceof HTMLVideoElement ? video.getVideoPlaybackQuality().totalVideoFrames : 0))
  const before = await frames()
  await expect.poll(frames).toBeGreaterThan(before + 5)
}

/** The sender's window for the open conversation. */
export async function openSender(page: Page): Promise<Page> {
  await button(page, '화면 공유').click()
  const [sender] = await Promise.all([page.waitForEvent('popup'), button(dialog(page, '화면 공유'), '화면 공유 시작').click()])
  return sender
}

/** Shares the first screen with the open conversation, in one of the ways that the sender's window offers. */
export async function startSharing(page: Page, way: string): Promise<Page> {
  const sender = await openSender(page)
  await sender.getByRole('tab', { name: way }).click()
  await button(sender, '공유 시작').click()
  await button(sender, '중지').waitFor()
  return sender
}

export async function stopSharing(sender: Page): Promise<void> {
  await pressToClose(button(sender, '중지'))
}

/** Less work for a machine that plays several people at once. */
export async function chooseLightPicture(sender: Page): Promise<void> {
  await sender.getByRole('tab', { name: '720p (가벼움)' }).click()
  await sender.getByRole('tab', { name: '10fps' }).click()
}

export const shareCard = (page: Page, sharer: string) =>
  messageRows(page)
    .getByRole('button', { name: `${sharer} 님의 화면 공유` })
    .last()

/** Presses the card, which opens the viewer's window. */
export async function watch(page: Page, sharer: string): Promise<Page> {
  const [viewer] = await Promise.all([page.waitForEvent('popup'), shareCard(page, sharer).click()])
  return viewer
}

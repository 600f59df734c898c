import type { Locator, Page } from '@playwright/test'
import { button, openTool, type Place } from '../support/locators'
import { expect } from '../support/people'

/** The tool has a window of its own, and asks for its permissions at the first visit. */
export async function openCameraTool(main: Page, name = 'RTSP 플레이어'): Promise<Page> {
  const [tool] = await Promise.all([main.waitForEvent('popup'), openTool(main, name)])
  await tool.setViewportSize({ width: 1200, height: 800 })
  await button(tool, '허용').click()
  return tool
}

export const cameraRow = (tool: Page, name: string) =>
  tool.getByRole('list', { name: '카메라' }).getByRole('listitem').filter({ hasText: name })

export const streamCard = (tool: Page, label: string) =>
  tool
    .getByRole('list', { name: '스트림 프로파일' })
    .getByRole('listitem')
    .filter({ has: tool.getByRole('heading', { name: label, exact: true }) })

/** Presses what plays a camera, and answers its window. */
export async function playBy(control: Locator): Promise<Page> {
  const [player] = await Promise.all([control.page().waitForEvent('popup'), control.click()])
  return player
}

export const playStream = (tool: Page, label: string) => playBy(button(streamCard(tool, label), '재생'))

/** The number that each frame of the sandbox's clips bears in its lower left corner; nothing before the first one. */
export function frameNumber(place: Place): Promise<number | null> {
  return place
    .locator('canvas, video, img')
    .first()
    .evaluate((picture: HTMLCanvasElement | HTMLVideoElement | HTMLImageElement) => {
      const [width, height] =
        picture instanceof HTMLVideoElement
          ? [picture.videoWidth, picture.videoHeight]
          : picture instanceof HTMLImageElement
            ? [picture.naturalWidth, picture.naturalHeight]
            : [picture.width, picture.height]
      if (!width || !height) return null
      const copy = new OffscreenCanvas(width, height).getContext('2d')
      if (!copy) return null
      copy.drawImage(picture, 0, 0)
      const side = (16 * width) / 640
      const digits = Array.from({ length: 12 }, (_, place) => copy.getImageData((place + 0.5) * side, height - side / 2, 1, 1).data)
      // Before the first frame there is nothing to see through either.
      if (digits.some(([, , , opacity]) => opacity === 0)) return null
      return digits.reduce((number, [light = 0]) => number * 2 + (light > 127 ? 1 : 0), 0)
    })
}

/** Several different frames have been on the screen. */
export async function expectMoving(place: Place): Promise<void> {
  const seen = new Set<number>()
  await expect
    .poll(
      async () => {
        const number = await frameNumber(place)
        if (number !== null) seen.add(number)
        return seen.size
      },
      { timeout: 30_000, intervals: [150] },
    )
    .toBeGreaterThan(3)
}

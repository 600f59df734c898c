/*
 * Measures camera windows by counting the pictures drawn on their canvases, first in grids of four
 * and nine cells, then in a single player that is fed a recorded clip for as many frames as half
 * an hour has. The counter is added to the browser context before the camera tool opens, so the
 * tool and the windows opened from it carry it. Each part closes its window, and the sandbox's
 * camera server is asked at the end whether anything of them is left.
 */
import { readFile } from 'node:fs/promises'
import type { Page } from '@playwright/test'
import { expectMoving, openCameraTool, playBy } from '../../e2e/devices/camera-windows'
import { button } from '../../e2e/support/locators'
import { cameraLoad } from '../../sandbox/server/routes/devices/cameras'
import type { Scene } from '../scene'
import type { Stage } from '../stage/stage'

const framesPerSecond = 25
const watchedSeconds = 10
/**
 * At 25 frames a second, 45,000 frames are 1,800 seconds, which is 30 minutes.
 */
const manyFrames = 45_000
/** As many as a first minute has. */
const firstFrames = 1500

declare global {
  /** How many pictures each canvas of the window has got. */
  var drawnPictures: Map<HTMLCanvasElement | OffscreenCanvas, number>
}

/** Runs in each window before its own scripts. */
function countPictures(): void {
  globalThis.drawnPictures = new Map()
  const draw = CanvasRenderingContext2D.prototype.drawImage
  // A plain function and not an arrow, because its this is the context being drawn on; the
  // original gets the same this and arguments, so the picture still appears.
  CanvasRenderingContext2D.prototype.drawImage = function (...given: unknown[]) {
    drawnPictures.set(this.canvas, (drawnPictures.get(this.canvas) ?? 0) + 1)
    Reflect.apply(draw, this, given)
  }
}

/**
 * Counts in document order, 0 for a canvas not drawn on yet. Two readings are compared by place,
 * so the canvases must not change their order in between.
 */
const picturesOf = (page: Page) =>
  page.evaluate(() => [...document.querySelectorAll('canvas')].map((canvas) => drawnPictures.get(canvas) ?? 0))

/** Cameras side by side, and one that has been watched for half an hour. */
export const scene: Scene = {
  timeoutMs: 15 * 60_000,
  async play(stage) {
    const { page } = await stage.signIn('한지우', 'desktop')
    await page.context().addInitScript(countPictures)
    const tool = await openCameraTool(page)
    await watchGrid(stage, tool, 4)
    await watchGrid(stage, tool, 9)
    await watchLong(stage, tool)
    await tool.waitForTimeout(1000)
    const { sessions, connections } = await stage.control.turn(cameraLoad)
    stage.figure('sessions and connections left by closed windows', sessions + connections, { atMost: 0 })
  },
}

async function watchGrid({ figure, screenshot }: Stage, tool: Page, cells: number): Promise<void> {
  const opened = tool.waitForEvent('popup')
  await tool.evaluate((cells) => {
    const cameras = Array.from({ length: cells }, (_, n) => ({ name: `${n}`, rtsp_url: 'ws://127.0.0.1:19090/ws-h264' }))
    // The columns are the root of the count, 2 for 4 cells and 3 for 9, so the count has to be a
    // square.
    return api.plugin.service('rtsp-player', 'open-grid', { cameras, cols: Math.sqrt(cells) })
  }, cells)
  const grid = await opened
  const shown = grid.getByRole('listitem')
  await shown.nth(cells - 1).waitFor()
  // Counting starts only when every cell moves, so the time to connect does not lower the share.
  for (const cell of await shown.all()) await expectMoving(cell)
  const before = await picturesOf(grid)
  const since = Date.now()
  await grid.waitForTimeout(watchedSeconds * 1000)
  const after = await picturesOf(grid)
  // The frames due follow from the time that really passed, as a wait can run over. After 10.2
  // seconds 255 are due, and a cell that drew 240 has 94 %.
  const due = ((Date.now() - since) / 1000) * framesPerSecond
  const shares = after.map((count, place) => ((count - (before[place] ?? 0)) / due) * 100)
  figure(`frames drawn in the slowest of ${cells} cells, %`, Math.min(...shares), cells === 4 ? { atLeast: 90 } : undefined)
  await screenshot(grid, `cameras-${cells}`)
  await grid.close()
}

/** The frames come as fast as they can be decoded. */
async function watchLong({ figure, probe }: Stage, tool: Page): Promise<void> {
  const clip = (await readFile(new URL('../../sandbox/people/cameras/clips/front.h264', import.meta.url))).toString('base64')
  await tool.getByRole('list', { name: '카메라' }).getByRole('button', { name: '정문' }).click()
  const player = await playBy(button(tool, '재생').first())
  await expectMoving(player)
  const { heapMiB } = await probe(player)
  // The camera's own pictures would come in between.
  const session_id = new URLSearchParams(new URL(player.url()).hash.split('?')[1]).get('session_id')
  await player.evaluate((session_id) => api.plugin.service('rtsp-player', 'stop', { session_id }), session_id)

  const decode = (frames: number) =>
    player.evaluate(
      async ([clip, frames]) => {
        const watched = globalThis.__player
        const feed: unknown = watched && Reflect.get(watched, 'feed')
        if (!watched || typeof feed !== 'function') throw new Error('No player is there.')
        const bytes = Uint8Array.from(atob(clip), (letter) => letter.charCodeAt(0))
        // The target is a running total and not a number to add: the second call goes on from
        // where the first stopped.
        while (watched.debug().decoded_frames < frames) {
          // Feeds the whole clip again whenever fewer than 50 chunks wait. This keeps the decoder
          // busy without a queue that would itself fill the heap being measured.
          if (watched.debug().decoder_queue < 50) Reflect.apply(feed, watched, [bytes])
          await new Promise((resolve) => setTimeout(resolve, 5))
        }
      },
      [clip, frames] as const,
    )
  await decode(firstFrames)
  // The heap is first read after a minute's worth of frames, so what the player sets up at its
  // start is not counted as growth.
  const first = await heapMiB()
  await decode(manyFrames)
  figure('heap added by 45,000 frames, MiB', (await heapMiB()) - first, { atMost: 5 })
  await player.close()
}

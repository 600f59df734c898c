/*
 * Measures how quickly the label designer redraws a large photo while it is dragged, and how much
 * heap a hundred such moves take. A noisy JPEG is drawn here, chosen through the file dialog and
 * shown in the black-and-white preview. `watchLabel` then runs inside the page and collects
 * latencies in the global `labelDraws`, which the scene reads back after the drags. The watcher
 * has to be in place before the first drag.
 */
import { randomFillSync } from 'node:crypto'
import { mkdtemp, rm, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { Page } from '@playwright/test'
import jpeg from 'jpeg-js'
import { canvasOf, dragOnLabel, openLabelTool } from '../../e2e/devices/label-tool'
import { button } from '../../e2e/support/locators'
import { median } from '../figures'
import type { Scene } from '../scene'

const undoSteps = 100

/** Shades with some noise, which weigh about 3 MB. */
function drawPhoto(): Buffer {
  const [width, height] = [3264, 2448]
  const noise = randomFillSync(Buffer.alloc(width * height))
  const data = Buffer.alloc(width * height * 4, 255)
  for (let pixel = 0; pixel < noise.length; pixel++) {
    // A ramp from 0 to just under 160 across the width, plus up to 51 of noise, so the sum stays
    // below 211 and fits a byte.
    const shade = ((pixel % width) / width) * 160 + (noise[pixel] ?? 0) / 5
    // Writes the three colour bytes and leaves the fourth, alpha, at the 255 it was allocated
    // with.
    data.fill(shade, pixel * 4, pixel * 4 + 3)
  }
  return jpeg.encode({ width, height, data }, 86).data
}

declare global {
  var labelDraws: { movedAt: number; latencies: number[] }
}

/** Notes how long after a move of the pointer the label is drawn anew, with the frame that shows it. */
function watchLabel(canvas: HTMLCanvasElement): void {
  const surface = canvas.getContext('2d')
  if (!surface) return
  const watch = { movedAt: 0, latencies: [] as number[] }
  globalThis.labelDraws = watch
  const noteMove = ({ timeStamp }: PointerEvent) => {
    // Keeps the oldest move not yet drawn. If three moves come before one draw, the latency counts
    // from the first.
    watch.movedAt ||= timeStamp
  }
  addEventListener('pointermove', noteMove, true)
  const draw = surface.drawImage.bind(surface) as (...args: unknown[]) => void
  surface.drawImage = (...args: unknown[]) => {
    draw(...args)
    const { movedAt } = watch
    // Cleared so that a further draw without a new move adds no latency.
    watch.movedAt = 0
    // `timeStamp` and `performance.now()` count from the same origin, so their difference is a
    // duration in milliseconds.
    if (movedAt) requestAnimationFrame(() => void watch.latencies.push(performance.now() - movedAt))
  }
}

async function choosePhoto(designer: Page): Promise<number> {
  const folder = await mkdtemp(join(tmpdir(), 'parlora-labels-'))
  const file = join(folder, 'photo.jpg')
  const photo = drawPhoto()
  await writeFile(file, photo)
  // The wait begins before the click, since a chooser that opened earlier would go unnoticed.
  const chooser = designer.waitForEvent('filechooser')
  await button(designer, '이미지 선택…').click()
  await (await chooser).setFiles(file)
  await button(designer, '이미지 교체…').waitFor()
  // The folder may go only once the button offers to replace the picture, which shows that it has
  // been taken in.
  await rm(folder, { recursive: true })
  return photo.length / 2 ** 20
}

export const scene: Scene = {
  async play({ signIn, probe, figure, screenshot }) {
    const { page: main } = await signIn('한지우', 'desktop')
    const tool = await openLabelTool(main)
    const [opened] = await Promise.all([tool.context().waitForEvent('page'), button(tool, '새 라벨').click()])
    const { page: designer, ...probes } = await probe(opened)
    await designer.setViewportSize({ width: 1920, height: 1200 })
    await designer.goto(new URL('/desktop/#niimbot-editor?w=80&h=50&model=B21', main.url()).href)
    // Going to an address that differs only after the # does not load the page anew; this does.
    await designer.reload()

    await button(designer, '이미지 추가').click()
    figure('photo, MiB', await choosePhoto(designer))
    await button(designer, '흑백 미리보기').click()
    await canvasOf(designer).locator('canvas').evaluate(watchLabel)
    const heap = await probes.heapMiB()
    const whileDragging = await probes.smoothness(async () => {
      // Alternates between two target points around the start, so the drags go back and forth.
      for (let step = 0; step < undoSteps; step++) await dragOnLabel(designer, [40, 25], step % 2 ? [38, 24] : [42, 26])
    })
    // Runs in the page, where `labelDraws` is the global that `watchLabel` set.
    const latencies = await designer.evaluate(() => labelDraws.latencies)
    figure('dithered preview after a move, ms', median(latencies), { atMost: 100 })
    figure('the slowest one, ms', Math.max(...latencies))
    figure('longest task meanwhile, ms', whileDragging.longestTaskMs)
    figure(`heap grown by ${undoSteps} undo steps, MiB`, (await probes.heapMiB()) - heap, { atMost: 20 })
    await screenshot(designer, 'labels')
  },
}

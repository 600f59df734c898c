/*
 * Measures the receipt list after its answer, the memory that handing in photos leaves behind, and
 * the timers of the closed view. One padded picture on disk serves for each hand-in, so its folder
 * goes only after the last. The view stays open through the photos and is left before the final
 * count, which must begin and end with it closed.
 */
import { mkdtemp, rm, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { dirname, join } from 'node:path'
import { button, dialog, openChannel, openTool } from '../../e2e/support/locators'
import { samplePicture } from '../../sandbox/people/receipts/samples'
import type { Scene } from '../scene'

const photos = 50
/**
 * 5 MiB, or 5,242,880 bytes; `Buffer.concat` fills with zeros what the sample does not reach.
 */
const photoBytes = 5 * 2 ** 20

/** The accountant's full list, and a long row of photos handed in. */
export const scene: Scene = {
  async play({ signIn, figure, screenshot }) {
    const { page, ...probes } = await signIn('권나은')
    const open = () => openTool(page, '영수증 관리')
    const leave = () => openChannel(page, /공지사항/)
    const form = dialog(page, '영수증 검토')

    // A sample, with filling behind its end up to the size of a photo.
    const photo = Buffer.concat([samplePicture('coffee')], photoBytes)
    const path = join(await mkdtemp(join(tmpdir(), 'parlora-bench-')), 'photo.png')
    await writeFile(path, photo)
    async function handIn() {
      await button(page, '영수증 추가').click()
      // Waiting for the chooser starts no later than the click, or its event could pass unheard.
      const [chooser] = await Promise.all([page.waitForEvent('filechooser'), page.getByRole('menuitem', { name: '파일 선택' }).click()])
      await chooser.setFiles(path)
      await form.getByText('적격증빙', { exact: true }).waitFor()
      await button(form, '임시저장').click()
      await form.waitFor({ state: 'hidden' })
    }

    const firstRow = { selector: '[aria-label="영수증 목록"] li', text: '₩' }
    figure('100 receipts after their answer, ms', await probes.paintAfterAnswer(/\/receipts\/\?/, open, firstRow))
    await screenshot(page, 'receipts')

    // One photo goes ahead of the baseline, and the loop from 1 to 49 brings the total to 50.
    await handIn()
    const heapAtFirst = await probes.heapMiB()
    const afterPhotos = await probes.leftRunning(async () => {
      for (let handedIn = 1; handedIn < photos; handedIn++) await handIn()
    })
    figure('object addresses left after 50 photos', afterPhotos.objectUrls, { atMost: 0 })
    figure('heap growth over 50 photos, MiB', (await probes.heapMiB()) - heapAtFirst, { atMost: 5 })
    await rm(dirname(path), { recursive: true })

    await leave()
    const left = await probes.leftRunning(async () => {
      await open()
      await button(page, '영수증 추가').waitFor()
      await leave()
    })
    figure('timers and listeners left after closing', left.timers + left.listeners, { atMost: 0 })
  },
}

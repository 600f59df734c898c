/*
 * Times the making of a PDF from fifty large photos, then checks that opening two tools repeatedly
 * leaves nothing running and little heap. The photos are drawn inside the page and dropped on the
 * tool as a real drop would bring them. `weighOpenings` does both checks and takes the probes of
 * the window concerned: the web session for the PDF tool, a desktop session for the library.
 */
import { button, dialog, messageRow, openChannel, openTool } from '../../e2e/support/locators'
import type { Scene } from '../scene'
import type { Probes } from '../stage/probes'

const photoCount = 50

/** Fifty 12-megapixel photos become a PDF, and the library is opened again and again. */
export const scene: Scene = {
  async play({ control, signIn, figure, screenshot }) {
    const web = await signIn('한지우')
    const { page } = web

    await openTool(page, '이미지 → PDF')
    // A DataTransfer cannot be copied out of the page, so the script gets a handle to it and
    // passes that back with the drop event.
    const dataTransfer = await page.evaluateHandle(async (count) => {
      const canvas = new OffscreenCanvas(4000, 3000)
      const context = canvas.getContext('2d')
      for (let n = 0; context && n < 30_000; n++) {
        context.fillStyle = `hsl(${n * 7} 40% ${30 + (n % 50)}%)`
        // 200 columns and 150 rows of 20-pixel squares, 30,000 in all, cover the 4,000 by 3,000
        // canvas exactly.
        context.fillRect((n % 200) * 20, Math.floor(n / 200) * 20, 20, 20)
      }
      const photo = await canvas.convertToBlob({ type: 'image/jpeg', quality: 0.9 })
      const transfer = new DataTransfer()
      // The photo is encoded once and put in fifty files that differ in name only.
      for (let n = 1; n <= count; n++) transfer.items.add(new File([photo], `IMG_${n}.jpg`, { type: photo.type }))
      return transfer
    }, photoCount)
    // The clock runs from the drop until the page count is shown, so it includes reading the files
    // and the click on the button.
    const began = performance.now()
    await page.getByText('이미지를 끌어다 놓거나').dispatchEvent('drop', { dataTransfer })
    await button(page, 'PDF 만들기').click()
    await page.getByText(`${photoCount}페이지`).waitFor({ timeout: 180_000 })
    figure('fifty photos from drop to PDF, s', (performance.now() - began) / 1000, { atMost: 60 })
    await screenshot(page, 'image-to-pdf')

    await weighOpenings('PDF tool', web, async () => {
      await openChannel(page, /공지사항/)
      await openTool(page, '이미지 → PDF')
      await page.getByLabel('파일명').waitFor()
    })

    // The sidebar gives a desktop tool a window of its own; a card opens it in place.
    const desktop = await signIn('한지우', 'desktop')
    await desktop.page.addLocatorHandler(button(desktop.page, '허용'), (allow) => allow.click())
    const jiwoo = await control.actAs('jiwoo.han')
    const { id } = (await jiwoo.ask('POST', '/inventory/items', { kind: 'note', title: '출입 안내' })).body
    // Sharing posts the card in the channel, from where each visit opens the note.
    await jiwoo.ask('POST', `/inventory/items/${id}/share`, { channel: 'product-planning' })
    await weighOpenings('library', desktop, async () => {
      await openChannel(desktop.page, '제품 기획')
      await messageRow(desktop.page, '출입 안내').getByText('열기').click()
      await button(dialog(desktop.page, '메모'), '닫기').click()
    })

    async function weighOpenings(tool: string, probes: Probes, visit: () => Promise<void>) {
      // The first opening is not measured. It also leaves the window as later visits do, so both
      // heap sizes are taken in the same state.
      await visit()
      const heapBefore = await probes.heapMiB()
      const left = await probes.leftRunning(async () => {
        for (let n = 0; n < 20; n++) await visit()
      })
      figure(`${tool}: timers and listeners left by 20 openings`, left.timers + left.listeners, { atMost: 0 })
      figure(`${tool}: heap grown by 20 openings, MiB`, (await probes.heapMiB()) - heapBefore, { atMost: 3 })
    }
  },
}

/*
 * Measures a screen capture from the click until it is shown, then the start of the window with a
 * full gallery. The gallery is filled from within the page by saving that first capture again and
 * again, so the first step has to succeed before the second has anything to copy. The calls that
 * reach the host then tell which files the window has read for its start.
 */
import { button } from '../../e2e/support/locators'
import { openToolWindow } from '../../e2e/tools/ssh-windows'
import type { Scene } from '../scene'

/** As many as the gallery holds. */
const kept = 100

export const scene: Scene = {
  async play({ signIn, probe, control, figure, screenshot }) {
    const main = await signIn('한지우', 'desktop')
    const { page, ...probes } = await probe(await openToolWindow(main.page, '스크린 캡쳐'))
    await button(page, '디스플레이').click()
    const capture = { selector: 'img[alt="전체 화면 2"].max-w-full' }
    figure('capture of 2880 × 1800 shown, ms', await probes.paintAfterInput(() => button(page, '전체 화면 2').click(), capture))

    await page.evaluate(async (count) => {
      const { storage } = api.plugin
      const [first] = await storage.sqlQuery('screen-capture', 'SELECT * FROM captures')
      const picture = await api.capture.readFile(String(first?.file_path))
      // Counts from 1, as the first capture is already there: 99 copies make 100 rows. Each copy
      // is saved as files of its own, so the gallery cannot show one file a hundred times.
      for (let copy = 1; copy < count; copy++) {
        const { filePath, thumbPath } = await api.capture.save({ pngBase64: picture?.pngBase64 ?? '' })
        await storage.sqlRun(
          'screen-capture',
          `INSERT INTO captures (file_path, thumb_path, width, height, mode, source_label, created_at)
           VALUES (?, ?, 2880, 1800, 'display', '전체 화면 2', ?)`,
          [filePath, thumbPath, Date.now()],
        )
      }
    }, kept)

    const filesRead = async () => (await control.host.calls('capture.readFile')).map(({ args: [path] }) => String(path))
    // The copying above has read a file too, so only the calls after this count belong to the
    // reload.
    const before = (await filesRead()).length
    // Matches only once the hundredth entry has a picture, so a gallery that is partly filled does
    // not end the measurement.
    const fullGallery = { selector: `[aria-label="갤러리"]:has(li:nth-child(${kept}) img) img` }
    const shown = await probes.paintAfterNavigation(() => page.reload(), fullGallery)
    figure(`its window with ${kept} of them, ms`, shown, { atMost: 1000 })
    const large = (await filesRead()).slice(before).filter((path) => !path.includes('thumbnails'))
    figure('whole pictures read for it', large.length, { atMost: 0 })
    await screenshot(page, 'captures')
  },
}

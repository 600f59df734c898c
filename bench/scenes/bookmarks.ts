/*
 * Measures the bookmark window while it fills up and once it is full: one import is timed with the
 * frames dropped meanwhile, a second brings the list to its final size, and a reload, a scroll and
 * a typed search follow. The order matters, because the later figures are taken on the list that
 * both imports have built. The links are generated as a bookmark file in HTML, so they pass
 * through the same import as a user's file.
 */
import { bookmarkList, bookmarkSearch, exchangeDialog, importBookmarkFile, openBookmarksWindow } from '../../e2e/library/bookmark-page'
import { median } from '../figures'
import type { Scene } from '../scene'

const icon = `data:image/svg+xml,${encodeURIComponent('<svg xmlns="http://www.w3.org/2000/svg"/>')}`
const link = (n: number) => `<DT><A HREF="https://site${n}.example/" ICON="${icon}" TAGS="현장,자료">점검 기록 ${n}번</A>`

/** In folders of a hundred. */
function bookmarkFile(first: number, count: number): string {
  // The count has to be a multiple of 100. For 250 the length 2.5 is cut to 2 and 50 links are
  // lost, while the import still waits for 250. With first 2000, folder 3 starts at link 2300.
  const folders = Array.from({ length: count / 100 }, (_, folder) => {
    const start = first + folder * 100
    return `<DT><H3>폴더 ${start}</H3><DL>${Array.from({ length: 100 }, (_, n) => link(start + n)).join('\n')}</DL>`
  })
  return `<DL>${folders.join('\n')}</DL>`
}

export const scene: Scene = {
  async play({ signIn, probe, figure, screenshot }) {
    const main = await signIn('한지우', 'desktop')
    const { page, ...probes } = await probe(await openBookmarksWindow(main.page))
    async function importLinks(first: number, count: number) {
      await importBookmarkFile(page, bookmarkFile(first, count))
      // The text names the full count, so an import that adds fewer links ends in a timeout and
      // not in a good figure.
      await exchangeDialog(page).getByText(`✓ ${count} 추가`).waitFor({ timeout: 120_000 })
      await page.keyboard.press('Escape')
    }

    const start = performance.now()
    const whileImporting = await probes.smoothness(() => importLinks(0, 2000))
    figure('import of 2,000, ms', performance.now() - start, { atMost: 15_000 })
    figure('frames dropped meanwhile, %', whileImporting.droppedPercent)
    await importLinks(2000, 3000)

    const card = (text: string) => ({ selector: '[aria-label="북마크 목록"] article', text })
    const shown = await probes.paintAfterNavigation(() => page.reload(), card(''))
    figure('its window with 5,000, ms', shown, { atMost: 1000 })
    await screenshot(page, 'bookmarks')

    const scroll = () =>
      bookmarkList(page).evaluate(async (list) => {
        // One step of 60 pixels per animation frame, 14,400 pixels in all if the list is that
        // long. The jump back to the top leaves the search a list in its first position.
        for (let frame = 0; frame < 240; frame++) {
          list.scrollTop += 60
          await new Promise(requestAnimationFrame)
        }
        list.scrollTop = 0
      })
    figure('frames dropped while scrolling, %', (await probes.smoothness(scroll)).droppedPercent, { atMost: 5 })

    await bookmarkSearch(page).click()
    const keys: number[] = []
    // Each letter is measured alone and the median taken, so one slow key does not decide the
    // figure.
    for (const letter of 'site123') keys.push(await probes.paintAfterInput(() => page.keyboard.press(letter)))
    figure('key in the search, ms', median(keys), { atMost: 50 })
    // With the text selected, the 7 replaces "site123" instead of making it "site1237".
    await bookmarkSearch(page).selectText()
    figure('search after the last key, ms', await probes.paintAfterInput(() => page.keyboard.press('7'), card('점검 기록 7')), {
      atMost: 500,
    })
  },
}

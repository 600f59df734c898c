/*
 * Measures the business card window in two parts: a long list that is scrolled and searched, then
 * a large photo that is opened in the crop editor and cropped by hand. The cards are stored by a
 * colleague before the window opens, so it loads them all at its start. The photo is drawn in the
 * page, written to a temporary file and given to the file chooser, and the editor this opens is
 * what the dragging is measured on.
 */
import { mkdtemp, rm, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { openCardsWindow } from '../../e2e/library/cards-window'
import { button } from '../../e2e/support/locators'
import { median } from '../figures'
import type { Scene } from '../scene'

/** A JPEG of 12 megapixels, in Base64. */
function drawPhoto(): string {
  const canvas = Object.assign(document.createElement('canvas'), { width: 4000, height: 3000 })
  const context = canvas.getContext('2d')
  // Squares of 20 pixels, 200 to a row and 150 rows, just cover 4000 by 3000. Square 201 lies at x
  // 20, y 20. Without a context the loop ends at once and the canvas stays blank.
  for (let n = 0; context && n < 30_000; n++) {
    context.fillStyle = `hsl(${n % 360} 40% ${30 + (n % 50)}%)`
    context.fillRect((n % 200) * 20, Math.floor(n / 200) * 20, 19, 19)
  }
  // Cuts the data URL up to its first comma, since the file is written from bare Base64.
  return canvas.toDataURL('image/jpeg', 0.9).replace(/^.*?,/, '')
}

/** 500 cards scrolled and searched, and a large photo in the crop editor. */
export const scene: Scene = {
  async play({ control, signIn, probe, figure, screenshot }) {
    const harin = await control.actAs('harin.park')
    // Cards 0 to 479 in 40 companies of 12. The window is then awaited with 500 contacts, so the
    // other 20 must come from the sandbox's own data.
    for (let n = 0; n < 480; n++) {
      const value = { name: `거래처 ${n}`, company: `협력사 ${n % 40}`, title: '과장', email: `partner${n}@firm.example` }
      await harin.ask('PUT', `/shared-plugin-data/business-card/card:${n}`, { value })
    }
    const main = await signIn('한지우', 'desktop')
    const page = await openCardsWindow(main.page)
    const probes = await probe(page)
    await page.getByText('연락처 (500)').waitFor({ timeout: 120_000 })

    const scrolling = await probes.smoothness(() =>
      page.getByRole('group', { name: '명함 목록' }).evaluate(async (list) => {
        // The height is read anew on each pass, so a list that grows while it is scrolled is still
        // followed to its end.
        for (let top = 0; top < list.scrollHeight; top += 100) {
          list.scrollTop = top
          await new Promise(requestAnimationFrame)
        }
      }),
    )
    figure('frames dropped through 500 cards, %', scrolling.droppedPercent, { atMost: 5 })
    await page.getByPlaceholder('이름 / 회사 / 이메일…').click()
    const keys: number[] = []
    for (const key of 'partner12') keys.push(await probes.paintAfterInput(() => page.keyboard.type(key)))
    figure('key in the search field, ms', median(keys), { atMost: 50 })

    // From a file: handing the bytes into the page would be measured along.
    const folder = await mkdtemp(join(tmpdir(), 'parlora-bench-'))
    const photo = join(folder, 'card.jpg')
    await writeFile(photo, await page.evaluate(drawPhoto), 'base64')
    // The wait for the chooser is set up before the click; the other way round, the event could
    // pass unnoticed.
    const [chooser] = await Promise.all([page.waitForEvent('filechooser'), button(page, '이미지').click()])
    const shown = await probes.paintAfterStart(() => chooser.setFiles(photo), { selector: 'h2', text: '새 명함 등록' })
    await rm(folder, { recursive: true })
    figure('12-megapixel photo in the editor, ms', shown, { atMost: 1000 })
    // The pointer has to rest on the corner before the button goes down, or the drag would take
    // hold of something else. The 120 steps make it a drag and not a single jump.
    await button(page, '왼쪽 위 모서리').hover()
    await page.mouse.down()
    const dragging = await probes.smoothness(() => page.mouse.move(800, 450, { steps: 120 }))
    await page.mouse.up()
    figure('frames dropped while a corner is dragged, %', dragging.droppedPercent, { atMost: 5 })
    await screenshot(page, 'business-card-editor')
  },
}

/** Draws the photos of the sample cards: `npx tsx sandbox/people/business-cards/draw.ts` after changing one. */
import { readFile } from 'node:fs/promises'
import { chromium } from '@playwright/test'
import { type SampleCard, sampleCards } from './samples'

/**
 * The font is put into the style as a data URL, so a page set from a string can use it without
 * loading any file.
 */
const font = await readFile(new URL('../../../node_modules/pretendard/dist/web/variable/woff2/PretendardVariable.woff2', import.meta.url))
/**
 * The 720 by 450 card is centred in a 960 by 720 viewport, which leaves 120 px at the sides and
 * 135 px above and below for the table and the tilted corners.
 */
const style = `@font-face { font-family: Face; font-weight: 45 920; src: url(data:font/woff2;base64,${font.toString('base64')}) }
  body { margin: 0; height: 100vh; display: grid; place-items: center; font: 26px/42px Face; color: #1c1c1c }
  main { box-sizing: border-box; width: 720px; height: 450px; padding: 36px 56px; background: #fdfcf8 }
  p { margin: 0 } b { font-size: 32px; font-weight: 600 }`
const tables = ['#6b4f3a', '#39424e', '#4c5b4a']

const faceOf = ({ fields }: SampleCard) =>
  [
    `<b>${fields.name}</b>`,
    fields.name_en,
    `${fields.department} ${fields.title}`,
    fields.company,
    `M ${fields.mobile}`,
    `T ${fields.phone}`,
    fields.email,
    fields.url,
    fields.address,
  ]
    .map((line) => `<p>${line}</p>`)
    .join('')

const browser = await chromium.launch({ executablePath: process.env.CHROMIUM ?? '/usr/bin/chromium', args: ['--disable-lcd-text'] })
const page = await browser.newPage({ viewport: { width: 960, height: 720 } })
await page.setContent(`<style>${style}</style><main></main>`)
const card = page.locator('main')
for (const [place, sample] of sampleCards.entries()) {
  // Emptying the style removes the tilt of the card before, since the cut-out below must be taken
  // straight.
  await card.evaluate((main, face) => Object.assign(main, { innerHTML: face, style: '' }), faceOf(sample))
  // Comes after the new text, because text on the page is what starts the loading of the font.
  await page.evaluate('document.fonts.ready')
  if (sample.cutOut) await card.screenshot({ path: sample.cutOut, quality: 50 })
  // Tilts by 3 to 9 degrees, to alternating sides: place 0 gives 3, place 1 gives -4, place 7
  // gives -3.
  const slant = (place % 2 ? -1 : 1) * (3 + (place % 7))
  // Style tags pile up, one for each card; the latest wins because the selectors are equal.
  await page.addStyleTag({ content: `body { background: ${tables[place % tables.length]} }` })
  await card.evaluate((main, rotate) => Object.assign(main.style, { rotate }), `${slant}deg`)
  await page.screenshot({ path: sample.photo, quality: 60 })
}
await browser.close()

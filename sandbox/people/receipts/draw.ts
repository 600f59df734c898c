/** Draws the sample receipts: `npx tsx sandbox/people/receipts/draw.ts` after changing one. */
import { readFile, writeFile } from 'node:fs/promises'
import { chromium } from '@playwright/test'
import { datedSamples, type SampleReceipt, undatedSamples } from './samples'

/**
 * Embedded in the page as base64, so the slips look the same whether or not the machine has this
 * font installed.
 */
const font = await readFile(new URL('../../../node_modules/pretendard/dist/web/variable/woff2/PretendardVariable.woff2', import.meta.url))
const style = `@font-face { font-family: Face; font-weight: 45 920; src: url(data:font/woff2;base64,${font.toString('base64')}) }
  body { margin: 0; padding: 40px; background: #fdfcf8; color: #222; font: 26px/48px Face }
  p { margin: 0; display: flex; gap: 20px } .apart { margin-top: 24px }`

/**
 * The tax and the total are computed from `supply`: 48,000 gives 4,800 and 52,800. Without a `day`
 * the date line is left out entirely.
 */
function slipOf({ vendor, businessNumber, day, item, supply }: SampleReceipt): string {
  const won = (amount: number) => `${amount.toLocaleString('en-US')}원`
  const line = (label: string, value: string, look = '') => `<p class="${look}"><span style="width:140px">${label}</span>${value}</p>`
  return `<style>${style}</style><p>신용카드 매출전표</p>
    ${line('상호', vendor, 'apart')}${line('사업자번호', businessNumber)}${day ? line('거래일자', day) : ''}${line('품목', item)}
    ${line('공급가액', won(supply), 'apart')}${line('부가세', won(supply / 10))}${line('합계', won(supply + supply / 10))}
    <p class="apart">이용해 주셔서 감사합니다</p>`
}

/**
 * Turning LCD text off gives letters grey edges instead of coloured ones.
 */
const browser = await chromium.launch({ executablePath: process.env.CHROMIUM ?? '/usr/bin/chromium', args: ['--disable-lcd-text'] })
/**
 * A screenshot covers just this viewport, so every picture is 460 by 600 and a longer slip would
 * be cut off at the bottom.
 */
const page = await browser.newPage({ viewport: { width: 460, height: 600 } })
for (const sample of [...undatedSamples, ...datedSamples]) {
  await page.setContent(slipOf(sample))
  // Waits for the embedded font; a picture taken earlier could show fallback letters. As a string,
  // the expression runs in the page without TypeScript having to know `document`.
  await page.evaluate('document.fonts.ready')
  await writeFile(new URL(`${sample.file}.png`, import.meta.url), await page.screenshot())
}
await browser.close()

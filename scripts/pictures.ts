/* Takes the pictures of the README from a running company: `npx vite build && npx tsx scripts/pictures.ts`. */
import { type BrowserContext, chromium } from '@playwright/test'
import { signInOnPage } from '../e2e/support/sign-in'
import { startSandbox } from '../sandbox/server/start'
import { findBrowser, headlessShell } from './browser.mjs'

/**
 * The context hands this viewport to each of its pages, so the messenger and all tools are taken
 * at one size.
 */
const size = { width: 1280, height: 800 }
/** Tools, each with a text that stands there once it is filled. */
const tools = [
  ['digital-signage', '성수 1번 화면'],
  ['vision', '서버 이중화와 자동 장애 전환'],
  ['niimbot-printer', '현장 장비 상자'],
  ['rtsp-player', '지하 주차장'],
] as const

/**
 * Opens the tool in a page of its own within the signed-in context and returns the PNG as base64,
 * ready for a data URL.
 */
async function pictureOfTool(context: BrowserContext, address: string, id: string, text: string): Promise<string> {
  const page = await context.newPage()
  await page.goto(`${address}/desktop/#app-window?kind=plugin&arg=${id}`)
  const consent = page.getByRole('button', { name: '허용', exact: true })
  const content = page.getByText(text).first()
  // Either the consent button or the content may come first. `isVisible` doesn't wait, so without
  // this line the consent could be missed.
  await consent.or(content).first().waitFor()
  if (await consent.isVisible()) await consent.click()
  await content.waitFor()
  await content.click()
  await page.waitForLoadState('networkidle')
  const picture = await page.screenshot()
  await page.close()
  return picture.toString('base64')
}

/**
 * Port 0 lets the system pick a free one, which is why addresses below come from
 * `sandbox.address`.
 */
const sandbox = await startSandbox({ port: 0, page: 'dist' })
const browser = await chromium.launch({ executablePath: findBrowser(headlessShell) })
try {
  const context = await browser.newContext({ viewport: size, locale: 'ko-KR', timezoneId: 'Asia/Seoul' })
  const page = await context.newPage()
  await signInOnPage(page, sandbox.address, '한지우', 'desktop')
  await page.getByRole('button', { name: '성수 플래그십 오픈' }).first().click()
  await page.locator('[data-msg-id] img').last().waitFor()
  await page.waitForLoadState('networkidle')
  await page.screenshot({ path: 'docs/messenger.png' })

  const pictures: string[] = []
  // One after another, so the pictures keep the order of `tools`.
  for (const [id, text] of tools) pictures.push(await pictureOfTool(context, sandbox.address, id, text))
  await page.setContent(`<body style="margin:0;padding:16px;display:grid;grid-template-columns:1fr 1fr;gap:16px;background:#e6eaf0">
    ${pictures.map((picture) => `<img style="width:100%;border-radius:8px" src="data:image/png;base64,${picture}">`).join('')}`)
  // Two columns of 616 pixels make each picture 385 high; with gaps and padding the page reaches
  // 818, more than the viewport's 800, hence `fullPage`.
  await page.screenshot({ path: 'docs/tools.png', fullPage: true })
} finally {
  await browser.close()
  await sandbox.stop()
}

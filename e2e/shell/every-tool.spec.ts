import { readFileSync } from 'node:fs'
import type { Page } from '@playwright/test'
import { accessibilityFindings } from '../support/accessibility'
import { button, dialog, openChannel } from '../support/locators'
import { expect, test } from '../support/people'

/** Every tool, by the folders that the shell lists. */
const tools = [...readFileSync('src/shell/plugins/modules.ts', 'utf8').matchAll(/'\.\/([a-z0-9-]+)\/index'/g)].map(([, id]) => id)
const windows = [...tools.map((id) => `kind=plugin&arg=${id}`), 'kind=notifications', 'kind=dm', 'kind=calendar', 'kind=mail']
const views = ['오늘의 업무', '진행 프로젝트', '대기 프로젝트', '제안 프로젝트']

async function settle(page: Page): Promise<void> {
  const consent = button(dialog(page), '허용')
  await page.locator('main, [role="alert"]').or(consent).first().waitFor()
  // The question for consent comes once the grant has been looked up.
  await expect(page.locator('.spinner')).toHaveCount(0)
  if (await consent.isVisible()) await consent.click()
  await expect(page.locator('.spinner')).toHaveCount(0)
}

/** What is wrong with the page as it stands, at each of these widths. */
async function faultsOf(page: Page, widths: readonly number[], failure: RegExp): Promise<string[]> {
  const faults: string[] = []
  for (const width of widths) {
    await page.setViewportSize({ width, height: 844 })
    const broken = page.getByText(failure)
    const found = [...(await broken.allTextContents()), ...(await accessibilityFindings(page))]
    const fits = () => document.documentElement.scrollWidth <= document.documentElement.clientWidth
    await page.waitForFunction(fits, null, { timeout: 3000 }).catch(() => found.push('wider than the window'))
    faults.push(...found.map((fault) => `${width}: ${fault}`))
  }
  return faults
}

const failures = /(표시|불러오)지 못했습니다|오류가 발생했습니다/

for (const [host, name, widths, failure] of [
  ['web', '한지우', [1440, 390], failures],
  // The server refuses a guest what belongs to the company, and the tools say so.
  ['web', '장서율', [1440, 390], /표시하지 못했습니다|오류가 발생했습니다/],
  // The desktop application is wide at any size.
  ['desktop', '강현우', [1440], failures],
] as const) {
  test(`${name} finds nothing broken in any tool, view or list (${host})`, async ({ signIn, signInOnDesktop, address, control }) => {
    test.setTimeout(900_000)
    const page = await (host === 'web' ? signIn(name) : signInOnDesktop(name))
    const faults: Record<string, string[]> = {}
    const look = async (place: string, window: Page) => {
      await settle(window)
      const found = await faultsOf(window, widths, failure)
      if (found.length > 0) faults[place] = found
    }
    if (name !== '장서율') {
      for (const view of views) {
        await page.setViewportSize({ width: 1440, height: 844 })
        await openChannel(page, view)
        await look(view, page)
      }
    }
    for (const place of windows) {
      const window = await page.context().newPage()
      await window.goto(`${address}/${host}/#app-window?${place}`)
      await look(place, window)
      await window.close()
    }
    // A stored value that is not there yet is an answer, too.
    const refused = (await control.requests()).filter(
      ({ status, path }) => (status === 404 && !path.includes('plugin-data/')) || (status ?? 0) >= 500,
    )
    expect({ faults, refused: refused.map(({ method, path, status }) => `${status} ${method} ${path}`) }).toEqual({
      faults: {},
      refused: [],
    })
  })
}

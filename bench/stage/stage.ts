import { join } from 'node:path'
import type { Browser, Page } from '@playwright/test'
import { sidebar } from '../../e2e/support/locators'
import { type Host, signInOnPage } from '../../e2e/support/sign-in'
import type { Aim, Figure } from '../figures'
import { pageProbesScript } from './page-probes'
import { attachProbes, type Probes } from './probes'
import type { RunningSandbox } from './sandbox'

export type Stage = ReturnType<typeof createStage>

interface Run {
  browser: Browser
  sandbox: RunningSandbox
  slowdown: number
  /** Gets what the scene measures. */
  figures: Figure[]
  /** Gets the page's uncaught errors. */
  errors: Error[]
}

/** What a scene is played on. */
export function createStage({ browser, sandbox: { address, control }, slowdown, figures, errors }: Run) {
  const probe = (page: Page): Promise<Probes> => attachProbes(page, slowdown)

  async function newWindow(): Promise<Probes> {
    const context = await browser.newContext({ viewport: { width: 1440, height: 900 }, locale: 'ko-KR', timezoneId: 'Asia/Seoul' })
    context.on('weberror', (event) => errors.push(event.error()))
    await context.addInitScript(pageProbesScript)
    return probe(await context.newPage())
  }

  return {
    address,
    /** Seeds through the sandbox's routes: `(await control.actAs(tag)).ask('POST', …)`. */
    control,
    /** An empty window in a browser profile of its own. */
    newWindow,
    /** The probes for a window that the app has opened. */
    probe,

    /** A window of somebody's own, signed in and looking at the messenger. */
    async signIn(name: string, host?: Host): Promise<Probes> {
      const window = await newWindow()
      await signInOnPage(window.page, address, name, host)
      await sidebar(window.page).waitFor()
      return window
    },

    /** A large seed without the sandbox: all windows of the page's profile get this from such an address. */
    async answer(page: Page, route: RegExp, json: unknown): Promise<void> {
      await page.context().route(route, (request) => request.fulfill({ json }))
    },

    /** A line of the table; its name ends with its unit. */
    figure(name: string, value: number, aim?: Aim): void {
      figures.push({ name, value, aim })
    },

    /** Taken only when `BENCH_SHOTS` names a folder. */
    async screenshot(page: Page, name: string): Promise<void> {
      const folder = process.env.BENCH_SHOTS
      if (folder) await page.screenshot({ path: join(folder, `${name}-${slowdown}x.png`) })
    },
  }
}

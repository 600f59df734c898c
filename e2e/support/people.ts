import { Worker } from 'node:worker_threads'
import { type Browser, type BrowserContext, type BrowserContextOptions, test as base, expect, type Page } from '@playwright/test'
import { controlSandbox, type SandboxControl } from '../../sandbox/server/control'
import { startSandbox } from '../../sandbox/server/start'
import { type Host, signInOnPage } from './sign-in'

export { expect }

/** The phone-sized window of the narrow layout. */
export const phone: BrowserContextOptions = { viewport: { width: 390, height: 844 }, hasTouch: true, isMobile: true }

/** For a job that is walked in both layouts: `for (const [width, options] of layouts)`. */
export const layouts = [
  ['in a wide window', undefined],
  ['on a phone', phone],
] as const

interface World {
  /** The company's server, started afresh for this test. */
  address: string
  /** Trouble for the server, and a look at what it was asked. */
  control: SandboxControl
  /** A browser of their own for somebody, signed in and looking at the messenger. */
  signIn(name: string, options?: BrowserContextOptions): Promise<Page>
  /** The same with the desktop application. */
  signInOnDesktop(name: string): Promise<Page>
  /** An uncaught error in any window fails the test, unless it is announced here; then it must happen. */
  expectPageError(message: RegExp): void
}

/** Everybody is in one of these channels. */
const showsMessenger = (page: Page) =>
  page
    .getByText(/성수 플래그십 오픈|공지사항|인쇄 협력/)
    .first()
    .waitFor()

async function signInAs(browser: Browser, address: string, name: string, host: Host, options?: BrowserContextOptions): Promise<Page> {
  const context = await browser.newContext(options)
  const page = await context.newPage()
  await signInOnPage(page, address, name, host)
  await showsMessenger(page)
  // From here on it hears what others do.
  await expect.poll(() => page.evaluate(() => api.getConnectionState())).toBe('connected')
  return page
}

let hangWatch: Worker | undefined

export const test = base.extend<World & { watched: undefined }>({
  // A test's time limit runs in its own process and never comes where that hangs: a thread then ends it, and the test is tried again.
  watched: [
    // biome-ignore lint/correctness/noEmptyPattern: Playwright reads a fixture's needs from this pattern.
    async ({}, use, { title, timeout }) => {
      hangWatch ??= new Worker(new URL('./hang-watch.mjs', import.meta.url))
      // Whoever debugs a test has no limit.
      if (timeout > 0) hangWatch.postMessage(title)
      await use(undefined)
    },
    { auto: true },
  ],
  // biome-ignore lint/correctness/noEmptyPattern: Playwright reads a fixture's needs from this pattern.
  address: async ({}, use) => {
    const sandbox = await startSandbox({ port: 0, page: process.env.BUILT_PAGE ?? 'dist' })
    await use(sandbox.address)
    await sandbox.stop()
  },
  expectPageError: [
    async ({ browser }, use) => {
      const thrown: string[] = []
      const expected: RegExp[] = []
      const watch = (context: BrowserContext) =>
        context.on('weberror', (event) => thrown.push(event.error().stack || String(event.error())))
      browser.on('context', watch)
      await use((message) => void expected.push(message))
      browser.off('context', watch)
      const unexpected = thrown.filter((error) => !expected.some((message) => message.test(error)))
      expect(unexpected, 'Uncaught errors in the page').toEqual([])
      for (const message of expected) expect(thrown.join('\n')).toMatch(message)
    },
    { auto: true },
  ],
  control: async ({ address }, use) => use(controlSandbox(address)),
  signIn: async ({ browser, address }, use) => {
    const pages: Page[] = []
    await use(async (name, options) => {
      const page = await signInAs(browser, address, name, 'web', options)
      pages.push(page)
      return page
    })
    await Promise.all(pages.map((page) => page.context().close()))
  },
  signInOnDesktop: async ({ browser, address }, use) => {
    const pages: Page[] = []
    await use(async (name) => {
      // Without this permission peers hide their addresses, also those who only watch.
      const page = await signInAs(browser, address, name, 'desktop', { permissions: ['microphone'] })
      pages.push(page)
      return page
    })
    await Promise.all(pages.map((page) => page.context().close()))
  },
})

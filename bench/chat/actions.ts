import { setTimeout as wait } from 'node:timers/promises'
import type { Page } from '@playwright/test'
import { signInOnPage } from '../../e2e/support/sign-in'
import type { SandboxControl } from '../../sandbox/server/control'
import { slugOf } from './company'
import { type ChatData, nextMessages } from './data'

export const messageRow = '[data-msg-id]'

export async function scrollUp(page: Page): Promise<void> {
  await page.mouse.move(900, 400)
  await page.mouse.wheel(0, -120)
}

export type ChatActions = ReturnType<typeof chatActions>

/** What the first of the company's people does and gets; the chat's scene and the adapter take the same steps. */
export function chatActions({ address, control }: { address: string; control: SandboxControl }, data: ChatData) {
  const [viewer, ...colleagues] = data.people
  const channelName = (channel: number) => data.channels[channel]?.name ?? ''
  const writers = new Map<string, Awaited<ReturnType<SandboxControl['actAs']>>>()
  let openChannel = 0

  return {
    /** Signs in on a page of its own and opens the first channel, so that the measured start finds a session but no cached file. */
    async open(page: Page): Promise<void> {
      openChannel = 0
      for (const { id } of colleagues) writers.set(id, await control.actAs(id))
      const login = await page.context().newPage()
      await signInOnPage(login, address, viewer?.name ?? '')
      await login.getByText(channelName(0), { exact: true }).first().click()
      await login.locator(messageRow).first().waitFor()
      // By then the app has saved this channel as the last location.
      await wait(2500)
      const devtools = await login.context().newCDPSession(login)
      await devtools.send('Network.clearBrowserCache')
      await login.close()
      await page.goto(`${address}/web/`)
    },

    async switchTo(page: Page, channel: number): Promise<void> {
      openChannel = channel
      await page.locator(`[title="${channelName(channel)}"]`).click()
    },

    /** Sent evenly over one second; the server takes them in one by one, in their order. */
    async receive(count: number): Promise<void> {
      const start = performance.now()
      let sent: Promise<unknown> = Promise.resolve()
      for (const [i, { author, text }] of nextMessages(data, openChannel, count).entries()) {
        const early = start + (i * 1000) / count - performance.now()
        if (early > 0) await wait(early)
        const writer = writers.get(author) ?? writers.get('p1')
        sent = sent.then(() => writer?.ask('POST', '/messages', { channel: slugOf(openChannel), body: text }))
      }
      await sent
    },
  }
}

/*
 * Extends the shared test with a phone-sized browser context that shows the sandbox's phone page,
 * where the app runs in a frame of its own. The context is closed after the test.
 */
import type { FrameLocator, Page } from '@playwright/test'
import { button } from './locators'
import { test as base, expect, phone } from './people'
import { askProvider, pickCompany } from './sign-in'

export { expect }

export interface PhoneInHand {
  /** The phone itself: its buttons, notices and browser. */
  page: Page
  app: FrameLocator
  signIn(name: string): Promise<void>
}

export const test = base.extend<{ device: PhoneInHand }>({
  device: async ({ browser, address }, use) => {
    const context = await browser.newContext(phone)
    const page = await context.newPage()
    await page.goto(`${address}/phone/`)
    const app = page.frameLocator('#app')
    const signIn = async (name: string) => {
      await pickCompany(app)
      await askProvider(app)
      // The identity provider opens in the phone's browser frame, so the name is pressed there and
      // not in `app`.
      await page.frameLocator('#browser-page').getByRole('button', { name }).click()
      await expect(app.getByRole('button', { name: '공지사항' }).first()).toBeVisible()
    }
    // Nobody is signed in yet at this point; a test calls `signIn` itself.
    await use({ page, app, signIn })
    await context.close()
  },
})

/** Presses a button of the phone, not of its app. */
export const press = (page: Page, name: string) => button(page, name).click()

/*
 * Holds back the channel list during a reload and moves the page's clock by hand, to see the
 * layout appear after five seconds without it.
 */
import { sidebar } from '../support/locators'
import { expect, test } from '../support/people'

test('a slow channel list holds up the layout for five seconds and no longer', async ({ signIn, control }) => {
  const page = await signIn('한지우')
  const list = await control.hold('GET /api/v1/channels')
  // Installed before the reload, so that the timers of the new start run on this clock.
  await page.clock.install()
  await page.reload()
  await list.caught()
  await expect.poll(() => page.evaluate(() => api.getConnectionState())).toBe('connected')
  // After this the clock stands still.
  await page.clock.pauseAt((await page.evaluate(() => Date.now())) + 5000)
  await expect(sidebar(page)).toBeVisible()
})

/*
 * Times a scan of a full office network in the scanner's own window and watches how smoothly that
 * window runs meanwhile. The network is crowded before sign-in, and the scan starts once the
 * subnet is filled in.
 */
import { hostRows, openNetworkTool } from '../../e2e/devices/network-windows'
import { button } from '../../e2e/support/locators'
import { crowdOffice } from '../../sandbox/server/routes/devices/network/switches'
import type { Scene } from '../scene'

/** An office without a free address: each of its 254 hosts is reported with its name, its ports and the progress. */
export const scene: Scene = {
  async play({ signIn, control, probe, figure, screenshot }) {
    await control.turn(crowdOffice)
    const main = await signIn('한지우', 'desktop')
    const { page, ...probes } = await probe(await openNetworkTool(main.page, '네트워크 스캐너'))
    const prefix = page.getByLabel('서브넷 prefix')
    // Both conditions have to hold for the same field; a click before the prefix is there would
    // scan without it.
    await prefix.and(page.locator('[value="192.0.2"]')).waitFor()

    const start = performance.now()
    const whileScanning = await probes.smoothness(async () => {
      await button(page, '스캔').click()
      // The filter button counts the hosts, so 254 in its name means that the last one has been
      // reported.
      await page.getByRole('button', { name: '전체 254' }).waitFor({ timeout: 60_000 })
    })
    figure('scan of 254 hosts, ms', performance.now() - start)
    figure('longest task meanwhile, ms', whileScanning.longestTaskMs, { atMost: 100 })
    figure('frames dropped meanwhile, %', whileScanning.droppedPercent)
    await hostRows(page).nth(5).waitFor()
    await screenshot(page, 'network')
  },
}

/*
 * Ties the report portal to the sandbox: report cards are pointed at its address, and the switches
 * let a test read what it was asked or change how it behaves. Cards are rewritten once, when the
 * routes are set up.
 */
import type { Context } from '../../../context'
import { isFields } from '../../../request-fields'
import { feedPath, feedTokens } from './feeds'
import { portalAddressOf, portalSiteOf } from './home'
import { portalAddress, readPortalRequests, setPortalFeed, setPortalState } from './switches'

/** The portal has no routes on this server. The company's report cards learn its address here. */
export async function routes({ world, onSwitch, introduce }: Context): Promise<void> {
  for (const { cards } of world.messages.values()) {
    // The port is chosen at start, so a seeded card can't hold the address beforehand.
    if (isFields(cards.report)) cards.report = { ...cards.report, portal_base: await portalAddressOf(world) }
  }

  introduce('Portal feed', async () => `${await portalAddressOf(world)}${feedPath}/${feedTokens.busan}`)
  onSwitch(portalAddress, () => portalAddressOf(world))
  onSwitch(readPortalRequests, async () => (await portalSiteOf(world)).requests)
  onSwitch(setPortalState, async ({ state }) => (await portalSiteOf(world)).setState(state))
  onSwitch(setPortalFeed, async ({ token, tasks }) => (await portalSiteOf(world)).setTasks(token, tasks))
}

import { once } from 'node:events'
import { createServer } from 'node:http'
import { perWorld } from '../../../world/per-world'

/** What the portal knows and answers, loaded with its first request. */
export const portalSiteOf = perWorld(async (world) => (await import('./site')).createPortalSite(world))

/** The address of the report portal: a server of its own, as another company's would be. */
export const portalAddressOf = perWorld(async (world): Promise<string> => {
  const server = createServer((request, response) => void portalSiteOf(world).then((site) => site.answer(request, response)))
  world.onEnd(() => server.close().closeAllConnections())
  await once(server.listen(0, '127.0.0.1').unref(), 'listening')
  const address = server.address()
  return `http://127.0.0.1:${typeof address === 'object' && address?.port}`
})

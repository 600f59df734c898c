import type { Context } from '../../../context'
import { consoleRoutes } from './console'
import { signageOf } from './home'
import { playerRoutes } from './player'

/** Digital signage: the console's records, and what each screen plays and reports. */
export function routes(context: Context): void {
  const { introduce, world } = context
  consoleRoutes(context)
  playerRoutes(context)
  introduce('Signage', (address) => `${address}/web/#app-window?kind=plugin&arg=digital-signage`)
  introduce('Signage screen', (address) => `${address}/web/?signage=1`)
  introduce('Pairing code', async () => [...(await signageOf(world)).waiting.keys()].join(', ') || 'used')
}

import type { Context } from '../../../context'
import { consoleRoutes } from './console'
import { signageOf } from './home'
import { playerRoutes } from './player'

/** Digital signage: the console's records, and what each screen plays and reports. */
export function routes(context: Context): void {
  const { introduce, world } = context
  consoleRoutes(context)
  playerRoutes(context)
  introduce(
    'Signage',
    async () => `pairing code of the waiting screen: ${[...(await signageOf(world)).waiting.keys()].join(', ') || 'used'}`,
  )
}

import type { Context } from '../../../context'
import { collectionRoutes, itemRoutes } from './inventory'
import { vaultRoutes } from './vault'

/** What the desktop host keeps of the library and of stored files. No other client asks these routes. */
export function routes(context: Context): void {
  itemRoutes(context)
  collectionRoutes(context)
  vaultRoutes(context)
}

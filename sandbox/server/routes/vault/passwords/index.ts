/*
 * Registers the key, entry, sharing and folder routes over one shared way of reaching the store,
 * and introduces the vaults with their master password.
 */
import type { Context } from '../../../context'
import { perWorld } from '../../../world/per-world'
import { entryRoutes } from './entries'
import { folderRoutes } from './folders'
import { keyRoutes } from './keys'
import type { PasswordStore } from './records'
import { sharingRoutes } from './sharing'

/** The company's password vaults, as the desktop host's `api.password` asks for them. */
export async function routes(context: Context): Promise<void> {
  const storeOf = perWorld(async (world): Promise<PasswordStore> => (await import('./seed')).seedPasswords(world))
  // Handed on as a function, so the world is read at each call instead of once at registration,
  // and seeding waits for the first call.
  const store = () => storeOf(context.world)
  keyRoutes(context, store)
  entryRoutes(context, store)
  sharingRoutes(context, store)
  folderRoutes(context, store)
  context.introduce('Vaults', async () => {
    const { masterPassword } = await import('./seed')
    return `most open with the master password "${masterPassword}"`
  })
}

import { listSecureKeys, secureRead, secureRemove, secureSet } from './secure-store'

/** Before the plugin's id and its own key. */
export const pluginValuePrefix = 'plugin:kv:'
const ownerKey = 'plugin:owner'

/**
 * What plugins keep on this device outlasts an expired session, since its user will come back to their drafts. Whoever else
 * signs in finds none of it. While the owner can't be read, nothing is removed, and nobody else becomes it.
 */
export async function claimPluginValues(userTag: string): Promise<void> {
  const owner = await secureRead(ownerKey)
  if (owner === userTag) return
  if (owner !== undefined) await Promise.all((await listSecureKeys(pluginValuePrefix)).map(secureRemove))
  await secureSet(ownerKey, userTag)
}

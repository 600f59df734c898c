import { UserChangedError } from '~/platform/bridge/errors'
import { currentSession, readIdentity } from '../session-state'
import { listSecureKeys, secureRead, secureRemove, secureSet } from './secure-store'

/** Before the plugin's id and its own key. */
export const pluginValuePrefix = 'plugin:kv:'
/** What the user chose in the settings. */
export const settingsKey = 'app:settings'
const ownerKey = 'plugin:owner'

/** Whose values this window knows to lie here. */
let knownOwner: string | undefined

/**
 * The settings and what plugins keep on this device outlast an expired session, since its user will come back to their
 * drafts. Whoever else signs in finds none of it. While the owner can't be read, nothing is removed, and nobody else becomes it.
 */
export async function claimPluginValues(userTag: string): Promise<void> {
  const owner = await secureRead(ownerKey)
  if (owner !== userTag) {
    if (owner !== undefined) await Promise.all([settingsKey, ...(await listSecureKeys(pluginValuePrefix))].map(secureRemove))
    await secureSet(ownerKey, userTag)
  }
  knownOwner = userTag
}

/**
 * To be awaited before any of these values is read or written. Where the claim has failed at the sign-in, it is made up for
 * here, and while that fails too, nobody reads what may be another user's.
 */
export async function ensureOwnValues(): Promise<void> {
  const userTag = currentSession().identity?.user_tag
  if (!userTag || userTag === knownOwner) return
  const latest = readIdentity(await secureRead('auth:identity'))
  // Somebody has signed in after this window's user, and the values are theirs now.
  if (latest && latest.user_tag !== userTag) throw new UserChangedError()
  await claimPluginValues(userTag)
}

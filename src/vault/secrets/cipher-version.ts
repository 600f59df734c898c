import type { VaultEntry } from '~/platform/bridge/tool-records/passwords'
import { isNotFound, isWithoutItemKey } from '../failure-text'
import { revealEntry } from '../service'

/**
 * How the password of an entry is kept; nothing for an entry without one. Where the host doesn't name the version, a look at
 * the password tells, which leaves an audit record.
 */
export async function cipherVersionOf({ _id, cipherVersion, deletedAt }: VaultEntry): Promise<VaultEntry['cipherVersion']> {
  if (cipherVersion) return cipherVersion
  try {
    const { password, cipher } = await revealEntry(_id)
    return password ? 1 : cipher?.v
  } catch (failure) {
    if (isWithoutItemKey(failure)) return 3
    // Some hosts find nothing that lies in the trash.
    if (isNotFound(failure) && !deletedAt) return undefined
    throw failure
  }
}

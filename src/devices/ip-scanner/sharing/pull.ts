import { sameUserGuard } from '~/foundation/store/user-change'
import { type Fields, fieldsOf } from '~/platform/bridge/json-fields'
import type { MyTag, ScannerSession } from '../session/scanner-session'
import { findDevice } from '../store/database'
import { applySharedDevice, isKnownVersion, makeLocalAgain, storeSubscribers } from './mirror'
import { pushInBackground } from './push'
import { addressOfKey, readSharedDevice, type SharedDevice } from './shared-devices'

/** Answers whether the user's note did not get through last time. It was written after this version, so it stays. */
async function takeOver(entry: SharedDevice, ip: string, myTag: MyTag, askedAt: number): Promise<boolean> {
  const device = await findDevice(ip)
  if (!device || !isKnownVersion(device, entry)) {
    await applySharedDevice(entry, myTag, askedAt)
    return false
  }
  // The user has written since the list was asked for.
  if (device.shared_updated_at !== entry.updated_at) return false
  await storeSubscribers(ip, entry.subscribers, myTag)
  return device.note !== entry.value.note
}

async function pullEntry({ inTurn }: ScannerSession, listed: Fields, myTag: MyTag, askedAt: number): Promise<string | undefined> {
  const ip = addressOfKey(listed.key)
  if (!ip) return undefined
  const entry = readSharedDevice(listed)
  return inTurn.run(ip, async () => {
    if (listed.deleted_at) await makeLocalAgain(ip)
    else if (entry && (await takeOver(entry, ip, myTag, askedAt))) return ip
    return undefined
  })
}

/**
 * Catches up with what colleagues did while nothing was heard of them, and sends what could not be sent then. Rejects when
 * their list could not be read.
 */
export async function pullSharedInventory(session: ScannerSession): Promise<void> {
  const { context, loadInventory } = session
  if (!context.storage.shared) return
  const unsent: string[] = []
  const isSameUser = sameUserGuard()
  const askedAt = Date.now()
  let failure: unknown
  try {
    const myTag = await session.myTag
    for (const listed of await context.storage.shared.list()) {
      if (!isSameUser()) return
      const ip = await pullEntry(session, fieldsOf(listed), myTag, askedAt)
      if (ip) unsent.push(ip)
    }
  } catch (thrown) {
    context.log.warn('shared pull failed', thrown)
    failure = thrown
  }
  await loadInventory()
  for (const ip of unsent) pushInBackground(session, ip)
  if (failure) throw failure
}

import { ApiError, errorMessage } from '~/platform/bridge/errors'
import type { ScannerSession } from '../session/scanner-session'
import { findDevice } from '../store/database'
import { readSubscribers } from '../store/records'
import { applySharedDevice, makeLocalAgain, showStored, storeSharing } from './mirror'
import { readSharedDevice, type SharedDevice, sharedKeyOf, sharedValueOf } from './shared-devices'

const isConflict = (failure: unknown) =>
  (failure instanceof ApiError && failure.status === 409) || errorMessage(failure).includes('HTTP 409')

type PushOutcome =
  | { kind: 'sent' }
  /** A colleague has changed it since, and nothing was written. */
  | { kind: 'overtaken'; latest: SharedDevice }
  /** It has left the shared inventory, and is local again. */
  | { kind: 'withdrawn' }

/**
 * Sends the device as its row stands, if nobody has changed it since the version that the row has, or the user has seen. To be
 * called in the device's turn.
 */
export async function push(session: ScannerSession, ip: string, seenVersion?: string | null): Promise<PushOutcome> {
  const { context } = session
  const store = context.storage.shared
  if (!store) throw new Error('storage.shared 권한 없음')
  const device = await findDevice(ip)
  if (!device) throw new Error(`device row ${ip} not found in local SQLite`)
  try {
    const stored = await store.set(sharedKeyOf(ip), sharedValueOf(device), (seenVersion ?? device.shared_updated_at) || undefined)
    await storeSharing(ip, { ...stored, subscribers: readSubscribers(stored.subscribers) })
    await showStored(session, ip)
    return { kind: 'sent' }
  } catch (failure) {
    context.log.warn('shared.set failed', failure)
    if (!isConflict(failure)) throw failure
  }
  const latest = readSharedDevice(await store.get(sharedKeyOf(ip)))
  if (latest) return { kind: 'overtaken', latest }
  await makeLocalAgain(ip)
  await showStored(session, ip)
  return { kind: 'withdrawn' }
}

/** A colleague's version takes the place of the user's, also of what still waits to be sent. */
export async function takeOver(session: ScannerSession, latest: SharedDevice): Promise<void> {
  const { ip } = latest.value
  session.inTurn.dropWaitingPush(ip)
  await applySharedDevice(latest, await session.myTag)
  await showStored(session, ip)
}

/** After a change to a device that the user shares. Nobody waits for it, and its failure is no news for the user. */
export function pushInBackground(session: ScannerSession, ip: string): void {
  if (!session.getState().devices.get(ip)?.am_i_subscribed) return
  const pushIfShared = async () => {
    // A user who has withdrawn the device meanwhile must not come to share it again.
    if (!(await findDevice(ip))?.am_i_subscribed) return
    const outcome = await push(session, ip)
    if (outcome.kind === 'overtaken') await takeOver(session, outcome.latest)
  }
  session.inTurn.pushLater(ip, pushIfShared).catch((failure) => session.context.log.warn('auto-sync failed', failure))
}

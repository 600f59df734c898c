import { ApiError, errorMessage } from '~/platform/bridge/errors'
import type { ScannerSession } from '../session/scanner-session'
import { findDevice } from '../store/database'
import { readSubscribers } from '../store/records'
import { applySharedDevice, showStored, storeSharing } from './mirror'
import { readSharedDevice, sharedKeyOf, sharedValueOf } from './shared-devices'

const isConflict = (failure: unknown) =>
  (failure instanceof ApiError && failure.status === 409) || errorMessage(failure).includes('HTTP 409')

/** Puts the colleague's version in the place of the user's. */
async function takeLatest(session: ScannerSession, ip: string): Promise<void> {
  const { context, inTurn } = session
  context.log.warn(`shared.set conflict for ${ip}, pulling latest...`)
  inTurn.dropWaitingPush(ip)
  try {
    const latest = readSharedDevice(await context.storage.shared?.get(sharedKeyOf(ip)))
    if (!latest) return
    await applySharedDevice(latest, await session.myTag)
    await showStored(session, ip)
  } catch (failure) {
    context.log.warn(`the latest version of ${ip} could not be pulled`, failure)
  }
}

async function push(session: ScannerSession, ip: string): Promise<void> {
  const { context } = session
  const store = context.storage.shared
  if (!store) throw new Error('storage.shared 권한 없음')
  const device = await findDevice(ip)
  if (!device) throw new Error(`device row ${ip} not found in local SQLite`)
  const stored = await store.set(sharedKeyOf(ip), sharedValueOf(device), device.shared_updated_at ?? undefined).catch(async (failure) => {
    if (isConflict(failure)) {
      await takeLatest(session, ip)
      throw new Error('다른 사용자가 먼저 수정함 — 최신값으로 반영됨')
    }
    context.log.warn('shared.set failed', failure)
    throw failure
  })
  await storeSharing(ip, { ...stored, subscribers: readSubscribers(stored.subscribers) }, await session.myTag)
  await showStored(session, ip)
}

/** Sends the device as it stands when its turn comes. A version that a colleague wrote meanwhile wins. */
export const pushDeviceToShared = (session: ScannerSession, ip: string): Promise<void> => session.inTurn.run(ip, () => push(session, ip))

/** After a change to a device that the user shares. Nobody waits for it, and its failure is no news for the user. */
export function pushInBackground(session: ScannerSession, ip: string): void {
  if (!session.getState().devices.get(ip)?.am_i_subscribed) return
  // A user who has withdrawn the device meanwhile must not come to share it again.
  const pushIfShared = async () => void ((await findDevice(ip))?.am_i_subscribed && (await push(session, ip)))
  session.inTurn.pushLater(ip, pushIfShared).catch((failure) => session.context.log.warn('auto-sync failed', failure))
}

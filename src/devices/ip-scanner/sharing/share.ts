import { errorMessage } from '~/platform/bridge/errors'
import type { ScannerSession } from '../session/scanner-session'
import { database, findDevice, recordSighting } from '../store/database'
import { applySharedDevice, showStored } from './mirror'
import { push } from './push'
import { readSharedDevice, type SharedDevice, sharedKeyOf } from './shared-devices'

/**
 * Shares the device as the user has it, in place of the version that they have seen, if there was one. When a colleague has
 * changed it since, the user chooses again.
 */
export async function shareToInventory(session: ScannerSession, ip: string, seen?: SharedDevice): Promise<void> {
  const { notify, log } = session.context
  try {
    const outcome = await session.inTurn.run(ip, () => push(session, ip, seen?.updated_at))
    if (outcome.kind === 'sent') return void notify(`${ip} 조직 공유 인벤토리에 등록됨`, 'success')
    // Those who shared it have withdrawn it, so there is nothing left to be seen.
    if (outcome.kind === 'withdrawn') return await shareToInventory(session, ip)
    session.setState({ conflict: { ip, existing: outcome.latest } })
    notify('공유 등록 실패: 다른 사용자가 먼저 수정함', 'error')
  } catch (failure) {
    log.error('shareToInventory', failure)
    notify(`공유 등록 실패: ${errorMessage(failure)}`, 'error')
  }
}

/** Shares the device, unless a colleague does so already: then the user chooses between the two versions. */
export async function shareDevice(session: ScannerSession, ip: string): Promise<void> {
  const { context, setState } = session
  const { shared } = context.storage
  if (!shared) return void context.notify('공유 권한이 없습니다 (storage.shared)', 'error')
  try {
    if (!(await findDevice(ip))) await recordSighting({ ip }, Date.now())
    const existing = readSharedDevice(await shared.get(sharedKeyOf(ip)))
    if (existing) setState({ conflict: { ip, existing } })
    else await shareToInventory(session, ip)
  } catch (failure) {
    // Nobody knows what would be overwritten.
    context.notify(`공유 등록 실패: ${errorMessage(failure)}`, 'error')
  }
}

/** Takes the colleague's version over. Nothing is written to the shared store, so the user does not subscribe to it. */
export async function adoptSharedDevice(session: ScannerSession, ip: string, existing: SharedDevice): Promise<void> {
  const { context, inTurn, myTag, loadInventory } = session
  try {
    await inTurn.run(ip, async () => applySharedDevice(existing, await myTag))
    await loadInventory()
    context.notify(`${ip} 기존 공유 정보로 동기화`, 'success')
  } catch (failure) {
    context.notify(`동기화 실패: ${errorMessage(failure)}`, 'error')
  }
}

/** The device stays shared until the store tells that nobody else holds it. */
export async function unshareDevice(session: ScannerSession, ip: string): Promise<void> {
  const { storage, notify, log } = session.context
  const store = storage.shared
  if (!store) return
  try {
    await session.inTurn.run(ip, async () => {
      await store.delete(sharedKeyOf(ip))
      await database.run('UPDATE devices SET am_i_subscribed = 0 WHERE ip = ?', [ip])
    })
    await showStored(session, ip)
    notify(`${ip} 내 공유 해제됨`, 'info')
  } catch (failure) {
    log.warn('unshare failed', failure)
    notify(`공유 해제 실패: ${errorMessage(failure)}`, 'error')
  }
}

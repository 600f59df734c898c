import { shortUserTag } from '~/foundation/people/user-tag'
import type { SharedEntryChange } from '~/platform/bridge/events'
import type { MyTag, ScannerSession } from '../session/scanner-session'
import { findDevice } from '../store/database'
import { readSubscribers } from '../store/records'
import { applySharedDevice, isKnownVersion, makeLocalAgain, storeSubscribers } from './mirror'
import { addressOfKey, readSharedDevice, sharedNoteOf } from './shared-devices'

/** Answers with what the colleague did, or with nothing for a change that can't be read. */
async function applyChange(change: SharedEntryChange, ip: string, myTag: MyTag): Promise<string | undefined> {
  if (change.action === 'delete' || change.deleted) {
    await makeLocalAgain(ip)
    return `${ip} 공유를 완전 해제 (인벤토리에서 제거)`
  }
  if (change.action === 'unsubscribe') {
    const subscribers = readSubscribers(change.subscribers)
    await storeSubscribers(ip, subscribers, myTag)
    return `${ip} 본인 공유 해제 (${subscribers.length}명 남음)`
  }
  const entry = readSharedDevice(change)
  if (!entry) return undefined
  // The echo of the user's own write must not undo what they have typed since.
  if (!isKnownVersion(await findDevice(ip), entry)) await applySharedDevice(entry, myTag)
  if (change.action === 'create') return `${ip} 공유 등록`
  const note = sharedNoteOf(change.value)
  return sharedNoteOf(change.prev_value) === note ? `${ip} 정보 수정` : `${ip} 메모 변경: "${note || '(빈 메모)'}"`
}

/** Takes a change of the shared inventory over, and tells of it unless it is the user's own. */
export async function mergeSharedChange(session: ScannerSession, change: SharedEntryChange): Promise<void> {
  const { context, inTurn, loadInventory } = session
  const ip = addressOfKey(change.key)
  if (!ip) return
  try {
    const myTag = await session.myTag
    const deed = await inTurn.run(ip, () => applyChange(change, ip, myTag))
    if (!deed) return
    await loadInventory()
    if (change.actor_user_tag !== myTag) context.notify(`${shortUserTag(change.actor_user_tag)} 가 ${deed}`, 'info')
  } catch (failure) {
    context.log.warn('shared onChange merge failed', failure)
  }
}

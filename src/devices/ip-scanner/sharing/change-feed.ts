import { shortUserTag } from '~/foundation/people/user-tag'
import type { PluginContext } from '~/foundation/plugins/context'
import type { SharedEntryChange } from '~/platform/bridge/events'
import type { MyTag, ScannerSession } from '../session/scanner-session'
import { findDevice } from '../store/database'
import { readSubscribers } from '../store/records'
import { applySharedDevice, isKnownVersion, makeLocalAgain, storeSubscribers } from './mirror'
import { addressOfKey, readSharedDevice, type SharedDevice, sharedNoteOf } from './shared-devices'

/** The entry after the change. A server may tell only that there was one; nothing when it has gone since. */
async function changedEntry({ storage }: PluginContext, change: SharedEntryChange): Promise<SharedDevice | undefined> {
  if (change.value && change.updated_at) return readSharedDevice(change)
  const entry = await storage.shared?.get(change.key)
  return entry?.deleted_at ? undefined : readSharedDevice(entry)
}

/** Answers with what the colleague did, or with nothing for a change that can't be read. */
async function applyChange(context: PluginContext, change: SharedEntryChange, ip: string, myTag: MyTag): Promise<string | undefined> {
  if (change.action === 'delete' || change.deleted) {
    await makeLocalAgain(ip)
    return `${ip} 공유를 완전 해제 (인벤토리에서 제거)`
  }
  if (change.action === 'unsubscribe') {
    const subscribers = readSubscribers(change.subscribers)
    await storeSubscribers(ip, subscribers, myTag)
    return `${ip} 본인 공유 해제 (${subscribers.length}명 남음)`
  }
  const entry = await changedEntry(context, change)
  if (!entry) return undefined
  const device = await findDevice(ip)
  // The echo of the user's own write must not undo what they have typed since.
  if (!isKnownVersion(device, entry)) await applySharedDevice(entry, myTag)
  if (change.action === 'create') return `${ip} 공유 등록`
  const { note } = entry.value
  return sharedNoteOf(change.prev_value ?? device) === note ? `${ip} 정보 수정` : `${ip} 메모 변경: "${note || '(빈 메모)'}"`
}

/** Takes a change of the shared inventory over, and tells of it unless it is the user's own. */
export async function mergeSharedChange(session: ScannerSession, change: SharedEntryChange): Promise<void> {
  const { context, inTurn, loadInventory } = session
  const ip = addressOfKey(change.key)
  if (!ip) return
  try {
    const myTag = await session.myTag
    const deed = await inTurn.run(ip, () => applyChange(context, change, ip, myTag))
    if (!deed) return
    await loadInventory()
    if (change.actor_user_tag !== myTag) context.notify(`${shortUserTag(change.actor_user_tag)} 가 ${deed}`, 'info')
  } catch (failure) {
    context.log.warn('shared onChange merge failed', failure)
  }
}

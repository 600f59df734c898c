import type { SecretCard } from '~/platform/bridge/card-records'
import type { VaultEntry } from '~/platform/bridge/tool-records/passwords'
import { isWithoutVault, itemKeyOf, wrapItemKeyFor } from '../secrets/item-keys'
import { inVaultTurn, passwordBridge } from '../service'
import { type Recipient, recipientName } from './recipients'

export type CardLevel = 'use' | 'edit'

interface Sharing {
  entry: VaultEntry
  recipients: readonly Recipient[]
  level: CardLevel
  privateKey: CryptoKey | null
  onProgress(text: string): void
  /** Asked before each grant. */
  isWanted(): boolean
}

/** The vault was locked on the way, which takes the form and its error line off the page. */
export class SharingStoppedError extends Error {
  override name = 'SharingStoppedError'
  override message = 'vault 가 잠겨 비밀번호 공유를 멈췄습니다. 카드는 전송되지 않았습니다.'
}

interface SharingOutcome {
  secret: SecretCard
  /** Tags. */
  recipients: string[]
  /** Without a vault they could not be given the entry's key. */
  leftOut: Recipient[]
}

/** Grants the entry to one recipient after the other. A failure ends the run; the grants made until then stay. */
export const shareSecret = (sharing: Sharing): Promise<SharingOutcome> => inVaultTurn(() => grantToAll(sharing))

async function grantToAll({ entry, recipients, level, privateKey, onProgress, isWanted }: Sharing): Promise<SharingOutcome> {
  const itemKey = entry.cipherVersion === 3 ? await ownItemKey(entry, privateKey) : undefined
  const shared: string[] = []
  const leftOut: Recipient[] = []
  for (const [place, recipient] of recipients.entries()) {
    const [principalId, principalLabel] = [recipient.user_tag, recipientName(recipient)]
    onProgress(`공유 중… (${place + 1}/${recipients.length}) ${principalLabel}`)
    const wrappedKey = itemKey && (await keyFor(itemKey, principalId))
    if (itemKey && !wrappedKey) {
      leftOut.push(recipient)
      continue
    }
    if (!isWanted()) throw new SharingStoppedError()
    const grant = { principalType: 'user', principalId, principalLabel, level, expiresAt: null } as const
    await passwordBridge().entries.share(entry._id, { ...grant, ...(wrappedKey && { wrappedKey }) })
    shared.push(principalId)
  }
  if (!isWanted()) throw new SharingStoppedError()
  if (shared.length === 0) throw new Error('받는 사람 모두 금고 미설정 상태라 공유하지 못했습니다')
  const { _id: entry_id, title: entry_title, username } = entry
  return { secret: { entry_id, entry_title, ...(username && { username }), level, expires_at: null }, recipients: shared, leftOut }
}

function ownItemKey({ _id }: VaultEntry, privateKey: CryptoKey | null): Promise<CryptoKey> {
  if (!privateKey) throw new Error('vault 잠금 해제가 필요합니다')
  return itemKeyOf(_id, privateKey, '내 itemKey 추출에 실패했습니다')
}

async function keyFor(itemKey: CryptoKey, tag: string): Promise<string | undefined> {
  try {
    return await wrapItemKeyFor(itemKey, tag)
  } catch (failure) {
    if (isWithoutVault(failure)) return undefined
    throw failure
  }
}

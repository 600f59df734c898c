/*
 * Grants access to a vault entry and says which grants can open its password. For a version 3
 * entry shared with a user, the sharer's own item key is unwrapped and wrapped again for the
 * recipient before the grant is sent; other grants go out without a key. The work runs as one
 * vault turn, and a failure in any step rejects before the entry is shared.
 */
import type { NewVaultPermission } from '~/platform/bridge/namespaces/desktop/passwords'
import type { VaultEntry, VaultLevel } from '~/platform/bridge/tool-records/passwords'
import { isWithoutVault, itemKeyOf, wrapItemKeyFor } from '../../secrets/item-keys'
import { inVaultTurn, passwordBridge } from '../../service'

export const levelTexts: Record<VaultLevel, string> = {
  view: 'view — 메타만 조회',
  use: 'use — 비밀번호 보기/복사',
  edit: 'edit — 비밀번호 수정',
  manage: 'manage — 권한·삭제 가능',
}

export type Principal = Pick<NewVaultPermission, 'principalType' | 'principalId' | 'principalLabel'>

/** Whether a grant can open the password: it needs a key that is wrapped for a user, or a password that the server keeps. */
export function opensPassword({ cipherVersion }: VaultEntry, principalType: Principal['principalType']): boolean {
  // Version 3 opens for users only and version 2 for nobody through a grant. Any other version, a
  // missing one included, opens for every kind of principal.
  return cipherVersion === 3 ? principalType === 'user' : cipherVersion !== 2
}

export const grantEntry = (entry: VaultEntry, grant: NewVaultPermission, privateKey: CryptoKey | null): Promise<void> =>
  inVaultTurn(async () => {
    // Checked when the turn runs, since the form fixes its earliest day when it opens and may have
    // stood open past midnight UTC. An expiry equal to the present moment counts as past.
    if (grant.expiresAt && Date.parse(grant.expiresAt) <= Date.now()) throw new Error('이미 지난 날짜입니다. 더 늦은 만료일을 선택하세요.')
    const hasOwnKey = entry.cipherVersion === 3 && grant.principalType === 'user'
    // False when no key is needed; spreading false adds nothing, so wrappedKey is then absent from
    // the request.
    const wrapped = hasOwnKey && { wrappedKey: await wrapFor(entry, grant, privateKey) }
    await passwordBridge().entries.share(entry._id, { ...grant, ...wrapped })
  })

async function wrapFor(entry: VaultEntry, { principalId, principalLabel }: Principal, privateKey: CryptoKey | null): Promise<string> {
  if (!privateKey) throw new Error('vault 잠금 해제 필요')
  const itemKey = await itemKeyOf(entry._id, privateKey, '내 itemKey 추출 실패')
  try {
    return await wrapItemKeyFor(itemKey, principalId)
  } catch (failure) {
    // Only the missing vault of the recipient gets its own message, with advice on what they must
    // do. Other failures pass through unchanged, so that their cause is not hidden.
    if (!isWithoutVault(failure)) throw failure
    const advice = '상대방이 비밀번호 관리에서 금고를 한 번 설정(또는 잠금 해제)한 뒤 다시 시도하세요.'
    throw new Error(`'${principalLabel}' 님이 아직 비밀번호 금고를 설정하지 않아 공유할 수 없습니다. ${advice}`)
  }
}

import type { VaultEntryBody } from '~/platform/bridge/namespaces/desktop/passwords'
import type { VaultConfig, VaultEntry } from '~/platform/bridge/tool-records/passwords'
import { encryptEnvelopeV2, encryptEnvelopeV3 } from '../../crypto/envelopes'
import { generateItemKey, wrapItemKey } from '../../crypto/key-pairs'
import { isWithoutItemKey } from '../../failure-text'
import { requireInForce } from '../../lock/key-in-force'
import type { VaultKeys } from '../../lock/keys'
import { cipherVersionOf } from '../../secrets/cipher-version'
import { itemKeyOf } from '../../secrets/item-keys'
import { listPermissions } from '../../service'

interface Sealing {
  /** As it is now; null for a new one. */
  entry: VaultEntry | null
  isPersonal: boolean
  keys: VaultKeys
  config: VaultConfig | null
}

type SealedPassword = Pick<VaultEntryBody, 'passwordCipher' | 'keyBox' | 'password'>

const personalStillWorks = '개인 전용 모드로는 저장할 수 있습니다.'

/** Chooses how a new password is kept. It must stay readable for whoever could read the entry before, its owner above all. */
export async function sealPassword(password: string, { entry, isPersonal, keys, config }: Sealing): Promise<SealedPassword> {
  const isOwn = entry?.isOwner !== false
  if (isOwn && isPersonal) return { passwordCipher: await sealForOwner(password, keys.cryptoKey) }
  const hasReaders = entry !== null && entry.cipherVersion !== 2 && (!isOwn || (await mayBeShared(entry)))
  const version = hasReaders ? await cipherVersionOf(entry) : entry?.cipherVersion
  if (version === 1 && hasReaders) return { password }
  if (version !== 3 && !isOwn) throw new Error('소유자만 열 수 있는 항목이라 비밀번호를 바꿀 수 없습니다.')

  const { publicKey, privateKey } = keys
  if (!publicKey || !config?.userId) {
    // The server seals it, as it has done with the old one.
    if (version === 1) return { password }
    throw new Error(`키 쌍을 사용할 수 없어 공유 가능한 항목으로 저장할 수 없습니다. ${personalStillWorks}`)
  }
  if (!privateKey) throw new Error(`개인키를 열 수 없어 저장해도 다시 읽을 수 없습니다. ${personalStillWorks}`)
  const itemKey = hasReaders && version === 3 ? await sharedItemKey(entry, privateKey) : await generateItemKey()
  return {
    passwordCipher: await encryptEnvelopeV3(password, itemKey),
    keyBox: { [config.userId]: await wrapItemKey(itemKey, publicKey) },
  }
}

/** A new key reaches the entry's owner alone. */
const mayBeShared = ({ _id }: VaultEntry): Promise<boolean> =>
  listPermissions(_id).then(
    ({ permissions }) => permissions.length > 0,
    () => true,
  )

async function sealForOwner(password: string, masterKey: CryptoKey | null) {
  if (!masterKey) throw new Error('vault locked')
  // A lock drops what was typed, which a website may have by now.
  await requireInForce(masterKey, '잠그면 입력한 비밀번호가 사라지니, 개인 전용 모드를 끄고 먼저 저장하세요.')
  return encryptEnvelopeV2(password, masterKey)
}

/** The other readers hold the entry's key already, so a new password stays under it. Asking for it leaves an audit record. */
async function sharedItemKey(entry: VaultEntry, privateKey: CryptoKey): Promise<CryptoKey> {
  try {
    return await itemKeyOf(entry._id, privateKey, '내 itemKey 추출 실패')
  } catch (failure) {
    if (entry.isOwner && isWithoutItemKey(failure)) return generateItemKey()
    throw failure
  }
}

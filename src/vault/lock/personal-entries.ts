import type { VaultEntryBody } from '~/platform/bridge/namespaces/desktop/passwords'
import type { VaultEntry, VaultEnvelope } from '~/platform/bridge/tool-records/passwords'
import { decryptEnvelope, encryptEnvelopeV2, encryptEnvelopeV3 } from '../crypto/envelopes'
import { generateItemKey, publicKeyOf, wrapItemKey } from '../crypto/key-pairs'
import { vaultFailureText } from '../failure-text'
import { listEntries, listTrash, revealEntry, saveEntry } from '../service'

interface CarriedPassword {
  /** Under the old master key. */
  cipher: VaultEnvelope
  /** The same password under the entry's own key. */
  carrier: VaultEnvelope
}

interface Move {
  oldKey: CryptoKey
  privateKey: CryptoKey
  userId: string
  /** Puts the new master password into force. */
  rotate(): Promise<void>
  /** The master key that opens the vault afterwards; none when that can't be told. */
  keyInForce(): Promise<CryptoKey | undefined>
}

/** So many entries are on their way at once. */
const batchSize = 8

/**
 * Personal entries are sealed under the master key. While that changes, each has a key of its own, wrapped for its owner, so
 * that it can be read whatever fails on the way.
 */
export async function carryPersonalEntries({ oldKey, privateKey, userId, rotate, keyInForce }: Move): Promise<void> {
  const owner = await publicKeyOf(privateKey)
  const carried = new Map<string, CarriedPassword>()

  async function pickUp(entry: VaultEntry): Promise<void> {
    const { cipher } = await revealEntry(entry._id)
    const password = cipher?.v === 2 ? await decryptEnvelope(cipher, oldKey).catch(() => undefined) : undefined
    // What the old key does not open is lost already, and stays as it is.
    if (!cipher || password === undefined) return
    const itemKey = await generateItemKey()
    const keyBox = { [userId]: await wrapItemKey(itemKey, owner) }
    const carrier = await encryptEnvelopeV3(password, itemKey)
    carried.set(entry._id, { cipher, carrier })
    await saveEntry(entry._id, { ...fieldsOfEntry(entry), passwordCipher: carrier, keyBox })
  }

  /** Another window may have saved the entry since. Its password counts, and needs the new key if it is under the old one. */
  async function putDown(entry: VaultEntry, key: CryptoKey): Promise<void> {
    const { cipher: stored } = await revealEntry(entry._id)
    const known = carried.get(entry._id)
    const isAsCarried = known !== undefined && stored?.data === known.carrier.data
    const sealed = isAsCarried ? known.cipher : stored
    if (sealed?.v !== 2 || (key === oldKey && !isAsCarried)) return
    const password = await decryptEnvelope(sealed, oldKey).catch(() => undefined)
    if (password === undefined) return
    const passwordCipher = key === oldKey ? sealed : await encryptEnvelopeV2(password, key)
    await saveEntry(entry._id, { ...fieldsOfEntry(entry), passwordCipher })
  }

  async function putAllDown(): Promise<void> {
    const key = await keyInForce()
    if (!key || (key === oldKey && carried.size === 0)) return
    const entries = (await ownEntries()).filter((entry) => entry.cipherVersion === 2 || carried.has(entry._id))
    const failed = await inBatches(entries, (entry) => putDown(entry, key))
    if (failed) throw failed.reason
  }

  try {
    const personal = (await ownEntries()).filter(({ cipherVersion }) => cipherVersion === 2)
    const failed = await inBatches(personal, pickUp, { stopsAtFailure: true })
    if (failed) throw new Error(`"${failed.item.title}" 항목을 옮기지 못해 변경을 멈췄습니다: ${vaultFailureText(failed.reason)}`)
    await rotate()
  } finally {
    await putAllDown().catch((failure: unknown) => {
      console.warn('[vault] personal entries keep a key of their own', vaultFailureText(failure))
    })
  }
}

async function ownEntries(): Promise<VaultEntry[]> {
  const entries = [...(await listEntries({ scope: 'mine' })), ...(await listTrash())]
  return entries.filter(({ isOwner }) => isOwner)
}

function fieldsOfEntry(entry: VaultEntry): VaultEntryBody {
  const { title, username, url, memo, tags, favorite, expiresAt, rotationIntervalDays, lastRotatedAt } = entry
  return { title, username, url, memo, tags, favorite, expiresAt, rotationIntervalDays, lastRotatedAt }
}

interface Failed<Item> {
  item: Item
  reason: unknown
}

/** Tells of the first failure, once nothing is under way any more. */
async function inBatches<Item>(
  items: Item[],
  work: (item: Item) => Promise<void>,
  { stopsAtFailure = false } = {},
): Promise<Failed<Item> | undefined> {
  const failed: Failed<Item>[] = []
  for (let at = 0; at < items.length && !(stopsAtFailure && failed.length > 0); at += batchSize) {
    const batch = items.slice(at, at + batchSize)
    await Promise.all(batch.map((item) => work(item).catch((reason: unknown) => void failed.push({ item, reason }))))
  }
  return failed[0]
}

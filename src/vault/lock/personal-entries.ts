import type { VaultEntryBody } from '~/platform/bridge/namespaces/desktop/passwords'
import type { VaultEntry, VaultEnvelope } from '~/platform/bridge/tool-records/passwords'
import { decryptEnvelope, encryptEnvelopeV2, encryptEnvelopeV3 } from '../crypto/envelopes'
import { generateItemKey, publicKeyOf, wrapItemKey } from '../crypto/key-pairs'
import { vaultFailureText } from '../failure-text'
import { listEntries, listTrash, revealEntry, saveEntry } from '../service'

interface PersonalEntry {
  entry: VaultEntry
  /** Under the old master key. */
  cipher: VaultEnvelope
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
  const carried: PersonalEntry[] = []

  async function pickUp(entry: VaultEntry): Promise<void> {
    const { cipher } = await revealEntry(entry._id)
    const password = cipher?.v === 2 ? await decryptEnvelope(cipher, oldKey).catch(() => undefined) : undefined
    // What the old key does not open is lost already, and stays as it is.
    if (!cipher || password === undefined) return
    const itemKey = await generateItemKey()
    const keyBox = { [userId]: await wrapItemKey(itemKey, owner) }
    carried.push({ entry, cipher })
    await saveEntry(entry._id, { ...fieldsOfEntry(entry), passwordCipher: await encryptEnvelopeV3(password, itemKey), keyBox })
  }

  async function putDown({ entry, cipher }: PersonalEntry, key: CryptoKey): Promise<void> {
    const passwordCipher = key === oldKey ? cipher : await encryptEnvelopeV2(await decryptEnvelope(cipher, oldKey), key)
    await saveEntry(entry._id, { ...fieldsOfEntry(entry), passwordCipher })
  }

  try {
    const failed = await inBatches(await ownPersonalEntries(), pickUp, { stopsAtFailure: true })
    if (failed) throw new Error(`"${failed.item.title}" 항목을 옮기지 못해 변경을 멈췄습니다: ${vaultFailureText(failed.reason)}`)
    await rotate()
  } finally {
    const key = carried.length > 0 ? await keyInForce() : undefined
    const failed = key && (await inBatches(carried, (entry) => putDown(entry, key)))
    if (failed) console.warn('[vault] personal entries keep a key of their own', vaultFailureText(failed.reason))
  }
}

async function ownPersonalEntries(): Promise<VaultEntry[]> {
  const entries = [...(await listEntries({ scope: 'mine' })), ...(await listTrash())]
  return entries.filter(({ isOwner, cipherVersion }) => isOwner && cipherVersion === 2)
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

import type { VaultEntry, VaultEnvelope } from '~/platform/bridge/tool-records/passwords'
import { decryptEnvelope, encryptEnvelopeV2 } from '../crypto/envelopes'
import { isNotFound, vaultFailureText } from '../failure-text'
import { cipherVersionOf } from '../secrets/cipher-version'
import { deleteEntry, listEntries, listTrash, restoreEntry } from '../service'
import { keyInForce, requireInForce } from './key-in-force'
import { type EntryOwner, giveOwnKey, isSameSealing, sealAnew } from './seal-anew'

interface CarriedPassword {
  /** Under the old master key. */
  cipher: VaultEnvelope
  /** The same password under the entry's own key. */
  carrier: VaultEnvelope
}

interface Move {
  oldKey: CryptoKey
  newKey: CryptoKey
  owner: EntryOwner
  /** Puts the new master password into force. */
  rotate(): Promise<void>
}

/** So many entries are on their way at once. */
const batchSize = 8

/** Every host lists as many entries when it is asked for them; some list no more. */
const fullPage = 200

/**
 * Personal entries are sealed under the master key. While that changes, each has a key of its own, so that it can be read
 * whatever fails on the way, and whatever other devices do meanwhile. Only what is known to open goes back under a master key.
 */
export async function carryPersonalEntries({ oldKey, newKey, owner, rotate }: Move): Promise<void> {
  const carried = new Map<string, CarriedPassword>()
  /** Taken out of the trash until the change is over. */
  const restored = new Set<string>()
  let hasSentNewKey = false

  /** Some hosts open nothing that lies in the trash. */
  const outOfTrash = (work: (entry: VaultEntry) => Promise<void>) => (entry: VaultEntry) =>
    work(entry).catch(async (failure: unknown) => {
      if (!entry.deletedAt || !isNotFound(failure)) throw failure
      restored.add(entry._id)
      await restoreEntry(entry._id)
      await work({ ...entry, deletedAt: undefined })
    })

  async function pickAllUp(): Promise<void> {
    const pickUp = async (entry: VaultEntry) => {
      if ((await cipherVersionOf(entry)) !== 2) return
      await giveOwnKey(entry._id, oldKey, owner, (cipher, carrier) => void carried.set(entry._id, { cipher, carrier }))
    }
    const failed = await inBatches((await ownEntries()).filter(mayBePersonal), outOfTrash(pickUp), { stopsAtFailure: true })
    if (failed) throw new Error(`"${failed.item.title}" 항목을 옮기지 못해 변경을 멈췄습니다: ${vaultFailureText(failed.reason)}`)
  }

  /** Another device may have saved the entry since. Its password counts, and needs the new key if it is under the old one. */
  async function putDown(entry: VaultEntry, key: CryptoKey): Promise<void> {
    if (!carried.has(entry._id) && (await cipherVersionOf(entry)) !== 2) return
    await sealAnew(entry._id, async (stored) => {
      const known = carried.get(entry._id)
      const isAsCarried = isSameSealing(known?.carrier, stored)
      const sealed = known && isAsCarried ? known.cipher : stored
      if (sealed.v !== 2 || (key === oldKey && !isAsCarried)) return undefined
      if (key === oldKey) return { passwordCipher: sealed }
      const password = await decryptEnvelope(sealed, oldKey).catch(() => undefined)
      return password === undefined ? undefined : { passwordCipher: await encryptEnvelopeV2(password, key) }
    })
  }

  async function putAllDown(): Promise<void> {
    const key = await keyInForce(newKey, oldKey)
    // A new key whose answer was lost may still come into force, and what was put back under the old one would be lost.
    if (!key || (key === oldKey && (hasSentNewKey || carried.size === 0))) return
    // Under the old key, what was not carried stays as it is.
    const entries = (await ownEntries()).filter((entry) => (mayBePersonal(entry) && key === newKey) || carried.has(entry._id))
    const failed = await inBatches(
      entries,
      outOfTrash((entry) => putDown(entry, key)),
    )
    // Another device may have changed the master password once more, and have missed what was on its way here.
    if (!(await keyInForce(key))) await inBatches(entries, ({ _id }) => giveOwnKey(_id, key, owner))
    if (failed) throw failed.reason
  }

  await requireInForce(oldKey)
  try {
    await pickAllUp()
    // Once more for what other devices have saved meanwhile.
    await pickAllUp()
    await requireInForce(oldKey)
    hasSentNewKey = true
    await rotate()
  } finally {
    await putAllDown().catch((failure: unknown) => {
      console.warn('[vault] personal entries keep a key of their own', vaultFailureText(failure))
    })
    const failed = await inBatches([...restored], deleteEntry)
    if (failed) console.warn('[vault] a deleted entry could not go back into the trash', vaultFailureText(failed.reason))
  }
}

/** Only a look at its password tells what an entry is that is listed without a version. */
const mayBePersonal = ({ cipherVersion = 2 }: VaultEntry): boolean => cipherVersion === 2

async function ownEntries(): Promise<VaultEntry[]> {
  const entries = [...(await listAllMine()), ...(await listTrash())]
  return entries.filter(({ isOwner }) => isOwner)
}

/**
 * Fails where the host cuts the list off: the personal entries beyond could never be opened again. Asked for more than it
 * lists, it stops at a round number, or goes back to a smaller page.
 */
async function listAllMine(): Promise<VaultEntry[]> {
  let limit = fullPage
  let entries = await listEntries({ scope: 'mine', limit })
  while (entries.length === limit) {
    const before = limit
    limit *= 2
    entries = await listEntries({ scope: 'mine', limit })
    const { length } = entries
    if (length < before || (length < limit && length % 50 === 0)) {
      const most = Math.max(before, length)
      const advice = `항목이 꼭 ${most}개라면 하나를 추가한 뒤 다시 시도하세요.`
      throw new Error(`항목을 ${most}개까지만 불러올 수 있어, 나머지를 잃지 않도록 변경을 멈췄습니다. ${advice}`)
    }
  }
  return entries
}

interface Failed<Item> {
  item: Item
  reason: unknown
}

/** Tells of the first failure, once nothing is under way any more. */
async function inBatches<Item>(
  items: Item[],
  work: (item: Item) => Promise<unknown>,
  { stopsAtFailure = false } = {},
): Promise<Failed<Item> | undefined> {
  const failed: Failed<Item>[] = []
  for (let at = 0; at < items.length && !(stopsAtFailure && failed.length > 0); at += batchSize) {
    const batch = items.slice(at, at + batchSize)
    await Promise.all(batch.map((item) => work(item).catch((reason: unknown) => void failed.push({ item, reason }))))
  }
  return failed[0]
}

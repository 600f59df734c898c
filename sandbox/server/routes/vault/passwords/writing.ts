/*
 * Applies a client's fields to a stored entry and decides in which of three forms its password is
 * kept. Version 1 is sealed here with the server's key, version 2 is a cipher that only the owner
 * may bring, and version 3 is a cipher with a wrapped key for each holder, by tag.
 */
import { mapOf, textOf as nonEmptyTextOf } from '~/platform/bridge/json-fields'
import { readVaultEnvelope } from '~/platform/bridge/tool-records/passwords'
import type { Person } from '../../../../people/types'
import { Refusal } from '../../../refusal'
import { type Fields, requiredText, textOf, textsOf, timeOf } from '../../../request-fields'
import type { StoredEntry, StoredPassword } from './records'
import { sealText } from './sealing'

const readKeyBox = mapOf(nonEmptyTextOf)

/** Writes what a client sent into an entry; fields that it leaves out stay. */
export function writeEntry(entry: StoredEntry, body: Fields, writer: Person, now: number, serverKey: Buffer): void {
  // Comes before the first assignment because it can throw: a refused password must leave the
  // other fields as they were.
  const password = passwordOf(entry, body, writer, serverKey)
  if ('title' in body) entry.title = requiredText(body, 'title')
  for (const field of ['username', 'url', 'memo'] as const) entry[field] = textOf(body[field]) ?? entry[field]
  if ('tags' in body) entry.tags = textsOf(body.tags).slice(0, 20)
  if (body.favorite === true) entry.favoriteOf.add(writer.tag)
  if (body.favorite === false) entry.favoriteOf.delete(writer.tag)
  if ('expiresAt' in body) entry.expiresAt = textOf(body.expiresAt) ?? null
  // Zero and text that is no number both become null, while '90' becomes 90.
  if ('rotationIntervalDays' in body) entry.rotationIntervalDays = Number(body.rotationIntervalDays) || null
  if (password) {
    entry.password = password
    entry.lastRotatedAt = 'lastRotatedAt' in body ? (timeOf(body.lastRotatedAt) ?? null) : now
  }
}

function passwordOf(entry: StoredEntry, body: Fields, writer: Person, serverKey: Buffer): StoredPassword | undefined {
  const plain = textOf(body.password)
  if (plain !== undefined) return { version: 1, sealed: sealText(1, plain, serverKey) }
  const cipher = readVaultEnvelope(body.passwordCipher)
  // Without any password the caller leaves both the stored one and its rotation time alone.
  if (!cipher) return undefined

  const isOwner = entry.owner === writer.tag
  if (cipher.v === 2) {
    if (!isOwner) throw new Refusal(403, '403: only the owner can seal an entry for themselves')
    return { version: 2, cipher: () => cipher }
  }
  const ownWrap = readKeyBox(body.keyBox)[writer.email]
  if (cipher.v !== 3 || !ownWrap) throw new Refusal(400, '400: no item key for the writer')
  // Whoever holds the key of a shared entry has used it again. Without one the key is a fresh one, which only the owner may bring.
  const known = entry.password?.version === 3 ? entry.password.wraps : undefined
  const keepsKey = known?.has(writer.tag)
  if (!keepsKey && !isOwner) throw new Refusal(409, '409: no item key')
  // A writer who already holds a wrap keeps the other holders' wraps and replaces their own. An
  // owner without one starts an empty map, since the old wraps belong to another key.
  const wraps = new Map(keepsKey ? known : undefined).set(writer.tag, () => ownWrap)
  return { version: 3, cipher: () => cipher, wraps }
}

/*
 * Builds a world's password store from the plans. Entries are made at once, but key pairs and
 * whatever depends on them wait behind functions until somebody asks, as they are slow to make.
 * Vaults come from two places: seeded ones, all under the same master password, and those written
 * by clients, which take precedence. The salts tie the two together, since a seeded master key is
 * derived from the very salt that clients are given.
 */
import { randomBytes } from 'node:crypto'
import { dayMs, hourMs } from '~/foundation/dates/durations'
import type { VaultEnvelope } from '~/platform/bridge/tool-records/passwords'
import { createDice } from '../../../../people/dice'
import { isEmployee } from '../../../company/accounts'
import type { World } from '../../../world/world'
import { type Grant, newId, type PasswordStore, type StoredEntry, type StoredPassword, type VaultKeys } from './records'
import { createVaultKeys, deriveMasterKey, sealText, wrapKey } from './sealing'
import { type EntryPlan, entryPlans, folderPlans, withoutVault } from './seed-plans'

/** Opens every seeded vault. */
export const masterPassword = 'Brevant-vault-1'

/**
 * The master key is kept beside the vault's keys because version 2 passwords are sealed under it.
 */
interface SeededVault {
  masterKey: Buffer
  keys: VaultKeys
}

export function seedPasswords(world: World): PasswordStore {
  const dice = createDice('passwords')
  const now = world.now()
  const salts = new Map<string, string>()
  const seeded = new Map<string, Promise<SeededVault>>()
  const written = new Map<string, VaultKeys>()
  // Made anew for each store, so a version 1 envelope opens only with the store that sealed it.
  const serverKey = randomBytes(32)

  function saltOf(tag: string): string {
    // Drawn at the first request and then kept; a changed salt would lead the same password to a
    // different master key.
    const salt = salts.get(tag) ?? randomBytes(16).toString('base64')
    salts.set(tag, salt)
    return salt
  }
  function isSeeded(tag: string): boolean {
    const person = world.people.get(tag)
    return person !== undefined && isEmployee(person) && !withoutVault.includes(tag)
  }
  async function createVault(tag: string): Promise<SeededVault> {
    const masterKey = await deriveMasterKey(masterPassword, saltOf(tag))
    return { masterKey, keys: await createVaultKeys(masterKey) }
  }
  /** A key pair can take half a second, so each vault is made when it is first needed. */
  function seededVault(tag: string): Promise<SeededVault> {
    // The promise is stored, not its result, so requests that overlap share one vault instead of
    // making two different key pairs.
    const vault = seeded.get(tag) ?? createVault(tag)
    seeded.set(tag, vault)
    return vault
  }
  // Answers without making any keys, unlike keysOf.
  const hasVault = (tag: string) => written.has(tag) || isSeeded(tag)

  function sealed(owner: string, version: 1 | 2 | 3, readers: string[]): StoredPassword {
    const password = `${dice.pick(['Han', 'Seoul', 'Pier', 'Lobby'])}-${dice.between(1000, 9999)}-${dice.pick(['maru', 'byeol', 'noeul', 'bada'])}!`
    if (version === 1) return { version, sealed: sealText(1, password, serverKey) }
    if (version === 2) {
      // Sealed once, as what a client has written: clients tell by it whether a password was changed.
      let cipher: Promise<VaultEnvelope> | undefined
      const seal = async () => sealText(2, password, (await seededVault(owner)).masterKey)
      return { version, cipher: () => (cipher ??= seal()) }
    }
    const itemKey = randomBytes(32)
    const cipher = sealText(3, password, itemKey)
    // The wrapping runs at each call, and OAEP is randomised, so the wrapped text differs every
    // time while the item key inside stays the same.
    const wrapFor = (tag: string) => async () => wrapKey(itemKey, (await seededVault(tag)).keys.publicKey ?? '')
    // Readers without a seeded vault are left out, having no public key to wrap for. The map also
    // merges an owner who is listed again as a reader.
    const wraps = new Map([owner, ...readers].filter(isSeeded).map((tag) => [tag, wrapFor(tag)]))
    return { version, cipher: () => cipher, wraps }
  }

  const folders = new Map(folderPlans.map((folder) => [folder.id, { ...folder }]))

  function entryOf(plan: EntryPlan): StoredEntry {
    const { owner, version = 3, url = '', memo = '', tags = [], rotation, expiresIn } = plan
    const createdAt = now - (plan.age ?? dice.between(40, 300)) * dayMs
    const grants = grantsOf(world, plan, isSeeded, now)
    // Only grants to a person yield a wrapped key. Those who come in through a role or through
    // everyone get none, so revealing a version 3 password answers them with 409.
    const users = grants.flatMap(({ type, principal }) => (type === 'user' ? principal : []))
    const story = plan.story ?? [[0, 'entry.create', owner]]
    return {
      id: plan.id ?? newId('vault-entry'),
      ...{ owner, title: plan.title, username: plan.username, url, memo, tags, grants },
      favoriteOf: new Set(plan.isFavorite ? [owner] : []),
      expiresAt: expiresIn === undefined ? null : new Date(Math.floor(now / dayMs + expiresIn) * dayMs).toISOString(),
      rotationIntervalDays: rotation?.every ?? null,
      lastRotatedAt: rotation ? now - rotation.ago * dayMs : createdAt,
      folderId: plan.folder ?? null,
      viewCount: dice.between(1, 60),
      password: sealed(owner, version, users),
      audit: story.map(([day, action, actor, adminAccess]) => ({
        id: newId('audit'),
        ...{ action, actor, adminAccess },
        at: Math.min(createdAt + day * dayMs + dice.between(0, 8) * hourMs, now - hourMs),
      })),
      ...(plan.deletedAgo !== undefined && { deletedAt: now - plan.deletedAgo * dayMs }),
    }
  }
  // The plans run from newest to oldest. Reversed, they enter the map oldest first, which lets
  // created entries follow at the end and the list route turn the order round.
  const entries = entryPlans
    .filter(({ owner }) => world.people.has(owner))
    .map(entryOf)
    .reverse()

  return {
    hasVault,
    saltOf,
    // What a client has written wins; otherwise a seeded vault is made on demand, and anybody else
    // gets undefined.
    keysOf: async (tag) => written.get(tag) ?? (isSeeded(tag) ? (await seededVault(tag)).keys : undefined),
    setKeys: (tag, keys) => void written.set(tag, keys),
    serverKey,
    entries: new Map(entries.map((entry) => [entry.id, entry])),
    folders,
  }
}

/** An entry whose card stands in a conversation is shared with those in there who have a vault. */
function grantsOf(world: World, { owner, id, grants = [] }: EntryPlan, hasVault: (tag: string) => boolean, now: number): Grant[] {
  // Takes the first message whose card names this entry. The card's content is checked step by
  // step, as it may be missing or of another shape.
  const card = [...world.messages.values()].find(({ cards: { secret } }) => {
    return id !== undefined && typeof secret === 'object' && secret !== null && 'entry_id' in secret && secret.entry_id === id
  })
  // With no card found the channel is looked up as empty text, and without a channel there are no
  // members to share with. The owner needs no grant and is left out.
  const members = [...(world.channels.get(card?.channel ?? '')?.members.keys() ?? [])].filter((tag) => tag !== owner && hasVault(tag))
  return [
    ...members.map((tag): Grant => ({ id: newId('grant'), type: 'user', principal: tag, level: 'use', expiresAt: null })),
    ...grants.map(
      ([type, principal, level, days]): Grant => ({
        id: newId('grant'),
        ...{ type, principal, level },
        expiresAt: days === undefined ? null : now + days * dayMs,
      }),
    ),
  ]
}

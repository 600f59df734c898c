import { dayMs } from '~/foundation/dates/durations'
import { type VaultLevel, vaultLevels } from '~/platform/bridge/tool-records/passwords'
import type { Person } from '../../../../people/types'
import { grantsOf } from '../../../company/rights'
import { Refusal } from '../../../refusal'
import type { World } from '../../../world/world'
import { type AuditAction, type Grant, newId, type PasswordStore, type StoredEntry } from './records'

const trashMs = 30 * dayMs

export const reaches = (level: VaultLevel | undefined, needed: VaultLevel): boolean =>
  level !== undefined && vaultLevels.indexOf(level) >= vaultLevels.indexOf(needed)

export function note(entry: StoredEntry, action: AuditAction, actor: string, at: number): void {
  entry.audit.push({ id: newId('audit'), action, actor, at })
}

/** Who holds no grant of their own any more has no use for the entry's key; its owner keeps it whatever was granted them. */
export function removeGrants(entry: StoredEntry, isOver: (grant: Grant) => boolean): Grant[] {
  const removed = entry.grants.filter(isOver)
  entry.grants = entry.grants.filter((grant) => !isOver(grant))
  for (const { type, principal } of removed) {
    const isLast =
      type === 'user' && principal !== entry.owner && !entry.grants.some((grant) => grant.type === 'user' && grant.principal === principal)
    if (isLast && entry.password?.version === 3) entry.password.wraps.delete(principal)
  }
  return removed
}

/** Ends what time has ended since somebody last asked. */
function catchUp(entry: StoredEntry, now: number): void {
  for (const { expiresAt } of removeGrants(entry, (grant) => grant.expiresAt !== null && grant.expiresAt <= now)) {
    note(entry, 'permission.expire', entry.owner, expiresAt ?? now)
  }
  if (entry.purged || entry.deletedAt === undefined || entry.deletedAt + trashMs > now) return
  entry.purged = true
  entry.password = undefined
  note(entry, 'entry.purge', entry.owner, entry.deletedAt + trashMs)
}

/** The highest of what somebody was granted, by name, by role or with everyone. */
export function levelOf(world: World, entry: StoredEntry, { tag }: Person): VaultLevel | undefined {
  if (entry.owner === tag) return 'manage'
  const roles = grantsOf(world, tag).flatMap(({ assignment, role }) => (assignment.effect === 'allow' ? role.id : []))
  const levels = entry.grants.flatMap(({ type, principal, level }) => {
    const isMeant = type === 'everyone' || (type === 'user' ? principal === tag : roles.includes(principal))
    return isMeant ? level : []
  })
  return vaultLevels.findLast((level) => levels.includes(level))
}

export function standingEntries(world: World, store: PasswordStore): StoredEntry[] {
  for (const entry of store.entries.values()) catchUp(entry, world.now())
  return [...store.entries.values()].filter(({ purged }) => !purged)
}

/** The entry, for somebody who may do this much. In the trash it is there for its owner only. */
export function allowedEntry(world: World, store: PasswordStore, id: string, person: Person, needed: VaultLevel): StoredEntry {
  const entry = store.entries.get(id)
  if (entry) catchUp(entry, world.now())
  const isThere = entry && !entry.purged && (entry.deletedAt === undefined || entry.owner === person.tag)
  if (!isThere) throw new Refusal(404, '404: entry not found')
  if (!reaches(levelOf(world, entry, person), needed)) throw new Refusal(403, '403: insufficient permission')
  return entry
}

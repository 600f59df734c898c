/*
 * Turns stored entries, grants, audit records and people into the records sent to clients. Stored
 * times are numbers in milliseconds and leave as ISO text, and tags gain a display name looked up
 * in the world. An entry's answer depends on who looks: favourite, ownership and level are worked
 * out for the viewer.
 */
import type { VaultAuditRecord, VaultEntry, VaultPermission, VaultUser } from '~/platform/bridge/tool-records/passwords'
import type { Person } from '../../../../people/types'
import { organisationOf } from '../../../company/organisation'
import { isoTime } from '../../../world/iso-time'
import { nameOf } from '../../../world/records'
import type { World } from '../../../world/world'
import { levelOf } from './access'
import type { AuditRecord, Grant, PasswordStore, StoredEntry } from './records'

/**
 * Only null is tested, so null stays null and 0 still gives 1970-01-01T00:00:00.000Z.
 */
const timeOrNull = (time: number | null) => (time === null ? null : new Date(time).toISOString())

export function entryRecord(world: World, entry: StoredEntry, viewer: Person): VaultEntry {
  // Fields are picked by name, so a new field of StoredEntry reaches no client until it is added
  // here. Of the password only the version goes out.
  const { id, owner, title, username, url, memo, tags, expiresAt, rotationIntervalDays, viewCount } = entry
  return {
    _id: id,
    ...{ title, username, url, memo, tags, expiresAt, rotationIntervalDays, viewCount },
    favorite: entry.favoriteOf.has(viewer.tag),
    lastRotatedAt: timeOrNull(entry.lastRotatedAt),
    isOwner: owner === viewer.tag,
    ownerId: owner,
    ownerName: nameOf(world, owner),
    myLevel: levelOf(world, entry, viewer) ?? 'view',
    ...(entry.password && { cipherVersion: entry.password.version }),
    ...(entry.deletedAt !== undefined && { deletedAt: new Date(entry.deletedAt).toISOString() }),
  }
}

function labelOf(world: World, { type, principal }: Grant): string {
  if (type === 'user') return nameOf(world, principal)
  if (type === 'everyone') return '모두'
  // A role that the organisation no longer has is shown by its bare id.
  return [...organisationOf(world).roles.values()].find(({ id }) => id === principal)?.name ?? principal
}

export function permissionRecord(world: World, grant: Grant): VaultPermission {
  return {
    _id: grant.id,
    principalType: grant.type,
    principalId: grant.principal,
    principalLabel: labelOf(world, grant),
    level: grant.level,
    expiresAt: timeOrNull(grant.expiresAt),
  }
}

/**
 * The default keeps meta.adminAccess a boolean for records that leave it out.
 */
export function auditRecord(world: World, { id, action, actor, at, adminAccess = false }: AuditRecord): VaultAuditRecord {
  return { _id: id, action, actorId: actor, actorName: nameOf(world, actor), meta: { adminAccess }, createdAt: isoTime(at) }
}

export function userRecord(world: World, store: PasswordStore, { tag, email }: Person): VaultUser {
  return { user_tag: tag, display_name: nameOf(world, tag), email, hasVault: store.hasVault(tag) }
}

/*
 * Answers the requests about who may see or manage one password entry and what has been done to
 * it, plus lists of the roles and users that a grant can name. A handler takes the person from the
 * request and finds the entry through allowedEntry with the level that the action needs: view to
 * read, manage to change. Grants are changed on the stored entry itself, and each successful
 * change is followed by a note for its audit trail.
 */
import { vaultLevels } from '~/platform/bridge/tool-records/passwords'
import { canSignIn, isPerson } from '../../../company/accounts'
import { organisationOf } from '../../../company/organisation'
import type { Context } from '../../../context'
import { Refusal } from '../../../refusal'
import { fieldsOf, limitOf, oneOf, textOf, timeOf } from '../../../request-fields'
import { canSeePerson } from '../../../world/access'
import { allowedEntry, levelOf, note, reaches, removeGrants } from './access'
import { auditRecord, permissionRecord, userRecord } from './answers'
import { type Grant, newId, type PasswordStore } from './records'

interface Named {
  Params: { id: string; grant: string }
}

const base = '/api/v1/passwords/entries/:id'

/** Grants, whom they can go to, and the record of what happened to an entry. */
export function sharingRoutes({ app, world, asker }: Context, store: () => Promise<PasswordStore>): void {
  // A function, not a list: each request reads the organisation afresh, so a role archived
  // meanwhile is neither offered nor accepted for a new grant.
  const roles = () => [...organisationOf(world).roles.values()].filter(({ archived }) => !archived)

  app.get<Named>(`${base}/permissions`, async (request) => {
    const person = asker(request)
    const entry = allowedEntry(world, await store(), request.params.id, person, 'view')
    // The owner holds no stored grant here. One is made up at manage level without an expiry, so
    // that permissionRecord can shape it like the others.
    const owner = { id: '', type: 'user', principal: entry.owner, level: 'manage', expiresAt: null } satisfies Grant
    return {
      owner: permissionRecord(world, owner),
      permissions: entry.grants.map((grant) => permissionRecord(world, grant)),
      canManage: reaches(levelOf(world, entry, person), 'manage'),
    }
  })

  app.post<Named>(`${base}/permissions`, async (request) => {
    const person = asker(request)
    const entry = allowedEntry(world, await store(), request.params.id, person, 'manage')
    const body = fieldsOf(request.body)
    const type = oneOf(['user', 'role', 'everyone'] as const, body.principalType)
    const level = oneOf(vaultLevels, body.level)
    const principal = textOf(body.principalId) ?? ''
    // A user must exist in the world and a role must be unarchived, while a grant to everyone
    // needs no principal to be looked up.
    const isKnown = type === 'everyone' || (type === 'user' ? world.people.has(principal) : roles().some(({ id }) => id === principal))
    if (!type || !level || !isKnown) throw new Refusal(400, '400: invalid grant')
    const expiresAt = timeOf(body.expiresAt) ?? null
    // The same grant again, as each card of an entry brings it, changes nothing.
    const isSame = (grant: Grant) => grant.type === type && grant.principal === principal && grant.level === level
    // The expiry counts too: the same principal and level with another expiry is added beside the
    // earlier grant and does not replace it.
    if (!entry.grants.some((grant) => isSame(grant) && grant.expiresAt === expiresAt)) {
      entry.grants.push({ id: newId('grant'), type, principal, level, expiresAt })
    }
    const wrapped = textOf(body.wrappedKey)
    // Stands outside the check above, so a repeated grant can still bring a wrapped key. Only
    // version 3 keeps wraps for each person; otherwise the key sent is ignored.
    if (type === 'user' && wrapped && entry.password?.version === 3) entry.password.wraps.set(principal, () => wrapped)
    note(entry, 'permission.grant', person.tag, world.now())
    return {}
  })

  app.delete<Named>(`${base}/permissions/:grant`, async (request) => {
    const person = asker(request)
    const entry = allowedEntry(world, await store(), request.params.id, person, 'manage')
    const removed = removeGrants(entry, ({ id }) => id === request.params.grant)
    if (removed.length === 0) throw new Refusal(404, '404: grant not found')
    note(entry, 'permission.revoke', person.tag, world.now())
    return {}
  })

  app.get<Named>(`${base}/audit`, async (request) => {
    const person = asker(request)
    const vaults = await store()
    const purged = vaults.entries.get(request.params.id)
    // Owners reach the trail of their own purged entry directly. In all other cases allowedEntry
    // decides, at view level.
    const entry = purged?.purged && purged.owner === person.tag ? purged : allowedEntry(world, vaults, request.params.id, person, 'view')
    const records = entry.audit.toReversed().slice(0, limitOf(fieldsOf(request.query).limit, 100))
    return { items: records.map((record) => auditRecord(world, record)) }
  })

  app.get('/api/v1/passwords/roles', async () => ({ roles: roles().map(({ id, name }) => ({ id, label: name })) }))

  app.get('/api/v1/passwords/users', async (request) => {
    const viewer = asker(request)
    const vaults = await store()
    const query = (textOf(fieldsOf(request.query).q) ?? '').trim().toLowerCase()
    const users = [...world.people.values()]
      .filter((person) => canSignIn(person) && isPerson(person) && canSeePerson(world, person, viewer))
      .map((person) => userRecord(world, vaults, person))
      .filter((user) => [user.display_name, user.user_tag, user.email].some((text) => text?.toLowerCase().includes(query)))
    // Cut only after the access checks and the search, so that people hidden from the viewer take
    // up none of the 20 places.
    return { users: users.slice(0, 20) }
  })
}

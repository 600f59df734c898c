/*
 * Serves the routes for the permission catalog, the roles and who holds them. The organisation
 * keeps roles by slug and assignments by their own id, while the role routes address a role by its
 * id; an assignment points to its role by slug. The write handlers change the organisation in
 * place and hand back an audit note. The router checks the key beforehand, restores the
 * organisation if a handler throws, and writes the note to the log afterwards.
 */
import { randomUUID } from 'node:crypto'
import type { AuditNote } from '../../../company/audit'
import { organisationOf } from '../../../company/organisation'
import type { Assignment, Role } from '../../../company/rights'
import type { Context } from '../../../context'
import { Refusal } from '../../../refusal'
import { type Fields, textOf, textsOf } from '../../../request-fields'
import type { World } from '../../../world/world'
import { currentMemberCalled, namingOf } from './fields'
import type { IamRouter } from './router'

/**
 * Archived roles stay in the map, so whatever should see only usable roles has to go through this
 * filter.
 */
const currentRoles = (world: World) => [...organisationOf(world).roles.values()].filter(({ archived }) => !archived)

/**
 * Scans the values instead of using the map's key, because a role is wanted by id as well as by
 * slug. An archived role is answered with 404, just like an unknown one.
 */
function roleWith(world: World, field: 'id' | 'slug', value: unknown): Role {
  const role = currentRoles(world).find((one) => one[field] === value)
  if (!role) throw new Refusal(404, '역할을 찾을 수 없습니다.')
  return role
}

function customRoleCalled(world: World, id: string): Role {
  const role = roleWith(world, 'id', id)
  if (role.system) throw new Refusal(409, '시스템 역할은 바꿀 수 없습니다.')
  return role
}

export function assignmentRecords(world: World) {
  const { assignments, roles, units } = organisationOf(world)
  // An assignment without unitId holds for the whole organisation: its scope_type is 'org' and it
  // has no scope_name.
  return [...assignments.values()].map(({ id, principal, roleSlug, effect, unitId }) => ({
    assignment_id: id,
    principal_type: principal.type,
    principal_id: principal.id,
    role_slug: roleSlug,
    role_name: roles.get(roleSlug)?.name,
    effect,
    scope_type: unitId ? 'team' : 'org',
    scope_name: unitId && units.get(unitId)?.name,
  }))
}

export function assignRole(world: World, principal: Assignment['principal'], roleSlug: unknown): AuditNote {
  const { assignments } = organisationOf(world)
  const role = roleWith(world, 'slug', roleSlug)
  // Only the same role held without a unit counts as a duplicate. Somebody who has it for one team
  // can still be given it for the whole organisation.
  const isHeld = [...assignments.values()].some(
    (held) => held.principal.type === principal.type && held.principal.id === principal.id && held.roleSlug === role.slug && !held.unitId,
  )
  if (isHeld) throw new Refusal(409, '이미 배정된 역할입니다.')
  const id = randomUUID()
  assignments.set(id, { id, principal, roleSlug: role.slug, effect: 'allow' })
  return { action: 'role.assign', target_type: principal.type, target_id: principal.id, note: role.name }
}

export function revokeAssignment(world: World, id: string): AuditNote {
  const { assignments, roles } = organisationOf(world)
  const assignment = assignments.get(id)
  if (!assignment) throw new Refusal(404, '역할 배정을 찾을 수 없습니다.')
  assignments.delete(id)
  // The record was fetched before the deletion, so the note can still say whose role it was.
  const { principal, roleSlug } = assignment
  return { action: 'role.revoke', target_type: principal.type, target_id: principal.id, note: roles.get(roleSlug)?.name }
}

/**
 * Any principal_type other than 'user' is looked up as a group. Users are recorded by tag and
 * groups by slug.
 */
function principalOf(world: World, body: Fields): Assignment['principal'] {
  if (body.principal_type === 'user') return { type: 'user', id: currentMemberCalled(world, body.principal_id).tag }
  const group = organisationOf(world).groups.get(textOf(body.principal_id) ?? '')
  if (!group || group.archived) throw new Refusal(404, '그룹을 찾을 수 없습니다.')
  return { type: 'group', id: group.slug }
}

const noteAbout = ({ slug }: Role, action: string, note: string): AuditNote => ({ action, target_type: 'role', target_id: slug, note })

export function roleRoutes({ read, write }: IamRouter, { world }: Context): void {
  read('/catalog', 'console', () => {
    const { catalog } = organisationOf(world)
    // Entries of one group produce the same key with the same list, so repeats collapse. Groups A,
    // B, A give two keys, with both A entries under the first.
    return { by_group: Object.fromEntries(catalog.map(({ group }) => [group, catalog.filter((entry) => entry.group === group)])) }
  })

  read('/roles', 'console', () => ({ roles: currentRoles(world) }))

  write('POST', '/roles', 'roles.create', ({ body }) => {
    const { roles } = organisationOf(world)
    const role = {
      ...namingOf(body, roles.values()),
      id: randomUUID(),
      system: false,
      archived: false,
      permissions: textsOf(body.permissions),
    }
    // The slug is the key here, so a second role with the same slug would replace the first.
    roles.set(role.slug, role)
    return { audit: noteAbout(role, 'role.create', role.name), answer: { role: { ...role, _id: role.id } } }
  })

  write('PATCH', '/roles/:id', 'roles.edit', ({ param, body }) => {
    const role = customRoleCalled(world, param('id'))
    // The list sent replaces the old one whole; nothing is merged.
    role.permissions = textsOf(body.permissions)
    return { audit: noteAbout(role, 'role.update', `권한 ${role.permissions.length}개`) }
  })

  write('DELETE', '/roles/:id', 'roles.delete', ({ param }) => {
    const { assignments } = organisationOf(world)
    const role = customRoleCalled(world, param('id'))
    role.archived = true
    // Assignments refer to the slug and would otherwise outlive the role. A Map allows the visited
    // entry to be deleted during iteration, so no copy is needed.
    for (const { id, roleSlug } of assignments.values()) if (roleSlug === role.slug) assignments.delete(id)
    return { audit: noteAbout(role, 'role.archive', role.name) }
  })

  read('/assignments', 'console', ({ query }) => ({
    assignments: assignmentRecords(world).filter(({ role_slug }) => !query.role_slug || role_slug === query.role_slug),
  }))

  write('POST', '/assignments', 'roles.assign', ({ body }) => ({ audit: assignRole(world, principalOf(world, body), body.role_slug) }))

  write('DELETE', '/assignments/:id', 'roles.assign', ({ param }) => ({ audit: revokeAssignment(world, param('id')) }))
}

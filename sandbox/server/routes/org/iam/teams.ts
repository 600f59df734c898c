/*
 * Serves the routes that list, create, change, merge and remove organisation units, which are
 * teams or divisions. Handlers find the unit first, refuse archived ones where they change its
 * content, then alter it in place and describe the change in an audit note. Membership lives in
 * each unit's map from tag to role, while the primary unit is kept in the person's personnel file,
 * so joining and merging have to update both. The router undoes a handler's changes if it throws.
 */
import { randomUUID } from 'node:crypto'
import type { AuditNote } from '../../../company/audit'
import { membersOf, organisationOf, personnelFileOf, type Unit, type UnitRole, unitsOf } from '../../../company/organisation'
import type { Context } from '../../../context'
import { Refusal } from '../../../refusal'
import { oneOf, textOf } from '../../../request-fields'
import { nameOf } from '../../../world/records'
import type { World } from '../../../world/world'
import { currentMemberCalled, nameRecord, namingOf } from './fields'
import type { IamRouter } from './router'

const kinds = ['team', 'division'] as const
const previewedMembers = 12

function teamRecord(world: World, unit: Unit) {
  const { id, slug, name, kind, description, color, archived, lead } = unit
  // The count covers all members, while only the first twelve are written out as a preview.
  const members = membersOf(world, unit)
  return {
    ...{ id, slug, name, kind, description, color, archived },
    lead_user_tag: lead ?? '',
    lead_display_name: lead ? nameOf(world, lead) : '',
    department_slug: unit.departmentSlug,
    member_count: members.length,
    members: members.slice(0, previewedMembers).map(({ tag }) => nameRecord(world, tag)),
  }
}

/**
 * Finds archived units too, which reading and deleting rely on. Changes to a unit's content go
 * through currentUnitCalled instead.
 */
function unitCalled(world: World, id: unknown): Unit {
  const unit = organisationOf(world).units.get(textOf(id) ?? '')
  if (!unit) throw new Refusal(404, '팀을 찾을 수 없습니다.')
  return unit
}

function currentUnitCalled(world: World, id: unknown): Unit {
  const unit = unitCalled(world, id)
  if (unit.archived) throw new Refusal(409, '보관된 팀입니다.')
  return unit
}

const noteAbout = ({ slug }: Unit, action: string, note: string): AuditNote => ({ action, target_type: 'team', target_id: slug, note })

/** Somebody's first team is their primary one. */
function join(world: World, unit: Unit, tag: string, role: UnitRole): void {
  // unitsOf is asked before the member is added. If it finds no unit, this one becomes the
  // primary. For somebody who is already a member, the next line just replaces the role.
  personnelFileOf(world, tag).primaryUnitId = (unitsOf(world, tag)[0] ?? unit).id
  unit.members.set(tag, role)
}

/**
 * An empty tag clears the lead. A new lead from outside the unit joins as 'owner', while one who
 * is already a member keeps the present role. The text returned becomes the audit note.
 */
function setLead(world: World, unit: Unit, tag: unknown): string {
  const title = unit.kind === 'division' ? '본부장' : '팀장'
  unit.lead = tag ? currentMemberCalled(world, tag).tag : null
  if (!unit.lead) return `${title} 해제`
  if (!unit.members.has(unit.lead)) join(world, unit, unit.lead, 'owner')
  return `${title}: ${nameOf(world, unit.lead)}`
}

function setKind(unit: Unit, given: unknown): string {
  const kind = oneOf(kinds, given)
  if (!kind) throw new Refusal(400, '조직 단위는 팀 또는 본부여야 합니다.')
  unit.kind = kind
  return kind === 'division' ? '본부로 전환' : '팀으로 전환'
}

/** The merged unit keeps its list of members, as its history. */
function merge(world: World, unit: Unit, target: Unit): void {
  // The target's own members keep the role they have there, so an 'admin' of the merged unit who
  // is a 'guest' in the target stays a 'guest'. Among the newcomers an 'owner' becomes a 'member';
  // other roles carry over.
  for (const [tag, role] of unit.members) {
    if (unitsOf(world, tag)[0] === unit) personnelFileOf(world, tag).primaryUnitId = target.id
    if (!target.members.has(tag)) target.members.set(tag, role === 'owner' ? 'member' : role)
  }
  // Units directly below the merged one move under the target. If the target is itself one of
  // them, it takes the merged unit's parent, as it would otherwise become its own parent: with A
  // under P, merging A into its child B puts B under P.
  for (const below of organisationOf(world).units.values()) {
    if (below.parentId === unit.id) below.parentId = below === target ? unit.parentId : target.id
  }
  unit.archived = true
}

export function teamRoutes({ read, write }: IamRouter, { world }: Context): void {
  read('/teams', 'colleagues', ({ query }) => ({
    teams: [...organisationOf(world).units.values()]
      .filter((unit) => query.include_archived || !unit.archived)
      .map((unit) => teamRecord(world, unit)),
  }))

  read('/teams/:unit', 'colleagues', ({ param }) => {
    const unit = unitCalled(world, param('unit'))
    // Unlike the preview in the team record, this list is complete and carries each member's role
    // in the unit.
    const members = membersOf(world, unit).map(({ tag }) => ({ ...nameRecord(world, tag), role: unit.members.get(tag) }))
    return { team: teamRecord(world, unit), members }
  })

  write('POST', '/teams', 'teams.create', ({ body }) => {
    const { units } = organisationOf(world)
    // A new unit starts without parent, lead or members, and an unknown kind falls back to 'team'.
    const unit: Unit = {
      ...namingOf(body, units.values()),
      id: randomUUID(),
      kind: oneOf(kinds, body.kind) ?? 'team',
      parentId: null,
      lead: null,
      members: new Map(),
      archived: false,
    }
    units.set(unit.id, unit)
    return { audit: noteAbout(unit, 'team.create', unit.name), answer: { team: teamRecord(world, unit) } }
  })

  write('PATCH', '/teams/:unit', 'teams.edit', ({ param, body }) => {
    const unit = currentUnitCalled(world, param('unit'))
    // The presence of the field decides, not its value, so a null lead_user_tag removes the lead.
    // Without the field, a valid kind is required.
    const note = 'lead_user_tag' in body ? setLead(world, unit, body.lead_user_tag) : setKind(unit, body.kind)
    return { audit: noteAbout(unit, 'team.update', note) }
  })

  write('DELETE', '/teams/:unit', 'teams.delete', ({ param, query }) => {
    // Archived units are accepted here, so one that was archived earlier can still be removed for
    // good with "hard".
    const unit = unitCalled(world, param('unit'))
    unit.archived = true
    if (query.hard) organisationOf(world).units.delete(unit.id)
    return { audit: noteAbout(unit, query.hard ? 'team.delete' : 'team.archive', unit.name) }
  })

  write('POST', '/teams/:unit/members', 'teams.member.manage', ({ param, body }) => {
    const unit = currentUnitCalled(world, param('unit'))
    const { tag } = currentMemberCalled(world, body.user_tag)
    // Whatever is not one of these three becomes 'member', including a missing role.
    const role = oneOf(['owner', 'admin', 'guest'], body.role) ?? 'member'
    join(world, unit, tag, role)
    return { audit: noteAbout(unit, 'team.member.set', `${nameOf(world, tag)} (${role})`) }
  })

  write('DELETE', '/teams/:unit/members/:tag', 'teams.member.manage', ({ param }) => {
    const unit = currentUnitCalled(world, param('unit'))
    if (!unit.members.delete(param('tag'))) throw new Refusal(404, '팀 멤버가 아닙니다.')
    return { audit: noteAbout(unit, 'team.member.remove', nameOf(world, param('tag'))) }
  })

  // It changes two units, so a key for one of them is not enough.
  write('POST', '/teams/:id/merge', 'teams.edit', ({ param, body }) => {
    // The path names its step ":id", so the router's check finds no "unit" parameter and asks for
    // the key without a unit.
    const unit = currentUnitCalled(world, param('id'))
    const target = currentUnitCalled(world, body.target_team_id)
    // Merging a unit into itself would do nothing but archive it.
    if (unit === target) throw new Refusal(400, '같은 팀에는 통폐합할 수 없습니다.')
    // Counted before the merge, and including people who already belong to the target.
    const moved = membersOf(world, unit).length
    merge(world, unit, target)
    return { audit: noteAbout(unit, 'team.archive', `"${target.name}"에 통폐합, 멤버 ${moved}명 이동`), answer: { moved_members: moved } }
  })
}

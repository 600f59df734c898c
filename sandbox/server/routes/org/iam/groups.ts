/*
 * Lets console users read groups and lets those with the right permission create, edit, archive
 * and fill them. A group with a rule is dynamic and its members follow from the rule; one without
 * is static and keeps a set of tags. Groups are stored by slug but addressed by id in the routes,
 * so each handler first goes through a finder that also refuses the kinds of group it must not
 * touch. Writes change the organisation in place and hand back a note for the audit log.
 */
import { randomUUID } from 'node:crypto'
import type { AuditNote } from '../../../company/audit'
import { type Group, matchesRule, membersOfGroup, type RuleClause, ruleFields } from '../../../company/groups'
import { organisationOf } from '../../../company/organisation'
import type { Context } from '../../../context'
import { Refusal } from '../../../refusal'
import { fieldsOf, oneOf, textOf, textsOf } from '../../../request-fields'
import { nameOf } from '../../../world/records'
import type { World } from '../../../world/world'
import { currentMemberCalled, nameRecord, namingOf } from './fields'
import type { IamRouter } from './router'

function groupRecord(world: World, group: Group) {
  const { slug, name, description, system, archived, rule } = group
  return {
    ...{ slug, name, description, system, archived },
    type: rule ? 'dynamic' : 'static',
    dynamic_rule: rule && { all_of: rule },
    member_count: membersOfGroup(world, group).length,
  }
}

/**
 * Anything other than a list under all_of reads as no clauses at all, while a clause with an
 * unknown field or operator is refused with 400. Whether an empty rule is acceptable is left to
 * the caller.
 */
function readRule(given: unknown): RuleClause[] {
  const clauses = fieldsOf(given).all_of
  return (Array.isArray(clauses) ? clauses : []).map(fieldsOf).map((clause) => {
    const field = oneOf(ruleFields, clause.field)
    const op = oneOf(['eq', 'in'], clause.op)
    if (!field || !op) throw new Refusal(400, '규칙의 조건을 읽을 수 없습니다.')
    // A single text stays a text and anything else is read as a list of texts, so an 'in' clause
    // may also carry one plain value such as 'Sales'.
    return { field, op, value: textOf(clause.value) ?? textsOf(clause.value) }
  })
}

function requiredRule(given: unknown): RuleClause[] {
  const rule = readRule(given)
  if (rule.length === 0) throw new Refusal(400, '동적 그룹은 조건이 필요합니다.')
  return rule
}

/**
 * Scans the values because the map is keyed by slug. Archived groups are found too.
 */
function groupCalled(world: World, id: string): Group {
  const group = [...organisationOf(world).groups.values()].find((one) => one.id === id)
  if (!group) throw new Refusal(404, '그룹을 찾을 수 없습니다.')
  return group
}

function customGroupCalled(world: World, id: string): Group {
  const group = groupCalled(world, id)
  if (group.system) throw new Refusal(409, '시스템 그룹은 바꿀 수 없습니다.')
  return group
}

/**
 * The finders build on one another: the group must exist (404), must not be a system group (409),
 * and must have no rule (409), since a hand-picked member would contradict the rule.
 */
function staticGroupCalled(world: World, id: string): Group {
  const group = customGroupCalled(world, id)
  if (group.rule) throw new Refusal(409, '동적 그룹의 멤버는 규칙으로 정해집니다.')
  return group
}

const noteAbout = ({ slug }: Group, action: string, note: string): AuditNote => ({ action, target_type: 'group', target_id: slug, note })

export function groupRoutes({ read, write }: IamRouter, { world }: Context): void {
  read('/groups', 'console', ({ query }) => ({
    groups: [...organisationOf(world).groups.values()]
      .filter((group) => query.include_archived || !group.archived)
      .map((group) => ({ id: group.id, ...groupRecord(world, group) })),
  }))

  read('/groups/:id', 'console', ({ param }) => {
    const group = groupCalled(world, param('id'))
    return { group: groupRecord(world, group), members: membersOfGroup(world, group).map(({ tag }) => nameRecord(world, tag)) }
  })

  // Counts whom a rule would match without storing anything, hence the empty audit list. It uses
  // readRule, so a rule that has no clauses yet gets a count and not a refusal.
  write('POST', '/groups/preview', 'groups.create', ({ body }) => {
    const rule = readRule(body.dynamic_rule)
    return { audit: [], answer: { count: [...world.people.values()].filter((person) => matchesRule(world, person, rule)).length } }
  })

  write('POST', '/groups', 'groups.create', ({ body }) => {
    const { groups } = organisationOf(world)
    const group: Group = {
      ...namingOf(body, groups.values()),
      id: randomUUID(),
      system: false,
      archived: false,
      rule: body.type === 'dynamic' ? requiredRule(body.dynamic_rule) : null,
      members: new Set(),
    }
    // Stored only once naming and rule have been read, so a refusal in either leaves no half-made
    // group behind.
    groups.set(group.slug, group)
    return { audit: noteAbout(group, 'group.create', group.name), answer: { group: groupRecord(world, group) } }
  })

  write('PATCH', '/groups/:id', 'groups.edit', ({ param, body }) => {
    const group = customGroupCalled(world, param('id'))
    // A blank name keeps the old one, but an empty description is taken as given and clears the
    // text.
    group.name = textOf(body.name)?.trim() || group.name
    group.description = textOf(body.description) ?? group.description
    // A static group ignores a rule sent here, so an edit never turns one type into the other.
    if (group.rule && body.dynamic_rule) group.rule = requiredRule(body.dynamic_rule)
    return { audit: noteAbout(group, 'group.update', group.name) }
  })

  write('DELETE', '/groups/:id', 'groups.delete', ({ param, query }) => {
    const { groups, assignments } = organisationOf(world)
    const group = customGroupCalled(world, param('id'))
    group.archived = true
    // Assignments name a group by its slug, not its id. They go even when the group is merely
    // archived, so its members lose the roles it gave them. Deleting from a Map while looping over
    // it is well defined in JavaScript.
    for (const { id, principal } of assignments.values()) {
      if (principal.type === 'group' && principal.id === group.slug) assignments.delete(id)
    }
    // Without hard the archived group stays in the map and its slug stays taken; with it the slug
    // becomes free again.
    if (query.hard) groups.delete(group.slug)
    return { audit: noteAbout(group, 'group.delete', group.name) }
  })

  write('POST', '/groups/:id/members', 'groups.member.manage', ({ param, body }) => {
    const group = staticGroupCalled(world, param('id'))
    const { tag } = currentMemberCalled(world, body.user_tag)
    group.members.add(tag)
    return { audit: noteAbout(group, 'group.member.add', nameOf(world, tag)) }
  })

  write('DELETE', '/groups/:id/members/:tag', 'groups.member.manage', ({ param }) => {
    const group = staticGroupCalled(world, param('id'))
    // Set.delete tells whether the tag was there, which gives the 404. The person is not looked
    // up, so somebody who has left can still be taken out.
    if (!group.members.delete(param('tag'))) throw new Refusal(404, '그룹 멤버가 아닙니다.')
    return { audit: noteAbout(group, 'group.member.remove', nameOf(world, param('tag'))) }
  })
}

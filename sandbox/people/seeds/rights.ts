/*
 * Sets up who may do what at the start: the catalog of permissions, the roles that bundle them,
 * the groups, and the grants that tie a role to a person or a group. `seedRights` turns each
 * person's `firstRoles` into grants and adds some fixed ones. Roles and groups are keyed by slug,
 * which is also how a grant refers to them, and grants are keyed by their id.
 */
import type { Group } from '../../server/company/groups'
import type { Organisation } from '../../server/company/organisation'
import type { Assignment, Role } from '../../server/company/rights'
import type { Person } from '../types'
import { seedCatalog } from './permission-catalog'

function role(slug: string, name: string, description: string, permissions: string[], system = false): Role {
  return { id: `role-${slug}`, slug, name, description, permissions, system, archived: false }
}

/**
 * Made by a function, as the groups are, so that each organisation gets objects of its own to
 * change. `*` and `channels.*` are patterns, not keys of the catalog.
 */
const createRoles = (): Role[] => [
  role('super-admin', '최고 관리자', '모든 권한을 가집니다.', ['*'], true),
  role('member', '일반 구성원', '모든 직원의 기본 권한입니다.', ['channels.create', 'messaging.send', 'plugins.use'], true),
  role('people-desk', '구성원 담당', '새 구성원을 초대하고 팀에 배정합니다.', [
    'menu.org-admin.view',
    'members.invite',
    'members.edit',
    'teams.member.manage',
  ]),
  role('team-keeper', '팀 운영자', '맡은 팀의 멤버를 관리합니다.', ['teams.member.manage']),
  role('channel-keeper', '채널 운영자', '채널에 관한 모든 일을 합니다.', ['channels.*']),
  role('announcer', '공지 담당', '', ['messaging.broadcast']),
]

/**
 * A group has either a rule or listed members here: `more` replaces the null rule or the empty
 * set.
 */
function group(slug: string, name: string, description: string, more: Partial<Group>): Group {
  return { id: `group-${slug}`, slug, name, description, system: false, archived: false, rule: null, members: new Set(), ...more }
}

/**
 * The rule for the field crew gives the team as the slug `field`, whereas the rule for leads holds
 * titles in Korean.
 */
const createGroups = (): Group[] => [
  group('everyone', '전 직원', '모든 내부 계정', { system: true, rule: [{ field: 'user_kind', op: 'eq', value: 'internal' }] }),
  group('guests', '외부 게스트', '모든 외부 계정', { system: true, rule: [{ field: 'user_kind', op: 'eq', value: 'external' }] }),
  group('leads', '직책자', '팀장과 본부장', { rule: [{ field: 'title', op: 'in', value: ['팀장', '본부장'] }] }),
  group('field-crew', '현장 인력', '현장 소식을 공지할 수 있습니다.', { rule: [{ field: 'team', op: 'eq', value: 'field' }] }),
  group('safety-committee', '안전보건위원회', '분기마다 현장을 점검합니다.', {
    members: new Set(['harin.park', 'minjun.choi', 'garam.moon', 'yerin.shin']),
  }),
]

/**
 * The id joins principal and role, as in `grant-everyone-member`. It leaves out the unit and the
 * effect, so there is room for one grant of a role per principal; a later one would replace it in
 * the map.
 */
function grant(type: 'user' | 'group', id: string, roleSlug: string, more: Partial<Assignment> = {}): Assignment {
  return { id: `grant-${id}-${roleSlug}`, principal: { type, id }, roleSlug, effect: 'allow', ...more }
}

export function seedRights(people: Person[]): Pick<Organisation, 'catalog' | 'roles' | 'groups' | 'assignments'> {
  // `firstRoles` may be absent, which gives no grants. The last two entries show the special
  // cases: a role limited to one unit, and a role denied to one person.
  const assignments = [
    ...people.flatMap(({ tag, firstRoles = [] }) => firstRoles.map((roleSlug) => grant('user', tag, roleSlug))),
    grant('group', 'everyone', 'member'),
    grant('group', 'leads', 'channel-keeper'),
    grant('group', 'field-crew', 'announcer'),
    grant('user', 'seoyeon.kim', 'team-keeper', { unitId: 'unit-design' }),
    grant('user', 'donghyun.seo', 'announcer', { effect: 'deny' }),
  ]
  return {
    catalog: seedCatalog(),
    roles: new Map(createRoles().map((one) => [one.slug, one])),
    groups: new Map(createGroups().map((one) => [one.slug, one])),
    assignments: new Map(assignments.map((one) => [one.id, one])),
  }
}

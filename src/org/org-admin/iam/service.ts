/*
 * Holds the console's calls to the server, each naming its method, its path and what it sends.
 * They share one route client bound to the base path, and the readers turn answers into the
 * records that the screens use. The calls without a reader are writes. No answer is kept here, so
 * a caller has to load again to see what its write changed.
 */
import { createRouteClient } from '~/foundation/server/route-client'
import { routePath } from '~/foundation/server/route-path'
import { fieldOf, idOf, listOf, orElse, recordOf, recordOrDefaults } from '~/platform/bridge/json-fields'
import {
  type IamAssignment,
  type IamDynamicRule,
  type IamGradeDef,
  type IamGroup,
  readAssignment,
  readAuditEntry,
  readCatalog,
  readGroup,
  readGroupDetail,
  readLeadership,
  readMemberDetail,
  readMemberList,
  readRole,
  readTeam,
  readTeamDetail,
  readWhoami,
} from './records'

export interface Invitation {
  user_tag: string
  display_name?: string
  email?: string
  user_kind: string
  role_slug?: string
  /**
   * The only status that an invitation can be sent with, though members can also be "invited".
   */
  status: 'active'
}

/** What a new team, group or role is called. */
export interface Naming {
  slug: string
  name: string
  description?: string
}

/**
 * Each variant requires just its own field, so a change of grade need not repeat the status or the
 * account type.
 */
export type MemberPatch = { status: string } | { grade: string } | { account_type: string }
/**
 * A lead of null is sent as null in the body; leaving the field undefined would drop it from the
 * JSON and say nothing about the lead.
 */
type TeamPatch = { lead_user_tag: string | null } | { kind: string }
/**
 * Both picked fields are required, so a static group has to state its dynamic_rule as null.
 */
type NewGroup = Naming & Pick<IamGroup, 'type' | 'dynamic_rule'>
type NewAssignment = Pick<IamAssignment, 'principal_type' | 'principal_id' | 'role_slug'>

const iamBasePath = '/api/v1/iam'
const iam = createRouteClient(iamBasePath)

/** User tags are people's own texts and are encoded. All other ids are the server's, and go back as they came. */
const memberPath = (tag: string) => routePath`/members/${tag}`
/**
 * Gives undefined and not 0, because the query leaves out what is undefined: deleteTeam('t1',
 * true) asks for /teams/t1?hard=1, and with false for plain /teams/t1.
 */
const flag = (isSet?: boolean) => (isSet ? 1 : undefined)

/**
 * The entries of vacated_leads pass through unchecked, so a caller must not rely on their shape.
 */
const readOffboarding = recordOf({ vacated_leads: listOf((lead) => lead), disabled_devices: 0 })
const readRemap = fieldOf('remap', recordOrDefaults({ mapped: 0, unmapped: 0 }))
/**
 * Read from the outside in: first the field role of the answer, then _id within it.
 */
const readNewRoleId = fieldOf('role', fieldOf('_id', orElse(idOf, '')))

/** The server's identity and access module. Without `hard`, deleting archives. */
export const iamApi = {
  whoami: () => iam.get('/whoami', { read: readWhoami }),
  // The answer wraps the catalog in by_group, which is taken off here so that callers get the map
  // of groups itself.
  catalog: () => iam.get('/catalog', { read: fieldOf('by_group', readCatalog) }),

  // Filters left empty don't reach the server, so q and status can be passed straight from a form.
  // A q of one blank does count and is sent as +.
  members: (query: { q?: string; status?: string; limit?: number } = {}) => iam.get('/members', { query, read: readMemberList }),
  member: (tag: string) => iam.get(memberPath(tag), { read: readMemberDetail }),
  invite: (body: Invitation) => iam.post('/members/invite', { body, read: recordOrDefaults({ role_warning: '' }) }),
  updateMember: (tag: string, body: MemberPatch) => iam.patch(memberPath(tag), { body }),
  assignRole: (tag: string, body: { role_slug: string }) => iam.post(`${memberPath(tag)}/roles`, { body }),
  // Takes the id of the assignment, not the slug that assignRole takes. The member's detail lists
  // the two side by side in its assignments.
  revokeRole: (tag: string, assignmentId: string) => iam.delete(`${memberPath(tag)}/roles/${assignmentId}`),
  offboardMember: (tag: string) => iam.post(`${memberPath(tag)}/offboard`, { body: {}, read: readOffboarding }),
  reinstateMember: (tag: string) => iam.post(`${memberPath(tag)}/reinstate`, { body: {} }),

  teams: (includeArchived?: boolean) =>
    iam.get('/teams', { query: { include_archived: flag(includeArchived) }, read: fieldOf('teams', listOf(readTeam)) }),
  team: (id: string) => iam.get(`/teams/${id}`, { read: readTeamDetail }),
  createTeam: (body: Naming & { kind: string }) => iam.post('/teams', { body }),
  updateTeam: (id: string, body: TeamPatch) => iam.patch(`/teams/${id}`, { body }),
  deleteTeam: (id: string, hard?: boolean) => iam.delete(`/teams/${id}`, { query: { hard: flag(hard) } }),
  addTeamMember: (id: string, body: { user_tag: string; role: string }) => iam.post(`/teams/${id}/members`, { body }),
  // memberPath brings its own /members segment, so team t:1 and tag a/b give
  // /teams/t:1/members/a%2Fb. Writing the segment here as well would double it.
  removeTeamMember: (id: string, tag: string) => iam.delete(`/teams/${id}${memberPath(tag)}`),
  // The team in the path is merged into the one in the body. Both ids are strings, so the compiler
  // does not notice when they are swapped.
  mergeTeam: (id: string, targetId: string) =>
    iam.post(`/teams/${id}/merge`, { body: { target_team_id: targetId }, read: recordOrDefaults({ moved_members: 0 }) }),

  leadership: () => iam.get('/leadership', { read: readLeadership }),
  // Null is a valid argument and leaves the post without a holder.
  setCeo: (tag: string | null) => iam.put('/leadership/ceo', { body: { user_tag: tag } }),
  setGrades: (grades: readonly string[]) => iam.put('/leadership/grades', { body: { grades } }),
  // Expects the complete list, as a PUT replaces what was there; a definition left out is not
  // kept. The counts that come back are those of the remap.
  setGradeDefs: (defs: readonly IamGradeDef[]) => iam.put('/leadership/grade-defs', { body: { defs }, read: readRemap }),

  groups: (includeArchived?: boolean) =>
    iam.get('/groups', { query: { include_archived: flag(includeArchived) }, read: fieldOf('groups', listOf(readGroup)) }),
  // The group in this answer has no id among its fields, unlike those of the list, so a caller has
  // to hold on to the id it asked with.
  group: (id: string) => iam.get(`/groups/${id}`, { read: readGroupDetail }),
  createGroup: (body: NewGroup) => iam.post('/groups', { body }),
  updateGroup: (id: string, body: Partial<NewGroup>) => iam.patch(`/groups/${id}`, { body }),
  deleteGroup: (id: string, hard?: boolean) => iam.delete(`/groups/${id}`, { query: { hard: flag(hard) } }),
  addGroupMember: (id: string, tag: string) => iam.post(`/groups/${id}/members`, { body: { user_tag: tag } }),
  removeGroupMember: (id: string, tag: string) => iam.delete(`/groups/${id}${memberPath(tag)}`),
  // Only counts the matches of a rule and needs no group to exist. It is a POST because the rule
  // travels in the body.
  previewGroup: (rule: IamDynamicRule) => iam.post('/groups/preview', { body: { dynamic_rule: rule }, read: recordOf({ count: 0 }) }),

  roles: () => iam.get('/roles', { read: fieldOf('roles', listOf(readRole)) }),
  /** Gives the new role's id; empty when the server names none. */
  createRole: (body: Naming & { permissions: readonly string[] }) => iam.post('/roles', { body, read: readNewRoleId }),
  updateRole: (id: string, body: { permissions: readonly string[] }) => iam.patch(`/roles/${id}`, { body }),
  deleteRole: (id: string) => iam.delete(`/roles/${id}`),

  assignments: (query: { role_slug?: string } = {}) =>
    iam.get('/assignments', { query, read: fieldOf('assignments', listOf(readAssignment)) }),
  createAssignment: (body: NewAssignment) => iam.post('/assignments', { body }),
  // Expects the assignment_id of an entry from assignments, not its principal_id.
  revokeAssignment: (id: string) => iam.delete(`/assignments/${id}`),

  // Entries whose time can't be read are kept with at undefined, so whoever shows or sorts them
  // has to allow for that.
  audit: (query: { action?: string; limit?: number } = {}) => iam.get('/audit', { query, read: fieldOf('logs', listOf(readAuditEntry)) }),
}

/** The audit log as the server lays it out, without a limit. */
export async function fetchAuditCsv(action: string): Promise<Blob> {
  // Uses send and not get, because the answer is a file to hand on and has no record to be read
  // into. Its errorText makes a refusal read as "HTTP 403", without the server's own words.
  const response = await iam.send('GET', '/audit', { query: { format: 'csv', action }, errorText: ({ status }) => `HTTP ${status}` })
  return response.blob()
}

import { createRouteClient } from '~/foundation/server/route-client'
import { routePath } from '~/foundation/server/route-path'
import { fieldOf, idOf, listOf, numberOf, optional, type Read, recordOf, textOf } from '~/platform/bridge/json-fields'

const iam = createRouteClient('/api/v1/iam')

const readTeam = recordOf({ id: idOf, name: '', member_count: optional(numberOf), archived: false })
const readMember = recordOf({ user_tag: textOf, display_name: optional(textOf), role: '' })

export type Team = Read<typeof readTeam>
export type TeamMember = Read<typeof readMember>

/** The teams that are not archived. Null on any failure: people can still be found by their names. */
export function fetchIamTeams(): Promise<Team[] | null> {
  return iam.get('/teams', { read: fieldOf('teams', listOf(readTeam)) }).then(
    (teams) => teams.filter((team) => !team.archived),
    () => null,
  )
}

export const fetchIamTeamMembers = (id: string): Promise<TeamMember[]> =>
  iam.get(routePath`/teams/${id}`, { read: fieldOf('members', listOf(readMember)) })

const calendarTeamRoleOrder = ['owner', 'admin', 'member', 'guest'] as const
const calendarTeamRoleLabels = { owner: '소유자', admin: '관리자', member: '구성원', guest: '게스트' }

/** Without the roles that nobody has, and without members of any other role. */
export function groupByRole(members: readonly TeamMember[]): { label: string; members: TeamMember[] }[] {
  return calendarTeamRoleOrder
    .map((role) => ({ label: calendarTeamRoleLabels[role], members: members.filter((member) => member.role === role) }))
    .filter((group) => group.members.length > 0)
}

import type { IamLeader } from '../iam/records'

interface UnitTree {
  divisions: { division: IamLeader; teams: IamLeader[] }[]
  /** Teams without a parent among the divisions. */
  looseTeams: IamLeader[]
}

/** Everything keeps the server's order; units of other kinds are left out. */
export function unitTreeOf(leaders: readonly IamLeader[]): UnitTree {
  const tree: UnitTree = {
    divisions: leaders.filter(({ kind }) => kind === 'division').map((division) => ({ division, teams: [] })),
    looseTeams: [],
  }
  for (const team of leaders.filter(({ kind }) => kind === 'team')) {
    const siblings = tree.divisions.find(({ division }) => division.team_id === team.parent_team_id)?.teams ?? tree.looseTeams
    siblings.push(team)
  }
  return tree
}

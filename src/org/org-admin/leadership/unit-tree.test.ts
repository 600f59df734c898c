/*
 * Checks the grouping with one list: `a` comes before its division `d` and still lands under it,
 * `b` is loose because its parent is a team, and the squad is dropped.
 */
import { expect, test } from 'vitest'
import { unitTreeOf } from './unit-tree'

const unit = (team_id: string, kind: string, parent_team_id = '') => ({
  team_id,
  kind,
  parent_team_id,
  name: '',
  color: '',
  lead_user_tag: '',
  lead_display_name: '',
})

test('teams stand under their division wherever it is listed, and loose under any other parent', () => {
  const [child, division, underTeam, orphan] = [
    unit('a', 'team', 'd'),
    unit('d', 'division'),
    unit('b', 'team', 'a'),
    unit('c', 'team', 'gone'),
  ]
  expect(unitTreeOf([child, division, underTeam, unit('x', 'squad', 'd'), orphan])).toEqual({
    divisions: [{ division, teams: [child] }],
    looseTeams: [underTeam, orphan],
  })
})

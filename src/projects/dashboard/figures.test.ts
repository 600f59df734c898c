/*
 * Holds the rules for the wording of a status, for whose projects are whose and for who sees the
 * executives' tab. They are plain functions, so nothing is rendered.
 */
import { expect, it } from 'vitest'
import { listOf } from '~/platform/bridge/json-fields'
import { readProject } from '~/platform/bridge/tool-records/projects'
import { allowsExecTab } from '../shared/dashboard/dashboard-tab'
import { ownProjects, progressMixOf } from './figures'

// 진행완료 brings 2 to both sides and 발행 adds 1 to the completed ones, which makes 2 and 3. The rest
// would be 3 - 2 - 3 = -2 and is raised to 0.
it('counts a status that says both as both, and leaves no less than nothing over', () => {
  const byProgress = [
    { value: '진행완료', count: 2, amount: 0 },
    { value: '발행', count: 1, amount: 0 },
  ]
  expect(progressMixOf({ total: 3, byProgress })).toEqual({ inProgress: 2, completed: 3, other: 0 })
})

// In the second case one `is_mine: false` is enough to turn name matching off, so `c` and `d` come
// back although neither carries the name.
it('goes by the name only where the server marks no project as mine', () => {
  const records = [{ project_code: 'a', pm: '한지우' }, { project_code: 'b', manager: '한지우 과장' }, { project_code: 'c' }]
  const own = (fetched: object[]) => ownProjects(listOf(readProject)(fetched), '한 지우').map(({ project_code }) => project_code)
  expect(own(records)).toEqual(['a', 'b'])
  expect(own([...records, { project_code: 'd', is_mine: false }])).toEqual(['a', 'b', 'c', 'd'])
})

// Each row changes only some of the defaults below. A false from either side hides the tab, even
// against a true from the other; failed permissions still show it unless `exec_view` is false.
it.each([
  [{ loaded: false, isCeoOnly: true }, undefined, false],
  [{ isCeoOnly: true }, undefined, true],
  [{ isCeoOnly: true, canViewExecDashboard: false }, true, false],
  [{ canViewExecDashboard: true }, false, false],
  [{ failed: true }, undefined, true],
  [{ failed: true }, false, false],
])('with the permissions %j and exec_view %j, the executives’ tab shows: %j', (permissions, execView, shows) => {
  expect(allowsExecTab({ loaded: true, failed: false, isCeoOnly: false, canViewExecDashboard: null, ...permissions }, execView)).toBe(shows)
})

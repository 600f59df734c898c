import { expect, test } from 'vitest'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import type { TaskRecord } from '~/platform/bridge/tool-records/tasks'
import { loadTaskTab } from './task-tabs'

/**
 * `day` is put behind a literal 0, so it has to be a single digit.
 */
const task = (id: string, day: number, more: Partial<TaskRecord> = {}): Partial<TaskRecord> => ({
  id,
  status: 'todo',
  requester_tag: 'bom',
  updated_at: `2026-03-0${day}T00:00:00.000Z`,
  ...more,
})

test.each([
  ['mine', '-updated_at', ['normal', 'old high', 'memo', 'new high']],
  ['received', '-updated_at', ['normal', 'old high', 'new high']],
  ['mine', 'priority', ['new high', 'old high', 'normal', 'memo']],
] as const)('lists "%s" by %s, without what is no task', async (tab, sort, ids) => {
  const tasks = [
    task('normal', 9),
    task('old high', 1, { priority: 'high' }),
    task('broken', 1, { updated_at: 'soon' }),
    task('memo', 5, { requester_tag: 'ara', priority: 'low' }),
    task('new high', 2, { priority: 'high' }),
  ]
  standInApi({ tasks: { list: async () => ({ tasks, total: tasks.length }) } })
  expect((await loadTaskTab({ tab, sort, search: '', me: 'ara' })).map(({ id }) => id)).toEqual(ids)
})

// All 250 memos stand before the request, so it is only reached if the limit sent is at least 251.
test("a request is found behind hundreds of the user's own memos", async () => {
  const tasks = [...Array.from({ length: 250 }, (_, place) => task(`memo ${place}`, 9, { requester_tag: 'ara' })), task('request', 1)]
  standInApi({ tasks: { list: async ({ limit }) => ({ tasks: tasks.slice(0, limit), total: tasks.length }) } })
  expect((await loadTaskTab({ tab: 'received', sort: '-updated_at', search: '', me: 'ara' })).map(({ id }) => id)).toEqual(['request'])
})

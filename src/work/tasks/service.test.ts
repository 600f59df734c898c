/*
 * Checks that `getTask` accepts a task both bare and wrapped under `task`, and gives the same
 * fields for either.
 */
import { expect, test } from 'vitest'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { getTask } from './service'

const task = { id: '1', title: '검토', status: 'todo' as const, updated_at: '2031-03-12T06:00:00.000Z' }

test.each([
  ['as it is', task],
  ['in an envelope', { task }],
])('a task that comes %s is read', async (_, answer) => {
  standInApi({ tasks: { get: async () => answer } })
  expect(await getTask('1')).toMatchObject(task)
})

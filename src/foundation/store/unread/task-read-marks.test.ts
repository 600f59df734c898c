// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { hasNews, markTaskRead, taskReadMarks } from './task-read-marks'

test('an opened task is read until it changes, also on a device whose clock is behind', () => {
  localStorage.setItem('parlora.tasks.lastRead', '{broken')
  const task = { id: 'a', updated_at: new Date(Date.now() + 60_000).toISOString() }
  expect([markTaskRead(task), markTaskRead(task)]).toEqual([true, false])
  expect(hasNews({ ...task, updated_at: new Date(Date.now() + 61_000).toISOString() }, taskReadMarks())).toBe(true)
})

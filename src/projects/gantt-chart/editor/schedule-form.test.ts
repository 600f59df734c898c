/*
 * Checks how newly loaded dates are merged into a form that the user has already begun to change.
 */
import { expect, test } from 'vitest'
import { followReload } from './schedule-form'

test('after a drag the form takes the new dates, but keeps what the user has changed', () => {
  const before = { start: '2026-03-01', end: '2026-03-05', progress: 10 }
  const dragged = { start: '2026-03-08', end: '2026-03-12', progress: 10 }
  // The emptied end differs from `before`, so it counts as a change and is kept.
  expect(followReload({ ...before, end: '', progress: 60 }, before, dragged)).toEqual({ start: '2026-03-08', end: '', progress: 60 })
})

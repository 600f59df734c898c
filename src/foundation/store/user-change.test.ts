// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { announceUserChange, createUserStore, createUserTurns, onUserChange, sameUserGuard, writeUserLocal } from './user-change'

test('a store starts afresh, also when another listener fails', () => {
  vi.spyOn(console, 'error').mockImplementation(() => undefined)
  const stop = onUserChange(() => {
    throw new Error('broken')
  })
  const store = createUserStore<{ seen: Set<string>; open?: string }>(() => ({ seen: new Set() }))
  store.getState().seen.add('mail-1')
  store.setState({ open: 'mail-1' })
  announceUserChange()
  stop()
  expect(store.getState()).toEqual({ seen: new Set() })
})

test('an answer asked for by the last user is known as theirs', () => {
  const isSameUser = sameUserGuard()
  expect(isSameUser()).toBe(true)
  announceUserChange()
  expect([isSameUser(), sameUserGuard()()]).toEqual([false, true])
})

test('what still waits for its turn when its user leaves is not sent for the next one', async () => {
  const inTurn = createUserTurns()
  const send = vi.fn(async () => undefined)
  const outcomes = await Promise.allSettled([inTurn(async () => announceUserChange()), inTurn(send)])
  expect(outcomes.map(({ status }) => status)).toEqual(['fulfilled', 'rejected'])
  expect(send).not.toHaveBeenCalled()
  await inTurn(send)
  expect(send).toHaveBeenCalledOnce()
})

test('what was stored for a user goes, also when an earlier page stored it', async () => {
  localStorage.clear()
  localStorage.setItem('theme', 'dark')
  writeUserLocal('mail.cache', '[1]')
  vi.resetModules()
  const nextPage = await import('./user-change')
  nextPage.announceUserChange()
  expect([localStorage.getItem('mail.cache'), localStorage.getItem('theme')]).toEqual([null, 'dark'])
})

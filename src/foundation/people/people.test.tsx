/*
 * Exercises the hooks and helpers that name and picture people, over the real store and a bridge
 * of mocks. Profile requests and presence subscriptions are gathered for a moment before they go
 * out, so the tests run on fake timers, step the clock with `pass` and then look at which tags
 * reached the bridge. The remaining tests put profiles and aliases into the store and check the
 * names, initials and avatar that result.
 */
import { act, cleanup, render, renderHook, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { useAppStore } from '~/foundation/store/app-store'
import type { UserProfile } from '~/platform/bridge/records'
import { emit, standInApi } from '~/platform/bridge/testing/stand-in-api'
import { setAliasOwner, setUserAlias } from './aliases'
import { avatarInitials, useDisplayName } from './names'
import { ProfileAvatar } from './ProfileAvatar'
import { usePresence } from './presence'
import { requestProfiles, useProfile } from './profiles'

const profile = (user_tag: string, more: Partial<UserProfile> = {}): UserProfile => ({
  user_tag,
  display_name: null,
  email: null,
  avatar_url: null,
  ...more,
})

const sayOnline = (user_tag: string) => act(() => emit(api.onPresenceUpdate, { user_tag, online: true }))
/**
 * Stands for a new connection, after which the server has to be told again whose presence is
 * wanted.
 */
const reconnect = () => emit(api.onWelcome, { subscriptions: [] })
const bridge = {
  resolveProfiles: vi.fn<(tags: string[]) => Promise<UserProfile[]>>(),
  subscribePresence: vi.fn(async () => ({ ok: true })),
  unsubscribePresence: vi.fn(async () => ({ ok: true })),
}

beforeEach(() => {
  vi.useFakeTimers()
  standInApi(bridge)
  // Reset in full because tests give it answers of their own. The presence mocks keep one
  // implementation throughout, so clearing their calls is enough.
  bridge.resolveProfiles.mockReset().mockResolvedValue([])
  bridge.subscribePresence.mockClear()
  bridge.unsubscribePresence.mockClear()
  localStorage.clear()
  useAppStore.setState(useAppStore.getInitialState())
})
afterEach(() => {
  // Unmounts while the clock is still fake, so a delayed unsubscribe does not start on the real
  // one.
  cleanup()
  vi.useRealTimers()
})

/**
 * The async form also lets promises settle, so `pass(0)` is enough to deliver a rejection. `act`
 * applies the React updates that follow.
 */
const pass = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms))

it('asks once for the profiles of a moment, and again for one the server did not know', async () => {
  bridge.resolveProfiles.mockImplementation(async (tags) => tags.filter((tag) => tag !== 'ghost').map((tag) => profile(tag)))
  // Already in the store, so this tag must not show up in the request below.
  useAppStore.getState().mergeProfiles([profile('known')])
  const { result } = renderHook(() => [useProfile('lee'), useProfile('lee'), useProfile(''), useProfile('known')])
  requestProfiles(['ghost', 'lee'])
  await pass(40)
  // One request for the whole moment: `lee` once despite three askers, no empty tag, and `ghost`
  // last because it was asked for after the hooks had rendered.
  expect(bridge.resolveProfiles.mock.calls).toEqual([[['lee', 'ghost']]])
  expect(result.current[0]).toEqual(profile('lee'))

  requestProfiles(['ghost', 'lee'])
  await pass(40)
  // `lee` has a profile by now, so only the tag that got no answer is asked for again.
  expect(bridge.resolveProfiles.mock.lastCall).toEqual([['ghost']])
})

it('asks again after a failure, but not while the answer is under way', async () => {
  let fail = (_: Error) => {}
  // The promise hands its `reject` to `fail` at once, so the test decides when the request fails.
  bridge.resolveProfiles.mockReturnValueOnce(new Promise((_, reject) => (fail = reject)))
  requestProfiles(['lee'])
  await pass(40)
  requestProfiles(['lee'])
  await pass(40)
  // The second request came while the first was still open, so it was not sent.
  expect(bridge.resolveProfiles).toHaveBeenCalledTimes(1)
  fail(new Error('offline'))
  await pass(0)
  requestProfiles(['lee'])
  await pass(40)
  expect(bridge.resolveProfiles).toHaveBeenCalledTimes(2)
})

it('holds one presence subscription for all views of a person, and renews it with the connection', async () => {
  const first = renderHook(() => usePresence('lee'))
  const second = renderHook(() => usePresence('lee'))
  await pass(50)
  first.unmount()
  await pass(50)
  // Two views share one subscription, and the first one's leaving does not end it while the second
  // remains.
  expect(bridge.subscribePresence.mock.calls).toEqual([[['lee']]])
  expect(bridge.unsubscribePresence).not.toHaveBeenCalled()

  sayOnline('lee')
  const state = second.result.current
  expect(state).toEqual({ online: true, last_seen_at: null })
  sayOnline('lee')
  // Compares identity: an update that changes nothing has to keep the same object, so views need
  // not render again.
  expect(second.result.current).toBe(state)

  reconnect()
  // No time passes in between: after a reconnect the renewal goes out at once, without the usual
  // delay.
  expect(bridge.subscribePresence).toHaveBeenCalledTimes(2)
  second.unmount()
  await pass(50)
  expect(bridge.unsubscribePresence.mock.calls).toEqual([[['lee']]])
  reconnect()
  // Nobody watches any more, so this reconnect renews nothing and the count stays at two.
  expect(bridge.subscribePresence).toHaveBeenCalledTimes(2)
})

it('lets the last of a quick change decide about a presence subscription', async () => {
  renderHook(() => usePresence('brief')).unmount()
  await pass(50)
  // Mounted and unmounted within one moment, the tag ends up unwanted, so only the unsubscribe is
  // sent.
  expect([bridge.subscribePresence.mock.calls, bridge.unsubscribePresence.mock.calls]).toEqual([[], [[['brief']]]])

  const view = renderHook(({ tag }) => usePresence(tag), { initialProps: { tag: 'lee' } })
  await pass(50)
  view.rerender({ tag: 'kim' })
  view.rerender({ tag: 'lee' })
  await pass(50)
  // From `lee` to `kim` and back within one moment: the final state counts, with `lee` wanted and
  // `kim` not.
  expect(bridge.subscribePresence.mock.lastCall).toEqual([['lee']])
  expect(bridge.unsubscribePresence.mock.lastCall).toEqual([['kim']])
  view.unmount()
})

it('names a person by alias, profile, given name and tag, in this order', () => {
  const { result } = renderHook(() => [useDisplayName('lee', '이 과장'), useDisplayName('lee'), useDisplayName('', '')])
  expect(result.current).toEqual(['이 과장', 'lee', ''])
  act(() => useAppStore.getState().mergeProfiles([profile('lee', { display_name: '이도윤' })]))
  expect(result.current[0]).toBe('이도윤')
  act(() => {
    // The owner comes first, since an alias set without one is dropped.
    setAliasOwner('me')
    setUserAlias('lee', ' 도윤 선배 ')
  })
  expect(result.current[0]).toBe('도윤 선배')
})

it("keeps each signed-in user's own aliases", () => {
  // Has no effect without an owner. The same goes for the alias for oneself below, and blank text
  // removes the one for `kim`, so only `lee` is left at the end.
  setUserAlias('lee', 'nobody signed in')
  setAliasOwner('me')
  setUserAlias('me', 'myself')
  setUserAlias('lee', '도윤')
  setUserAlias('kim', '서연')
  setUserAlias('kim', '  ')
  setAliasOwner('other')
  expect(useAppStore.getState().aliases).toEqual({})
  setAliasOwner('me')
  expect(useAppStore.getState().aliases).toEqual({ lee: '도윤' })
  // Another window has stored one.
  localStorage.setItem('parlora.user-aliases.v1', '{"me":{"lee":"이 선배"}}')
  // Browsers send this event only to other windows, so the test's own write has to be announced by
  // hand.
  window.dispatchEvent(new StorageEvent('storage', { key: 'parlora.user-aliases.v1' }))
  expect(useAppStore.getState().aliases).toEqual({ lee: '이 선배' })
  setAliasOwner(null)
  expect(useAppStore.getState().aliases).toEqual({})
})

it.each([
  ['한지우', '지우'],
  ['한 지우', '지우'],
  ['준', '준'],
  ['jiwoo han', 'JH'],
  ['jiwoo', 'JI'],
  ['', '?'],
  ['   ', '?'],
])('shows %j as %s', (name, initials) => {
  // East Asian names lose their spaces and keep the last two characters, so 한 지우 gives 지우. Other
  // names give the first letters of two words, or the first two letters of a single one. Blank
  // text gives the question mark.
  expect(avatarInitials(name)).toBe(initials)
})

it('shows no dot for someone who has left, and initials when the picture is broken', () => {
  useAppStore.getState().mergeProfiles([profile('lee', { display_name: '이도윤', departed: true, avatar_url: '/gone.png' })])
  render(<ProfileAvatar tag="lee" />)
  // The presence does arrive, so the missing dot below comes from the departure and not from a
  // lack of news.
  sayOnline('lee')
  const avatar = screen.getByRole('button', { name: '이도윤 정보' })
  expect(avatar.title).toBe('이도윤 (퇴사)')
  expect(avatar.querySelector('[title="접속 중"]')).toBeNull()
  // Sent by hand, so the test does not depend on the DOM really loading pictures.
  act(() => void avatar.querySelector('img')?.dispatchEvent(new Event('error')))
  expect(avatar.textContent).toBe('도윤')
})

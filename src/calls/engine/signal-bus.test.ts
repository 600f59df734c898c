/*
 * Checks the bus against a host put in place anew for each test by standInApi. The bus itself is
 * one module-level object and keeps its listeners and count between tests, so a test has to end
 * what it subscribed.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { emit, listenerCount, standInApi } from '~/platform/bridge/testing/stand-in-api'
import { callSignalBus as bus } from './signal-bus'

beforeEach(() => standInApi({ voiceCall: { sendSignal: async () => ({ ok: false }) } }))

const subscriptions = () => listenerCount(api.voiceCall?.onSignal)

test('all who listen share one subscription of the host, which ends with the last of them', () => {
  // The second round shows that a bus which has let go of the host can subscribe again.
  for (const _round of ['first', 'again']) {
    const ends = [bus.subscribe('a', vi.fn()), bus.subscribe('a', vi.fn()), bus.subscribeAll(vi.fn())]
    expect(subscriptions()).toBe(1)
    // Taking the last end out of the array keeps the loop below from calling it twice, which would
    // lower the count twice.
    ends.pop()?.()
    expect(subscriptions()).toBe(1)
    for (const end of ends) end()
    expect(subscriptions()).toBe(0)
  }
})

test('a signal reaches those of its call and those who hear all, whoever of them fails', () => {
  const heard: string[] = []
  const ends = [
    bus.subscribe('a', () => heard.push('a')),
    bus.subscribe('b', () => heard.push('b')),
    bus.subscribeAll(() => {
      throw new Error('malformed')
    }),
    bus.subscribeAll(({ type }) => heard.push(type)),
  ]
  emit(api.voiceCall?.onSignal, { type: 'of a', call_id: 'a' })
  emit(api.voiceCall?.onSignal, { type: 'of no call' })
  // Those who hear all are told first, so 'of a' comes before 'a'.
  expect(heard).toEqual(['of a', 'a', 'of no call'])
  for (const end of ends) end()
})

test('what the host does not take is reported', async () => {
  expect(await bus.send({ type: 'call:join' })).toBe(false)
})

/*
 * Checks that a wrapped bridge answers what its host object has and stands in for what it lacks,
 * at any depth. One wrapper over a small host serves all the tests: missing operations reject
 * under their own name, missing subscriptions hand back a function that does nothing, and
 * namespaces come through `await` unchanged.
 */
import { expect, test } from 'vitest'
import { wrapBridge } from './wrap-bridge'

// Screens read the bridge by its type, which promises more than this host has.
// biome-ignore lint/suspicious/noExplicitAny: the test stands for such a screen
const api: any = wrapBridge({ __web: true, getName: async () => 'Parlora', mail: { folders: async () => ['INBOX'] } }, 'api')

test('what the host has is answered, at any depth', async () => {
  expect(api.__web).toBe(true)
  expect(await api.getName()).toBe('Parlora')
  expect(await api.mail.folders()).toEqual(['INBOX'])
})

// The error carries the last member read, not the path, so `api.ssh.recordings.config.get()`
// reports `get`. The call has to return a rejected promise, because a throw inside `call()` would
// end the test before `rejects` could look at it.
test.each([
  ['an operation', () => api.openAppWindow({}), 'openAppWindow'],
  ['an operation of a namespace that is there', () => api.mail.approve('1'), 'approve'],
  ['an operation of a missing namespace', () => api.voiceCall.isBusy(), 'isBusy'],
  ['an operation further down', () => api.ssh.recordings.config.get(), 'get'],
  ['a namespace itself', () => api.mail(), 'mail'],
])('calling %s that is missing fails later and names it', async (_what, call, method) => {
  await expect(call()).rejects.toMatchObject({ name: 'NotImplementedError', method })
})

test('a missing subscription is accepted and never fires', () => {
  expect(api.onSlideNavigate(() => undefined)()).toBeUndefined()
  expect(api.ssh.onData(() => undefined)()).toBeUndefined()
})

// `await` asks the proxy for `then` and gets undefined, so it yields the namespace itself. Its
// type is `function` because the proxy's target is an arrow function.
test('a namespace can be awaited and printed', async () => {
  expect(await api.mail).toBe(api.mail)
  expect(typeof (await api.ssh)).toBe('function')
  expect(Object.prototype.toString.call(api)).toBe('[object Function]')
})

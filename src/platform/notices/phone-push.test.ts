// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import type { DeliveredPush, PushPermission } from '~/platform/bridge/phone-shell'

/**
 * `vi.mock` is moved to the top of the module, so the object its factory reads has to be hoisted
 * too. Tests switch users by changing `token`.
 */
const session = vi.hoisted(() => ({ token: null as string | null }))
vi.mock('~/platform/session/session', () => ({ initSession: async () => {}, getClientToken: () => session.token }))

let delivered: DeliveredPush[]
let permission: PushPermission
let listeners: Map<string, ((event: object) => void)[]>
let requests: { path: string; body: unknown }[]
let read: string[]

function emit(event: string, payload: object) {
  for (const listener of listeners.get(event) ?? []) listener(payload)
}
/**
 * Runs what is due and lets pending promises go on, while the clock stands still for the pause
 * between read checks.
 */
const settle = () => vi.advanceTimersByTimeAsync(0)

const push = {
  checkPermission: async () => permission,
  requestPermission: async () => permission,
  // Announces the token before its own promise resolves. `initMobilePush` does not wait for the
  // upload this starts, hence `settle` in the tests.
  register: async () => emit('registered', { token: 'phone-1' }),
  listDelivered: async () => delivered,
  removeDelivered: async (gone: DeliveredPush[]) => {
    // Compares by identity, so only the very objects that `listDelivered` gave out can be removed.
    delivered = delivered.filter((notice) => !gone.includes(notice))
  },
  addListener: (event: string, listener: (event: object) => void) => listeners.set(event, [...(listeners.get(event) ?? []), listener]),
}

async function openApp() {
  // A fresh module has not been set up, has no push token and has asked for no read check yet.
  vi.resetModules()
  return import('./phone-push')
}

beforeEach(() => {
  // Listeners that earlier module instances left on `window` still hear events. Each test starts
  // at 0 again, the time of their last check, so their pause keeps them from asking too.
  vi.useFakeTimers({ now: 0 })
  session.token = 'client-1'
  delivered = []
  permission = 'granted'
  listeners = new Map()
  requests = []
  read = []
  vi.stubGlobal('phoneShell', { plugins: { Push: push } })
  vi.stubGlobal('fetch', async (address: string, { body }: { body: string }) => {
    requests.push({ path: new URL(address).pathname, body: JSON.parse(body) })
    return Response.json({ read })
  })
  return () => vi.useRealTimers()
})

test('who signs in next on the same phone gets its pushes', async () => {
  const { initMobilePush } = await openApp()
  await initMobilePush()
  await settle()
  session.token = 'client-2'
  // The module is already set up, so this call only posts the kept token again and waits for it.
  await initMobilePush()
  expect(requests).toEqual(
    ['client-1', 'client-2'].map((client_token) => ({
      path: '/api/v1/devices/push-token',
      body: { client_token, push_token: 'phone-1' },
    })),
  )
})

test('after a refused permission the next call asks again, and the token is sent once', async () => {
  const { initMobilePush } = await openApp()
  permission = 'denied'
  await initMobilePush()
  expect(requests).toEqual([])
  permission = 'granted'
  await initMobilePush()
  await settle()
  expect(requests).toHaveLength(1)
})

// The last column holds the ids that stay, in order.
test.each([
  ['a channel read elsewhere', () => window.dispatchEvent(new CustomEvent('parlora:read-sync', { detail: { channel: 'lunch' } })), 'dtw'],
  ['a thread', () => window.dispatchEvent(new CustomEvent('parlora:read-sync', { detail: { conv_key: 'thread:p' } })), 'cdw'],
  ['everything', () => window.dispatchEvent(new Event('parlora:read-all')), ''],
  ['a silent push', () => emit('received', { data: { parlora_dismiss: '1', conv_key: 'dm:harin' } }), 'ctw'],
  ['a push about a message', () => emit('received', { data: { conv_key: 'dm:harin' } }), 'cdtw'],
])('%s takes away the notifications of that conversation only', async (_what, happen, left) => {
  const { initMobilePush } = await openApp()
  await initMobilePush()
  await settle()
  // Their keys are `lunch`, `dm:harin`, `thread:p` and `design`: the tag of `c` is passed over,
  // and in `t` the parent goes before the channel.
  delivered = [
    { id: 'c', tag: 'FCM-Notification:12', data: { channel_slug: 'lunch', sender_id: 'harin' } },
    { id: 'd', data: { sender_id: 'harin' } },
    { id: 't', data: { reply_to_id: 'p', channel_slug: 'lunch' } },
    { id: 'w', tag: 'design' },
  ]
  happen()
  await settle()
  expect(delivered.map((notice) => notice.id).join('')).toBe(left)
})

test('asks in bursts only once which conversations are read, and for no more than 32', async () => {
  const { initMobilePush } = await openApp()
  // Each of the 40 keys occurs twice, so `channel-3` takes away notices 3 and 43, and 78 of 80
  // stay.
  delivered = Array.from({ length: 80 }, (_, n) => ({ id: `${n}`, tag: `channel-${n % 40}` }))
  read = ['channel-3']
  await initMobilePush()
  // Without a conversation in the detail each event asks for a read check, but the one at set-up
  // has just begun the pause.
  for (let n = 0; n < 5; n++) window.dispatchEvent(new CustomEvent('parlora:read-sync', { detail: { notification_ids: ['m'] } }))
  await settle()
  const checks = requests.filter(({ path }) => path === '/api/v1/messages/read-check')
  expect(checks).toMatchObject([{ body: { client_token: 'client-1', conv_keys: Array.from({ length: 32 }, (_, n) => `channel-${n}`) } }])
  expect(delivered).toHaveLength(78)
})

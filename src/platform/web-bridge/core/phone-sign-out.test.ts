// @vitest-environment happy-dom

import { expect, it, vi } from 'vitest'

/**
 * Only the first call fails; later ones succeed, as they would once the network is back.
 */
const endMobilePush = vi.fn(async () => {}).mockRejectedValueOnce(new Error('no network'))
vi.mock('~/platform/bridge/host', async (original) => ({ ...(await original<object>()), isPhoneShell: true }))
vi.mock('~/platform/notices/phone-push', () => ({ endMobilePush, initMobilePush: async () => {} }))
vi.mock('./settings', () => ({ getSettings: async () => ({ client_token: '' }) }))

it('a phone that was signed out without a network gives its push token up once there is one', async () => {
  vi.spyOn(console, 'warn').mockReturnValue()
  // Imported here because the mock factory reads endMobilePush, which must have its value by then.
  const { updatePhonePush } = await import('./sign-in')
  await updatePhonePush()
  expect(endMobilePush).toHaveBeenCalledOnce()
  window.dispatchEvent(new Event('online'))
  // The listener for the online event may work asynchronously, so the second call is awaited
  // instead of expected at once.
  await vi.waitUntil(() => endMobilePush.mock.calls.length === 2)
})

/*
 * Records the order in which a logout calls its helpers: each mocked one pushes its own name into
 * `calls`. The session mock knows nobody, so the settings handed back are the bare defaults.
 */
import { expect, test, vi } from 'vitest'
import { signInMembers } from './sign-in'

const calls = vi.hoisted((): string[] => [])
vi.mock('~/platform/session/session', () => ({
  initSession: async () => {},
  getClientToken: () => null,
  getIdentity: () => null,
  logoutSession: async () => void calls.push('logoutSession'),
}))
// Logout answers with the defaults and reads nothing saved, so an empty store is enough.
vi.mock('~/platform/session/secure-store/secure-store', () => ({}))
vi.mock('~/platform/session/login', () => ({}))
vi.mock('~/platform/socket/connection', () => ({
  signOutOtherWindows: () => calls.push('signOutOtherWindows'),
  stopWs: () => calls.push('stopWs'),
}))
vi.mock('~/platform/notices/message-notices', () => ({ dismissAllNotifications: () => calls.push('dismissAllNotifications') }))

test('signing out leaves no window, connection or notices to the next user', async () => {
  expect(await signInMembers.logout()).toMatchObject({ client_token: '', user_tag: '', mute_all: false })
  expect(calls).toEqual(['signOutOtherWindows', 'stopWs', 'dismissAllNotifications', 'logoutSession'])
})

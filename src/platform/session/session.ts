import type { SessionIdentity } from './session-state'

export { getClientToken, getIdentity, hasClientToken } from './session-state'
export type { SessionIdentity }

/** Waits until this window knows whether somebody is signed in. */
export const ensureAuth = (): Promise<void> => initSession()

export async function initSession(): Promise<void> {}

/** Forgets the session after it has expired; settings and what plugins keep stay. */
export async function signOutLocal(): Promise<void> {}

/** The user's own sign-out: forgets everything this device keeps; in a browser the page then leaves. */
export async function logoutSession(): Promise<void> {}

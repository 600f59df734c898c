import type { AuthConfig } from '~/platform/bridge/core'

export async function loadAuthConfig(): Promise<AuthConfig> {
  return {}
}

/** Leaves the page for the identity provider, which sends the browser back with a code. */
export async function startWebLogin(): Promise<void> {}

/** Signs in through the phone's in-app browser; settles when this device is registered. */
export async function startNativeLogin(): Promise<void> {}

import { createTurns } from '~/foundation/async/pacing/in-turn'
import type { AuthConfig, CoreBridge } from '~/platform/bridge/core'
import { isPhoneShell } from '~/platform/bridge/host'
import { dismissAllNotifications } from '~/platform/notices/message-notices'
import { apiFetch } from '~/platform/rest'
import { startNativeLogin, startWebLogin } from '~/platform/session/login'
import { logoutSession } from '~/platform/session/session'
import { getWsState, reconnectWs, signOutOtherWindows, startSharedWs, stopWs } from '~/platform/socket/connection'
import { defaultSettings, getSettings, saveSettings } from './settings'

const inTurn = createTurns()

/** Pushes come to the phone while somebody is signed in who wants notices. To be called whenever that may have changed. */
export async function updatePhonePush(): Promise<void> {
  if (!isPhoneShell) return
  try {
    await inTurn(followWish)
  } catch (failure) {
    console.warn('[push] not brought up to date', failure)
    // A phone without a network can't give its push token up, and would show what comes once it has one.
    window.addEventListener('online', tryAgain, { once: true })
  }
}

const tryAgain = () => void updatePhonePush()

async function followWish(): Promise<void> {
  const { initMobilePush, endMobilePush } = await import('~/platform/notices/phone-push')
  const { client_token, mute_all } = await getSettings()
  await (client_token && !mute_all ? initMobilePush() : endMobilePush())
}

async function clearPhoneNotices(): Promise<void> {
  const { dismissDelivered } = await import('~/platform/notices/phone-push')
  await dismissDelivered(null)
}

/** Signing in and out, and the connection. The server of this build answers, whatever address a member is given. */
export const signInMembers = {
  fetchAuthConfig: () => apiFetch<AuthConfig>('/api/v1/auth/config', { auth: false, query: { client: isPhoneShell ? 'mobile' : 'web' } }),

  ssoLoginAndRegister: async () => {
    if (!isPhoneShell) {
      await startWebLogin()
      // The page is leaving for the identity provider.
      return new Promise<void>(() => undefined)
    }
    await startNativeLogin()
    void startSharedWs()
    void updatePhonePush()
  },

  logout: async () => {
    signOutOtherWindows()
    // On a phone the page stays: the next user must find neither this user's connection nor their notices.
    stopWs()
    dismissAllNotifications()
    if (isPhoneShell) void clearPhoneNotices()
    await logoutSession()
    void updatePhonePush()
    return defaultSettings()
  },

  saveSettings: async (patch) => {
    const settings = await saveSettings(patch)
    if ('mute_all' in patch) void updatePhonePush()
    return settings
  },

  getConnectionState: async () => getWsState(),
  reconnect: async () => {
    reconnectWs()
    await startSharedWs()
    return { ok: true }
  },
} satisfies Partial<CoreBridge>

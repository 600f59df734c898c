/*
 * Handles sign-in, sign-out and settings for a page whose session is kept in the process. After
 * the process has changed the session, the page calls `restoreSession` before it reads settings
 * again. When the page reports an expired session, the process is asked to end it.
 */
import type { AuthConfig, CoreBridge } from '~/platform/bridge/core'
import { fieldsOf, textOf } from '~/platform/bridge/json-fields'
import type { DesktopMembers } from '~/platform/bridge/namespaces/desktop/members'
import type { AppSettings } from '~/platform/bridge/records'
import { secureGet } from '~/platform/session/secure-store/secure-store'
import { restoreSession } from '~/platform/session/session-state'
import { getSettings as readSettings } from '~/platform/web-bridge/core/settings'
import type { PageMembers } from '../../page/members'
import { inProcess } from '../../page/process'

type Presence = Pick<CoreBridge, 'subscribePresence' | 'unsubscribePresence' | 'queryPresence' | 'reconnect' | 'notifyNotificationsRead'>

interface Session extends Presence {
  fetchAuthConfig(serverUrl: string): Promise<AuthConfig>
  registerDevice: DesktopMembers['registerDevice']
  signOut(): Promise<void>
  endSession(): Promise<void>
}

const session = inProcess<Session>('session')
const lookMs = 200

/** Settles when the user or its own script has closed the window. */
function closed(window: Window): Promise<void> {
  return new Promise((resolve) => {
    const timer = setInterval(() => {
      if (!window.closed) return
      clearInterval(timer)
      resolve()
    }, lookMs)
  })
}

/** A browser is no device; this machine is one. */
async function getSettings(): Promise<AppSettings> {
  // The device id comes from the secure store and is written after the spread, so it replaces
  // whatever the read settings held; without a stored device it is null.
  const device = fieldsOf(await secureGet('auth:device'))
  return { ...(await readSettings()), device_id: textOf(device.device_id) ?? null }
}

async function signInThroughProvider(serverUrl: string): Promise<void> {
  const provider = window.open(`/desktop/sign-in?${new URLSearchParams({ server: serverUrl })}`, 'sign-in', 'popup,width=480,height=720')
  // `window.open` gives null when the browser blocks the popup.
  if (!provider) throw new Error('로그인 창을 열 수 없습니다.')
  await closed(provider)
  await restoreSession()
  // A window closed halfway looks the same as a finished sign-in; the token tells them apart.
  if (!(await getSettings()).client_token) throw new Error('로그인이 완료되지 않았습니다.')
}

export const members: PageMembers = ({ saveSettings }) => ({
  getSettings,
  // The settings are read anew after saving, so the answer carries this machine's device id too.
  saveSettings: async (patch) => {
    await saveSettings(patch)
    return getSettings()
  },
  subscribePresence: session.subscribePresence,
  unsubscribePresence: session.unsubscribePresence,
  queryPresence: session.queryPresence,
  reconnect: session.reconnect,
  notifyNotificationsRead: session.notifyNotificationsRead,
  fetchAuthConfig: session.fetchAuthConfig,
  ssoLoginAndRegister: signInThroughProvider,
  // If registering fails, the error goes to the caller and the page's session is not restored.
  registerDevice: async (request) => {
    await session.registerDevice(request)
    await restoreSession()
  },
  // The order matters: the process clears the session first, so that the page then restores a
  // signed-out state and returns its settings.
  logout: async () => {
    await session.signOut()
    await restoreSession()
    return getSettings()
  },
})

// Several requests may find the session expired at once; the process ends it once.
window.addEventListener('parlora:auth-expired', () => void session.endSession())

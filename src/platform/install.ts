import { emitWsEvent } from '~/platform/bridge/event-bus'
import { isPhoneShell, isWebBuild } from '~/platform/bridge/host'
import { dismissAllNotifications, startWebMessageNotifications } from '~/platform/notices/message-notices'
import { startWebLogin } from '~/platform/session/login'
import { hasClientToken, initSession, signOutLocal } from '~/platform/session/session'
import { startSharedWs, stopWs } from '~/platform/socket/connection'
import { updatePhonePush } from '~/platform/web-bridge/core/sign-in'
import { createWebBridge } from '~/platform/web-bridge/create-web-bridge'
import type { FindPlugin } from '~/platform/web-bridge/namespaces/plugins'
import { webToastStub } from '~/platform/web-bridge/toast-stub'
import { wrapBridge } from '~/platform/web-bridge/wrap-bridge'

/** What the adapter needs of higher floors. */
interface HigherFloors {
  /** Loaded in the phone shell only. */
  liveUpdate?: () => Promise<{ initLiveUpdate(): void }>
  /** The built-in plugins; one that is not found has no permissions. */
  findPlugin?: FindPlugin
}

let installed = false

/**
 * Puts `api` and `toast` there where the host brings none, and starts the session and the connection. To be called
 * before anything is rendered.
 */
export function installWebAdapter({ liveUpdate, findPlugin = async () => undefined }: HigherFloors = {}): void {
  if (installed || !isWebBuild || typeof window === 'undefined') return
  if (globalThis.api === undefined) Reflect.set(globalThis, 'api', wrapBridge(createWebBridge(findPlugin), 'api'))
  globalThis.toast ??= webToastStub
  installed = true
  console.info('[web-platform] 웹 어댑터 설치 완료')

  startWebMessageNotifications()
  window.addEventListener('parlora:auth-expired', () => void endExpiredSession())
  if (isPhoneShell) {
    void liveUpdate?.().then(({ initLiveUpdate }) => initLiveUpdate())
    void import('~/platform/notices/push-tap').then(({ initPushTapNav }) => initPushTapNav())
  }
  void startSession()
}

let endingSession = false

/** Several requests may find the session expired at once; the user is signed out once. */
async function endExpiredSession(): Promise<void> {
  if (endingSession) return
  endingSession = true
  try {
    await signOutLocal()
    stopWs()
    dismissAllNotifications()
    emitWsEvent('auth:logged-out', {})
    void updatePhonePush()
  } finally {
    endingSession = false
  }
}

async function startSession(): Promise<void> {
  try {
    await initSession()
  } catch (failure) {
    console.error('[web-platform] initAuth 실패', failure)
    return
  }
  void updatePhonePush()
  if (hasClientToken()) {
    void startSharedWs()
    return
  }
  // Links from outside may ask for the login at once.
  if (new URLSearchParams(location.search).get('login') !== '1') return
  history.replaceState(history.state, '', location.pathname + location.hash)
  await startWebLogin()
}

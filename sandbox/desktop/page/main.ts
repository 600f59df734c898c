import type { DesktopBridge } from '~/platform/bridge/bridge'
import type { AppInfo, CoreBridge } from '~/platform/bridge/core'
import { emitWsEvent } from '~/platform/bridge/event-bus'
import type { LocalEvents } from '~/platform/bridge/events'
import type { RendererOtaBridge, SkillsBridge } from '~/platform/bridge/namespaces/desktop/updates'
import type { PluginBridge, PluginsBridge } from '~/platform/bridge/namespaces/plugins'
import type { DiagnosticsBridge } from '~/platform/bridge/namespaces/system'
import type { ConnectionState } from '~/platform/bridge/records'
import { restoreSession } from '~/platform/session/session-state'
import { setWsState } from '~/platform/socket/connection-state'
import { dispatchServerEvent } from '~/platform/socket/server-events'
import { createWebBridge } from '~/platform/web-bridge/create-web-bridge'
import { fileMembers, setAvatar } from './files'
import { cachedMessageMembers } from './messages'
import { noticeMembers, toast } from './notices'
import { inProcess, listen } from './process'
import { signInMembers } from './sign-in'
import { update } from './updates'
import { openWindow, windowMembers } from './windows'

type Presence = Pick<CoreBridge, 'subscribePresence' | 'unsubscribePresence' | 'queryPresence' | 'reconnect' | 'notifyNotificationsRead'>

/** What only wraps a route of the server is the same in a browser. */
const web = createWebBridge(async () => undefined)
const session = inProcess<Presence>('session')
const diagnostics = inProcess<DiagnosticsBridge & { getAppInfo(): Promise<AppInfo> }>('diagnostics')
const plugin = inProcess<PluginBridge>('plugin')

const core: CoreBridge = {
  ...web,
  __web: false,
  __desktop: true,
  ...signInMembers,
  ...cachedMessageMembers,
  ...noticeMembers,
  ...fileMembers,
  ...windowMembers,
  profile: { ...web.profile, setAvatar },
  subscribePresence: session.subscribePresence,
  unsubscribePresence: session.unsubscribePresence,
  queryPresence: session.queryPresence,
  reconnect: session.reconnect,
  notifyNotificationsRead: session.notifyNotificationsRead,
  getAppInfo: async () => ({
    ...(await diagnostics.getAppInfo()),
    browser_version: navigator.userAgent.match(/(?:Chrome|Firefox|Version)\/([\d.]+)/)?.[1],
  }),
}

/** The namespaces that a browser lacks. A tool that needs another one adds it here, and its members to the process. */
const desktop: Partial<DesktopBridge> = {
  update,
  rendererOta: inProcess<RendererOtaBridge>('rendererOta'),
  skills: inProcess<SkillsBridge>('skills'),
}

const { sqlExec, sqlQuery, sqlRun } = inProcess<PluginBridge['storage']>('plugin.storage')
const { listInstalled, listMarketplace, installFromRegistry, uninstall } = inProcess<PluginsBridge>('plugins')

const plugins: PluginsBridge = {
  listInstalled,
  listMarketplace,
  installFromRegistry,
  uninstall,
  open: async (id) => {
    openWindow(`/desktop/plugins/${encodeURIComponent(id)}`, `plugin:${id}`, { width: 480, height: 360 })
    return { ok: true }
  },
}

const api = {
  ...web,
  ...core,
  ...desktop,
  diagnostics: { ...web.diagnostics, collect: diagnostics.collect },
  plugin: {
    ...web.plugin,
    permissions: inProcess<PluginBridge['permissions']>('plugin.permissions'),
    storage: { ...web.plugin.storage, sqlExec, sqlQuery, sqlRun },
    service: plugin.service,
    onEvent: (pluginId, event, callback) => listen(`plugin:${pluginId}:${event}`, callback),
  } satisfies Partial<PluginBridge>,
  plugins,
}

Object.assign(globalThis, { api, toast })

listen('frame', dispatchServerEvent)
listen<ConnectionState>('ws:state', setWsState)
listen('session', () => void restoreSession())
listen('reload', () => location.reload())
listen('auth:logged-out', async () => {
  await restoreSession()
  emitWsEvent('auth:logged-out', {})
})
listen<LocalEvents['messages:outbox-flushed']>('messages:outbox-flushed', (sent) => emitWsEvent('messages:outbox-flushed', sent))
listen('notifications:read-changed', () => emitWsEvent('notifications:read-changed', undefined))
listen<LocalEvents['message:navigate']>('message:navigate', (place) => {
  window.focus()
  emitWsEvent('message:navigate', place)
})

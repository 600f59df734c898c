/*
 * Builds the global `api` of a desktop window and connects what the host's process pushes to the
 * application's own state and events. The browser's bridge is the base, and the namespace modules
 * are laid over it in turn. The subscriptions begin once `api` is on `globalThis`.
 */
import { emitWsEvent } from '~/platform/bridge/event-bus'
import type { LocalEvents } from '~/platform/bridge/events'
import type { ConnectionState } from '~/platform/bridge/records'
import { restoreSession } from '~/platform/session/session-state'
import { setWsState } from '~/platform/socket/connection-state'
import { dispatchServerEvent } from '~/platform/socket/server-events'
import { createWebBridge } from '~/platform/web-bridge/create-web-bridge'
import type { PageMembers } from './members'
import { listen } from './process'

const namespaces = import.meta.glob<PageMembers>('../namespaces/*/page.ts', { eager: true, import: 'members' })

/** What only wraps a route of the server is the same as in a browser. */
const api = { ...createWebBridge(async () => undefined), __web: false, __desktop: true }
// The assignment is shallow: a namespace that a module answers takes the place of the whole one.
// Each module is handed what the earlier ones left.
for (const members of Object.values(namespaces)) Object.assign(api, members(api))
Object.assign(globalThis, { api })

listen('frame', dispatchServerEvent)
listen<ConnectionState>('ws:state', setWsState)
listen('session', () => void restoreSession())
listen('reload', () => location.reload())
// The event goes out only after the session's restoring has settled, and not at all if that
// rejects.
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

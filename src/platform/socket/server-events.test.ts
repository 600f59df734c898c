// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { onWsEvent } from '~/platform/bridge/event-bus'
import { dispatchServerEvent } from './server-events'

/**
 * Mocks and listeners write to this one list, so a test also checks the order between notices,
 * window events and bus events.
 */
const heard: unknown[] = []

// This factory runs while the imports load, before `heard` has its value. That works because the
// functions touch `heard` only when they are called.
vi.mock('~/platform/notices/message-notices', () => ({
  dismissNotifications: (ids: unknown) => heard.push(['notices', ids]),
  dismissConversationBanners: (conversation: unknown) => heard.push(['notices', conversation]),
  dismissAllNotifications: () => heard.push(['notices', 'all']),
}))

// Registered once for all cases and never removed; emptying the list between tests is what
// separates them.
for (const name of ['messages:read-sync', 'notifications:read-changed', 'thread.unread', 'task:event', 'message:new'] as const) {
  onWsEvent(name, () => heard.push(name))
}
for (const name of ['parlora:read-sync', 'parlora:read-all']) {
  window.addEventListener(name, (event) => heard.push([name, event instanceof CustomEvent ? event.detail?.conv_key : undefined]))
}

beforeEach(() => {
  heard.length = 0
})

// Effects are listed in the order they must happen. A read frame with only notification_ids
// dismisses no notice, yet still announces the sync. The last row guards the lookup by type: a
// plain object would find an inherited member under "constructor", the map finds nothing.
test.each<{ frame: { type?: string; [field: string]: unknown }; effects: unknown[] }>([
  {
    frame: { type: 'message.read', channel: 'general', notification_id: 'n1' },
    effects: [['notices', { channel_slug: 'general' }], ['parlora:read-sync', undefined], 'messages:read-sync'],
  },
  {
    frame: { type: 'message.read', channel: null, notification_id: 'n1' },
    effects: [['notices', ['n1']], ['parlora:read-sync', undefined], 'messages:read-sync'],
  },
  {
    frame: { type: 'message.read', notification_ids: ['n1', 'n2'] },
    effects: [['parlora:read-sync', undefined], 'messages:read-sync'],
  },
  {
    frame: { type: 'notifications.read-all' },
    effects: [['notices', 'all'], ['parlora:read-all', undefined], 'notifications:read-changed'],
  },
  { frame: { type: 'thread.unread', parent_id: 'p1', unread_count: 3 }, effects: ['thread.unread'] },
  {
    frame: { type: 'thread.unread', parent_id: 'p1', unread_count: 0 },
    effects: ['thread.unread', ['notices', { thread_parent_id: 'p1' }], ['parlora:read-sync', 'thread:p1']],
  },
  { frame: { type: 'task.deleted', task_id: 't1' }, effects: ['task:event'] },
  { frame: { type: 'notification', notification: { message: 'without an id' } }, effects: [] },
  { frame: { type: 'constructor' }, effects: [] },
])('$frame', ({ frame, effects }) => {
  // The result is compared without waiting, so dispatching must stay synchronous.
  dispatchServerEvent(frame)
  expect(heard).toEqual(effects)
})

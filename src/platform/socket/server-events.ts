/*
 * Translates pushed frames into effects in this window: events on the local bus, DOM events on
 * `window` and the dismissal of notices. dispatchServerEvent first runs the handler for a type
 * that needs more than forwarding, then looks the type up in the map and passes the frame on
 * unchanged. message.read and thread.unread take both ways. The only state kept between frames is
 * whether a welcome has come before.
 */
import { emitWsEvent } from '~/platform/bridge/event-bus'
import type { LocalEventName } from '~/platform/bridge/events'
import { type Fields, fieldsOf, textOf } from '~/platform/bridge/json-fields'
import { dismissAllNotifications, dismissConversationBanners, dismissNotifications } from '~/platform/notices/message-notices'
import { setWsState } from './connection-state'
import { toMessageRecord } from './message-record'

/** Frames that reach their listeners as the server sent them, by the local event that announces them. */
const forwardedFrames = new Map<string, LocalEventName>([
  ['message.read', 'messages:read-sync'],
  ['message.update', 'message.update'],
  ['message.deleted', 'message:deleted'],
  ['message.edited', 'message:edited'],
  ['message.pinned', 'message:pinned'],
  ['message.unpinned', 'message:unpinned'],
  ['message.reacted', 'message:reacted'],
  ['mail_card.summarized', 'mail-card:summarized'],
  ['message.screen_share_ended', 'message:screen-share-ended'],
  ['attachment.annotations_updated', 'attachment:annotations-updated'],
  ['thread.unread', 'thread.unread'],
  ['thread.subscription', 'thread.subscription'],
  ['thread.read', 'thread.read'],
  ['channel.read', 'channel.read'],
  ['dm.read', 'dm.read'],
  ['presence', 'presence:update'],
  ['presence:snapshot', 'presence:snapshot'],
  ['channel.created', 'channel:created'],
  ['channel.updated', 'channel:updated'],
  ['channel.deleted', 'channel:deleted'],
  ['subscription.created', 'subscription:created'],
  ['subscription.updated', 'subscription:updated'],
  ['subscription.deleted', 'subscription:deleted'],
  ['subscription.reordered', 'subscription:reordered'],
  ['section.updated', 'section:updated'],
  ['proposal.created', 'proposal:changed'],
  ['proposal.updated', 'proposal:changed'],
  ['task.created', 'task:event'],
  ['task.updated', 'task:event'],
  ['task.commented', 'task:event'],
  ['task.deleted', 'task:event'],
  ['calendar.event_upsert', 'calendar:event'],
  ['calendar.event_delete', 'calendar:event'],
  ['calendar.reminder', 'calendar:reminder'],
  ['mail.new', 'mail:new'],
  ['mail.contacts.changed', 'mail:contacts:changed'],
  ['shared-plugin-data:changed', 'plugin:shared:changed'],
  ['prefs.updated', 'prefs:updated'],
])

/** Turns a pushed server frame into the local events of this window. Types this client does not know are dropped. */
export function dispatchServerEvent(frame: unknown): void {
  const fields = fieldsOf(frame)
  const type = textOf(fields.type)
  if (!type) return
  if (type === 'welcome') welcome(fields)
  if (type === 'notification') announceMessage(fields)
  if (type === 'notifications.read-all') announceAllRead()
  // Runs before the frame is forwarded, so the notices are already dismissed when listeners of
  // messages:read-sync hear of it.
  if (type === 'message.read') dropReadNotices(fields)
  const event = forwardedFrames.get(type)
  // Several types may share one event: task.created and task.deleted both arrive as task:event.
  // The fields go along whole, so a listener can tell them apart by `type`.
  if (event) emitWsEvent(event, fields)
  // Comes after forwarding, so listeners have the new count before the notices of the thread go.
  if (type === 'thread.unread') dropThreadNotices(fields)
}

/** Whether this window has seen a welcome: every later one means that the connection was lost in between. */
let welcomed = false

function welcome(frame: Fields): void {
  // The state turns to connected here and not when the socket opens, because only the welcome
  // shows that the server answered the hello.
  setWsState('connected')
  emitWsEvent('ws:welcome', { subscriptions: Array.isArray(frame.subscriptions) ? frame.subscriptions : [] })
  // The first welcome raises ws:welcome alone, each later one raises ws:reconnected after it. The
  // flag is not reset here, so a deliberate stop and start counts as a reconnection too.
  if (welcomed) emitWsEvent('ws:reconnected', {})
  welcomed = true
}

function announceMessage(frame: Fields): void {
  const message = toMessageRecord(frame.notification)
  // A notification without an id gives no record and is dropped silently.
  if (message) emitWsEvent('message:new', message)
}

function announceAllRead(): void {
  dismissAllNotifications()
  fireWindowEvent('parlora:read-all')
  emitWsEvent('notifications:read-changed', undefined)
}

/** What was read here or on another of the user's devices needs no notice any more. */
function dropReadNotices(frame: Fields): void {
  const channel = textOf(frame.channel)
  const id = textOf(frame.notification_id)
  // The channel wins over the id: with channel "general" and id n1 the banners of the whole
  // conversation go, with channel null only n1 does. With neither, just the window event below is
  // fired.
  if (channel) dismissConversationBanners({ channel_slug: channel })
  else if (id) dismissNotifications([id])
  fireWindowEvent('parlora:read-sync', frame)
}

function dropThreadNotices(frame: Fields): void {
  const parent = textOf(frame.parent_id)
  // The comparison is strict: a missing count or the text "0" leaves the notices alone, as does a
  // count of 3.
  if (!parent || frame.unread_count !== 0) return
  dismissConversationBanners({ thread_parent_id: parent })
  // Listeners get only a conversation key here, such as "thread:p1", whereas message.read hands
  // them its whole frame.
  fireWindowEvent('parlora:read-sync', { conv_key: `thread:${parent}` })
}

function fireWindowEvent(name: string, detail?: unknown): void {
  window.dispatchEvent(new CustomEvent(name, { detail }))
}

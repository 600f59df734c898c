/*
 * Offers events of the local bus as subscribe methods of the bridge, one member per event. The
 * members are created when the module loads, but a listener is registered only when a caller
 * passes its callback. Events that begin as server frames are raised by dispatchServerEvent, and
 * the names used here must be the local ones, not the frame types: the frame message.read is heard
 * as messages:read-sync.
 */
import type { CoreBridge } from '~/platform/bridge/core'
import { onWsEvent } from '~/platform/bridge/event-bus'
import type { LocalEventName, SubscribeTo } from '~/platform/bridge/events'

/**
 * Binds an event name and returns the function that subscribes to it. The caller gets back
 * whatever onWsEvent returns for the callback. The type parameter ties the callback to the payload
 * of exactly this event, so a wrong pairing fails when types are checked.
 */
export function localEventSubscriber<Name extends LocalEventName>(name: Name): SubscribeTo<Name> {
  return (callback) => onWsEvent(name, callback)
}

/**
 * Payloads differ in how far they were prepared. onMessage gets a finished message record, while
 * onReadSync, onThreadUnread and the others fed by forwarded frames get the fields as the server
 * sent them. onProposalChanged fires for both created and updated proposals.
 */
export const eventMembers = {
  onMessage: localEventSubscriber('message:new'),
  onConnectionState: localEventSubscriber('ws:state'),
  onWelcome: localEventSubscriber('ws:welcome'),
  onWsReconnected: localEventSubscriber('ws:reconnected'),
  onLoggedOut: localEventSubscriber('auth:logged-out'),

  onReadSync: localEventSubscriber('messages:read-sync'),
  onMessageUpdate: localEventSubscriber('message.update'),
  onMessageDeleted: localEventSubscriber('message:deleted'),
  onMessageEdited: localEventSubscriber('message:edited'),
  onMessagePinned: localEventSubscriber('message:pinned'),
  onMessageUnpinned: localEventSubscriber('message:unpinned'),
  onMessageReacted: localEventSubscriber('message:reacted'),
  onMailCardSummarized: localEventSubscriber('mail-card:summarized'),
  onMessageScreenShareEnded: localEventSubscriber('message:screen-share-ended'),
  onAttachmentAnnotationsUpdated: localEventSubscriber('attachment:annotations-updated'),
  onThreadUnread: localEventSubscriber('thread.unread'),
  onThreadSubscription: localEventSubscriber('thread.subscription'),
  onThreadRead: localEventSubscriber('thread.read'),
  onChannelRead: localEventSubscriber('channel.read'),
  onDmRead: localEventSubscriber('dm.read'),
  onNotificationsReadChanged: localEventSubscriber('notifications:read-changed'),

  onPresenceUpdate: localEventSubscriber('presence:update'),
  onPresenceSnapshot: localEventSubscriber('presence:snapshot'),

  onChannelCreated: localEventSubscriber('channel:created'),
  onChannelUpdated: localEventSubscriber('channel:updated'),
  onChannelDeleted: localEventSubscriber('channel:deleted'),
  onSubscriptionCreated: localEventSubscriber('subscription:created'),
  onSubscriptionUpdated: localEventSubscriber('subscription:updated'),
  onSubscriptionDeleted: localEventSubscriber('subscription:deleted'),
  onSubscriptionReordered: localEventSubscriber('subscription:reordered'),
  onSectionsUpdated: localEventSubscriber('section:updated'),

  onProposalChanged: localEventSubscriber('proposal:changed'),
  onTaskEvent: localEventSubscriber('task:event'),
  onCalendarEvent: localEventSubscriber('calendar:event'),
  onCalendarReminder: localEventSubscriber('calendar:reminder'),

  // Only the desktop host raises these.
  onOutboxFlushed: localEventSubscriber('messages:outbox-flushed'),
  onTransitionToMain: localEventSubscriber('auth:transition-to-main'),
  onNavigateMessage: localEventSubscriber('message:navigate'),
  onImageViewerAnnotate: localEventSubscriber('image-viewer:annotate'),
  onImageViewerDownload: localEventSubscriber('image-viewer:download'),
} satisfies Partial<CoreBridge>

import type { CoreBridge } from '~/platform/bridge/core'
import { onWsEvent } from '~/platform/bridge/event-bus'
import type { LocalEventName, SubscribeTo } from '~/platform/bridge/events'

export function localEvent<Name extends LocalEventName>(name: Name): SubscribeTo<Name> {
  return (callback) => onWsEvent(name, callback)
}

export const eventMembers = {
  onMessage: localEvent('message:new'),
  onConnectionState: localEvent('ws:state'),
  onWelcome: localEvent('ws:welcome'),
  onWsReconnected: localEvent('ws:reconnected'),
  onLoggedOut: localEvent('auth:logged-out'),

  onReadSync: localEvent('messages:read-sync'),
  onMessageUpdate: localEvent('message.update'),
  onMessageDeleted: localEvent('message:deleted'),
  onMessageEdited: localEvent('message:edited'),
  onMessagePinned: localEvent('message:pinned'),
  onMessageUnpinned: localEvent('message:unpinned'),
  onMessageReacted: localEvent('message:reacted'),
  onMailCardSummarized: localEvent('mail-card:summarized'),
  onMessageScreenShareEnded: localEvent('message:screen-share-ended'),
  onAttachmentAnnotationsUpdated: localEvent('attachment:annotations-updated'),
  onThreadUnread: localEvent('thread.unread'),
  onThreadSubscription: localEvent('thread.subscription'),
  onThreadRead: localEvent('thread.read'),
  onChannelRead: localEvent('channel.read'),
  onDmRead: localEvent('dm.read'),
  onNotificationsReadChanged: localEvent('notifications:read-changed'),

  onPresenceUpdate: localEvent('presence:update'),
  onPresenceSnapshot: localEvent('presence:snapshot'),

  onChannelCreated: localEvent('channel:created'),
  onChannelUpdated: localEvent('channel:updated'),
  onChannelDeleted: localEvent('channel:deleted'),
  onSubscriptionCreated: localEvent('subscription:created'),
  onSubscriptionUpdated: localEvent('subscription:updated'),
  onSubscriptionDeleted: localEvent('subscription:deleted'),
  onSubscriptionReordered: localEvent('subscription:reordered'),
  onSectionsUpdated: localEvent('section:updated'),

  onProposalChanged: localEvent('proposal:changed'),
  onTaskEvent: localEvent('task:event'),
  onCalendarEvent: localEvent('calendar:event'),
  onCalendarReminder: localEvent('calendar:reminder'),

  // Only the desktop host raises these.
  onOutboxFlushed: localEvent('messages:outbox-flushed'),
  onTransitionToMain: localEvent('auth:transition-to-main'),
  onNavigateMessage: localEvent('message:navigate'),
  onImageViewerAnnotate: localEvent('image-viewer:annotate'),
  onImageViewerDownload: localEvent('image-viewer:download'),
} satisfies Partial<CoreBridge>

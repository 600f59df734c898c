/*
 * Maps event subscriptions of the bridge to readers that turn a raw payload into its typed record.
 * `withReaders` looks up each key on the host and wraps the subscription found there, so a payload
 * passes its reader before a listener sees it. A reader that gives undefined makes the wrapper
 * drop the event with a console warning. `onMessage` has no entry here, because `withReaders`
 * pairs it with `readMessage` itself, and only where `__web` is not set.
 */
import type { CoreBridge } from '../core'
import type { Subscribe } from '../events'
import { booleanOf, idOf, listOf, numberOf, optional, type Reader, recordOf, textOf, textOrNull, timeTextOf } from '../json-fields'
import { nullable, optionalList, readAnnotation, readLastReplyBy, readReaction } from './messages'

type EventReaders = {
  /**
   * `NonNullable` is needed because an optional subscription includes undefined and would
   * otherwise fall to `never`. A reader under the name of a member that is no subscription does
   * not compile.
   */
  [Name in keyof CoreBridge]?: NonNullable<CoreBridge[Name]> extends Subscribe<infer Event> ? Reader<Event> : never
}

/** That something has happened counts more than when. */
const timeOrNow = (value: unknown) => timeTextOf(value) ?? new Date().toISOString()
/** An edit may leave no text beside the attachments. */
const bodyOf = (value: unknown) => (typeof value === 'string' ? value : undefined)

const notification_id = idOf
/**
 * Both are required: a read event without a readable time is dropped, not given the present one as
 * `timeOrNow` would.
 */
const cursorFields = { user_tag: idOf, last_read_at: timeTextOf }
/**
 * A missing `last_seen_at` stays missing, while an unreadable one becomes null.
 */
const readPresence = recordOf({ user_tag: idOf, online: optional(booleanOf), last_seen_at: nullable(timeTextOf) })

/** An event that lacks what it is about is dropped. */
export const eventReaders: EventReaders = {
  onReadSync: recordOf({ notification_ids: optionalList(idOf), notification_id: optional(idOf), channel: nullable(textOf) }),
  onMessageUpdate: recordOf({
    notification_id,
    channel_slug: nullable(textOf),
    reply_count_delta: optional(numberOf),
    last_reply_at: nullable(timeTextOf),
    last_reply_by: nullable(readLastReplyBy),
  }),
  onMessageDeleted: recordOf({ notification_id, deleted_at: timeOrNow, channel_slug: nullable(textOf) }),
  onMessageEdited: recordOf({ notification_id, body: bodyOf, edited_at: timeOrNow }),
  onMessagePinned: recordOf({ notification_id, channel_slug: '', pinned_at: timeOrNow, pinned_by: textOrNull }),
  onMessageUnpinned: recordOf({ notification_id, channel_slug: '' }),
  onMessageReacted: recordOf({ notification_id, reactions: optionalList(readReaction).optional }),
  onMailCardSummarized: recordOf({ card_id: idOf, summary: textOrNull, summary_status: textOf }),
  onMessageScreenShareEnded: recordOf({ notification_id, ended_at: timeOrNow }),
  onAttachmentAnnotationsUpdated: recordOf({
    notification_id,
    attachment_index: numberOf,
    attachment: optional(recordOf({ annotations: listOf(readAnnotation) })),
  }),
  onThreadUnread: recordOf({ parent_id: idOf, unread_count: numberOf }),
  onThreadSubscription: recordOf({ parent_id: idOf, parent_deleted: false, parent_deleted_at: nullable(timeTextOf) }),
  onThreadRead: recordOf({ parent_id: idOf, ...cursorFields }),
  onChannelRead: recordOf({ channel_slug: textOf, ...cursorFields }),
  onDmRead: recordOf(cursorFields),
  onPresenceUpdate: readPresence,
  onPresenceSnapshot: recordOf({ presence: listOf(readPresence) }),
}

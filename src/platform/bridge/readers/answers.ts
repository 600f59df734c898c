/*
 * Turns untyped answers of a host into the records the bridge promises. Each table maps a method's
 * name to the reader for its answer, and the compiler checks that the reader yields what that
 * method resolves to. The readers are put together from small field readers, with shared groups of
 * fields spread into several records. All of them are built once, when the module loads, so a
 * shared constant has to stand above the tables that use it.
 */
import type { SharedBridge } from '../bridge'
import type { SidebarSection } from '../core'
import {
  booleanOf,
  fieldsOf,
  idOf,
  listOf,
  mustRead,
  numberOf,
  oneOf,
  optional,
  orElse,
  type Reader,
  recordOf,
  recordOrDefaults,
  textOf,
  textOrNull,
  timeOrNull,
  timeTextOf,
} from '../json-fields'
import type { ThreadsBridge } from '../namespaces/threads'
import type { AttachmentRecord, ChannelRecord } from '../records'
import {
  messageFields,
  nullable,
  optionalList,
  priorityOf,
  readAttachment,
  readLastReplyBy,
  readMessage,
  readReaction,
  readSender,
} from './messages'

/** For some members of a namespace, the reader of their answer. */
type AnswerReaders<Members> = {
  /**
   * Infers what a method's promise resolves to and demands a reader of exactly that kind: for
   * `unreadSummary` it is { total_unread: number }. NonNullable drops the undefined of optional
   * methods, which would otherwise fail the test. Members that return no promise become `never`,
   * so no reader can be entered for them. The `?` lets a table cover only some methods.
   */
  [Name in keyof Members]?: NonNullable<Members[Name]> extends (...args: never[]) => Promise<infer Answer>
    ? (value: unknown) => Answer
    : never
}

/**
 * Shorthands for fields that often lack a value. Names and readers are paired by position, so a
 * change in the order of one side needs the same change in the other.
 */
const [text, time, count, flag] = [nullable(textOf), nullable(timeTextOf), optional(numberOf), optional(booleanOf)]

/**
 * Plain values such as '' and false stand among the readers. The `name` may come out empty here;
 * `readChannel` deals with that.
 */
const readChannelFields = recordOf({
  _id: optional(idOf),
  slug: idOf,
  name: '',
  description: optional(textOf),
  kind: text,
  visibility: orElse(oneOf(['public', 'private']), 'public'),
  history_visibility: optional(oneOf(['full', 'since_join'])),
  tags: optionalList(textOf),
  archived: flag,
  archived_at: time,
  archived_by: text,
  created_by: text,
  default_subscribe: flag,
  default_priority: optional(priorityOf),
  unread_count: count,
  message_count: count,
  mention_count: count,
  last_activity_at: time,
  subscription: nullable(
    recordOf({
      subscribed: false,
      pinned: flag,
      pinned_at: time,
      sort_order: count,
      muted: flag,
      section_id: nullable(idOf),
      min_priority: optional(priorityOf),
    }),
  ),
})

/**
 * An unreadable channel stays undefined through the `&&`. A nameless one shows its slug: slug
 * 'general' with name '' gets the name 'general'. This needs `||`, because `??` would keep the
 * empty text.
 */
const readChannel: Reader<ChannelRecord> = (value) => {
  const channel = readChannelFields(value)
  return channel && { ...channel, name: channel.name || channel.slug }
}

const readSectionFields = recordOf({
  section_id: idOf,
  name: '',
  emoji: nullable(textOf),
  collapsed: optional(booleanOf),
  sort_order: optional(numberOf),
})

/**
 * Accepts a section's id under `section_id` or `id`, with `section_id` first. So { id: 'a1', name:
 * 'Team' } is read with section_id 'a1'. The spread comes before the assignment; the other way
 * round, a null `section_id` in the answer would overwrite the id just found.
 */
function readSection(value: unknown): SidebarSection | undefined {
  const fields = fieldsOf(value)
  return readSectionFields({ ...fields, section_id: fields.section_id ?? fields.id })
}

export const readSections = listOf(readSection)

/**
 * Shared by channel members and, through `profileFields`, by `searchUsers` and `resolveProfiles`;
 * a change here alters all three answers.
 */
const personFields = { user_tag: idOf, display_name: textOrNull, email: textOrNull }
const profileFields = { ...personFields, avatar_url: textOrNull, departed: flag, last_seen_at: time }
/** Macs spell the Hangul of a file's name in single letters, which other systems show apart and no search finds. */
function readUploaded(value: unknown): AttachmentRecord {
  // The next line reads `uploaded.name` at once and the function's return type has no undefined,
  // so this step must yield a record or not return.
  const uploaded = mustRead(readAttachment, value)
  // The order of the spreads matters: the raw fields come first to keep what the reader leaves
  // out, the checked ones then replace their raw twins, and the composed name goes last. NFC joins
  // the three letters ᄒ, ᅡ and ᆫ into the one character 한.
  return { ...fieldsOf(value), ...uploaded, name: uploaded.name.normalize('NFC') }
}

/**
 * Serves both channels and threads, whose read states have the same form; a direct message has
 * just one `last_read_at` and its own reader.
 */
const readState = recordOrDefaults({ members: listOf(recordOf({ user_tag: idOf, last_read_at: time, subscribed_at: time })) })
/**
 * Spread into both the channel sync and the inbox items, so the two describe a thread's replies
 * alike. An unreadable last replier becomes null and does not cost the rest of the record.
 */
const replyFields = { reply_count: 0, last_reply_at: timeOrNull, last_reply_by: orElse(readLastReplyBy, null) }

/**
 * A method without an entry here has no reader in this table. When a method's answer type changes
 * in `SharedBridge`, its entry stops compiling if the reader no longer fits.
 */
export const answerReaders: AnswerReaders<SharedBridge> = {
  fetchChannels: listOf(readChannel),
  fetchChannelMembers: listOf(
    recordOf({ ...personFields, platform: text, user_kind: optional(oneOf(['internal', 'external'])), muted: flag, online: flag }),
  ),
  fetchChannelMemberAudit: listOf(
    recordOf({
      action: textOf,
      actor_tag: textOrNull,
      actor_display_name: text,
      actor_is_admin: flag,
      target_tag: text,
      target_display_name: text,
      detail_before: text,
      detail_after: text,
      created_at: '',
    }),
  ),
  listInvites: listOf(recordOf({ email: textOf })),
  searchUsers: listOf(recordOf({ ...profileFields, platform: text })),
  resolveProfiles: listOf(recordOf(profileFields)),
  fetchChannelReadState: readState,
  fetchThreadReadState: readState,
  fetchDmReadState: recordOrDefaults({ last_read_at: time }),
  uploadFile: readUploaded,
  sendMessage: recordOrDefaults({ notification_id: optional(idOf), queued: flag, queued_count: count }),
  editMessage: recordOrDefaults({ body: optional(textOf), edited_at: optional(timeTextOf), unchanged: flag }),
  reactToMessage: recordOrDefaults({ reactions: optionalList(readReaction) }),
  fetchMessageRevisions: recordOrDefaults({
    current: recordOrDefaults({ body: '', edited_at: timeOrNull }),
    revisions: listOf(recordOf({ body: '', replaced_at: timeOrNull })),
  }),
  syncChannelReplyMeta: listOf(recordOf({ id: idOf, ...replyFields })),
}

/** The web adapter builds these records itself, from the server's own form. */
export const messageListReaders: AnswerReaders<SharedBridge> = {
  fetchMessages: listOf(readMessage),
  searchMessages: listOf(readMessage),
  fetchPinnedMessages: recordOrDefaults({ messages: listOf(readMessage) }),
  fetchNotificationFeed: recordOrDefaults({
    messages: listOf(readMessage),
    has_more: false,
    oldest_at: timeOrNull,
    last_read_at: timeOrNull,
    unread: 0,
  }),
}

/**
 * `parent` is optional, so an item can do without its preview, but `parent_id` is what the other
 * thread calls need and has no default.
 */
const readInboxItem = recordOf({
  parent_id: idOf,
  parent: optional(
    recordOf({ id: idOf, sender: readSender, title: text, body_preview: '', created_at: optional(timeTextOf), deleted: flag }),
  ),
  channel_slug: text,
  ...replyFields,
  unread_count: 0,
  muted: flag,
})

/**
 * Leaves out `aiReply`, and also `follow`, `mute` and their opposites, which promise only
 * `unknown`. In `replies`, `created_at` follows the spread so that it wins over a field of the
 * same name in `messageFields`.
 */
export const threadAnswerReaders: AnswerReaders<ThreadsBridge> = {
  replies: recordOrDefaults({ parent_id: optional(idOf), replies: listOf(recordOf({ ...messageFields, created_at: time })) }),
  inbox: recordOrDefaults({ threads: listOf(readInboxItem), total_unread: count }),
  unreadSummary: recordOrDefaults({ total_unread: 0 }),
  markRead: recordOrDefaults({ unread_count: 0 }),
}

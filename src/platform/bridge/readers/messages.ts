import {
  booleanOf,
  type Fields,
  fieldsOf,
  idOf,
  listOf,
  numberOf,
  oneOf,
  optional,
  orElse,
  plainFileName,
  type Reader,
  recordOf,
  recordOrDefaults,
  textOf,
  textOrNull,
  timeTextOf,
} from '../json-fields'
import type { AnnotationShape, AttachmentRecord, LastReplyBy, MessageRecord, MessageSender, Reaction } from '../records'

export const priorityOf = oneOf(['low', 'normal', 'high'])

/** A field that may be missing. One that is there but can't be read counts as null. */
export const nullable = <T>(read: Reader<T>) => optional((value) => (value === undefined ? undefined : (read(value) ?? null)))

/** A list that may be missing, which is not the same as an empty one. */
export const optionalList = <T>(read: Reader<T>) => optional((value) => (Array.isArray(value) ? listOf(read)(value) : undefined))

/** Epoch milliseconds of a time that comes as such or as a text. */
export function millisecondsOf(value: unknown): number | undefined {
  const time = new Date(numberOf(value) ?? textOf(value) ?? Number.NaN).getTime()
  return time > 0 ? time : undefined
}

const readPoint = recordOf({ x: numberOf, y: numberOf })
const color = '#ef4444'
const readLine = recordOf({ type: oneOf(['arrow', 'rect']), start: readPoint, end: readPoint, color, width: 3 })
const readLabel = recordOf({ type: oneOf(['text']), pos: readPoint, text: textOf, color, fontSize: 16 })
const readStroke = recordOf({ type: oneOf(['pen']), points: listOf(readPoint), color, width: 3 })

export function readAnnotation(value: unknown): AnnotationShape | undefined {
  const stroke = readStroke(value)
  return stroke?.points.length ? stroke : (readLine(value) ?? readLabel(value))
}

function lengthOf(value: unknown): number | undefined {
  const length = numberOf(value)
  return length && length > 0 ? length : undefined
}

/** Never leaves one out: attachments are named by their position. */
export const readAttachment: Reader<AttachmentRecord> = recordOrDefaults({
  url: '',
  name: plainFileName,
  mime: '',
  size: 0,
  width: optional(lengthOf),
  height: optional(lengthOf),
  thumbUrl: optional(textOf),
  thumbWidth: optional(lengthOf),
  thumbHeight: optional(lengthOf),
  blurDataUri: optional(textOf),
  annotations: optionalList(readAnnotation),
})

export function readReaction(value: unknown): Reaction | undefined {
  const { emoji, count, user_tags } = fieldsOf(value)
  const tags = listOf(idOf)(user_tags)
  return typeof emoji === 'string' && emoji ? { emoji, count: numberOf(count) ?? tags.length, user_tags: tags } : undefined
}

export const readLastReplyBy: Reader<LastReplyBy> = recordOf({ id: idOf, display_name: nullable(textOf), at: orElse(timeTextOf, '') })

export function readSender(value: unknown): MessageSender | null {
  const { type, id, display_name } = fieldsOf(value)
  if (!type && !id) return null
  return { type: type === 'service' ? 'service' : 'user', id: idOf(id) ?? '', display_name: textOrNull(display_name) }
}

/** Each card is read by `messageCard`, which knows its type. */
const payloadOf = (value: unknown): Fields | null => (typeof value === 'object' && value !== null ? fieldsOf(value) : null)

/** What a message and a thread's reply have in common: all but the time. */
export const messageFields = {
  id: idOf,
  channel_slug: textOrNull,
  target_users: optionalList(idOf),
  sender: readSender,
  title: textOrNull,
  body: orElse(idOf, ''),
  priority: orElse(priorityOf, 'normal'),
  msg_type: orElse(textOf, 'standard'),
  payload: payloadOf,
  attachments: listOf(readAttachment),
  read: false,
  muted: optional(booleanOf),
  reply_to_id: orElse(idOf, null),
  reply_count: optional(numberOf),
  last_reply_at: nullable(timeTextOf),
  last_reply_by: nullable(readLastReplyBy),
  edited_at: nullable(timeTextOf),
  deleted_at: nullable(textOf),
  pinned_at: nullable(timeTextOf),
  pinned_by: nullable(idOf),
  reactions: optionalList(readReaction),
}

/** Only the id is required; whatever else is malformed reads as missing. */
export const readMessage: Reader<MessageRecord> = recordOf({
  ...messageFields,
  received_at: (value: unknown) => millisecondsOf(value) ?? Date.now(),
})

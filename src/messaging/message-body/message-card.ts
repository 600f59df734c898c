/*
 * Reads the untyped payload of a message into a typed card. The message type selects the payload
 * key and the reader, and the reader builds a new record field by field, so keys it does not name
 * are left behind. A single bad field is left out or replaced by a plain default and does not cost
 * the card; only missing data as a whole does. Nothing is kept between calls.
 */
import type {
  AckRequestPayload,
  AndroidMirrorPayload,
  CameraPayload,
  DocRequestPayload,
  ForwardPayload,
  InventoryPayload,
  MailCardPayload,
  ReportPayload,
  ScreenSharePayload,
  SecretCard,
  VaultFilePayload,
} from '~/platform/bridge/card-records'
import { type Fields, isRecord, numberOf, oneOf, plainFileName, textOf, timeTextOf } from '~/platform/bridge/json-fields'
import type { MessageRecord } from '~/platform/bridge/records'

/** The card that stands in place of a special message's text. */
export type MessageCard =
  | { type: 'doc_request'; record: DocRequestPayload }
  | { type: 'ack_request'; record: AckRequestPayload }
  | { type: 'mail_card'; record: MailCardPayload }
  | { type: 'vault_file'; record: VaultFilePayload }
  | { type: 'inventory_item'; record: InventoryPayload }
  | { type: 'forwarded'; record: ForwardPayload }
  | { type: 'report'; record: ReportPayload }
  | { type: 'screen_share'; record: ScreenSharePayload }
  | { type: 'android_mirror'; record: AndroidMirrorPayload }
  | { type: 'secret'; record: SecretCard }
  | { type: 'camera'; record: CameraPayload }

/**
 * Text for a label or value that may be a number: 1284 gives "1284" and 0 gives "0". Null counts
 * as an object for `typeof`, so it gives an empty text just like objects and arrays, and undefined
 * does so through the fallback.
 */
const figure = (value: unknown) => (typeof value === 'object' ? '' : String(value ?? ''))
/**
 * Only the boolean itself counts; the text "true" or the number 1 gives false, as does a missing
 * field.
 */
const flag = (value: unknown) => value === true

/** The message's card, or null for plain messages, unknown types, and special messages without the data of their type. */
export function messageCard({ msg_type, payload }: Pick<MessageRecord, 'msg_type' | 'payload'>): MessageCard | null {
  if (!payload) return null
  // Looks up the data under its key and calls the reader only for an object, so the readers below
  // need not check `data` themselves. Anything else there, such as a text, gives null.
  const read = <Card>(key: string, toCard: (data: Fields) => Card) => {
    const data = payload[key]
    return isRecord(data) ? toCard(data) : null
  }
  // Inside a case `msg_type` is narrowed to that one literal, so the card's type and the record's
  // shape are checked against each other by `MessageCard`.
  switch (msg_type) {
    case 'doc_request':
      return read('doc_request', (data) => ({ type: msg_type, record: docRequest(data) }))
    case 'ack_request':
      return read('ack_request', (data) => ({ type: msg_type, record: ackRequest(data) }))
    case 'mail_card':
      return read('mail_card', (data) => ({ type: msg_type, record: mailCard(data) }))
    case 'vault_file':
      return read('vault_file', (data) => ({ type: msg_type, record: vaultFile(data) }))
    case 'inventory_item':
      // The payload key is not always the message type: here it is "inventory", and for
      // "forwarded" it is "forward". Looking under the type's name would find nothing.
      return read('inventory', (data) => ({ type: msg_type, record: libraryItem(data) }))
    case 'forwarded':
      return read('forward', (data) => ({ type: msg_type, record: forwardedMessage(data) }))
    case 'report':
      return read('report', (data) => ({ type: msg_type, record: report(data) }))
    case 'screen_share':
      return read('screen_share', (data) => ({ type: msg_type, record: screenShare(data) }))
    case 'android_mirror':
      return read('android_mirror', (data) => ({ type: msg_type, record: androidMirror(data) }))
    case 'secret':
      return read('secret', (data) => ({ type: msg_type, record: sharedPassword(data) }))
    case 'camera':
      return read('camera', (data) => ({ type: msg_type, record: camera(data) }))
    // Ordinary messages end up here even if they carry a payload, as do types that this code does
    // not know.
    default:
      return null
  }
}

/**
 * Where a record must have an id, a missing one becomes an empty text, so the card still appears.
 * The other fields may be undefined, and a mode or status outside its list is left out.
 */
const docRequest = (data: Fields): DocRequestPayload => ({
  request_id: textOf(data.request_id) ?? '',
  title: textOf(data.title),
  mode: oneOf(['assigned', 'open'])(data.mode),
  status: oneOf(['open', 'closed'])(data.status),
  due_at: timeTextOf(data.due_at),
  requester_tag: textOf(data.requester_tag),
  assignee_count: numberOf(data.assignee_count),
})

/**
 * Follows the same pattern as `docRequest`, with the number of people required in place of the
 * assignees.
 */
const ackRequest = (data: Fields): AckRequestPayload => ({
  request_id: textOf(data.request_id) ?? '',
  title: textOf(data.title),
  status: oneOf(['open', 'closed'])(data.status),
  due_at: timeTextOf(data.due_at),
  required_count: numberOf(data.required_count),
})

/**
 * The date is kept as plain text, unlike the due times above, which go through `timeTextOf`. A
 * summary status other than the three listed is left out, so a summary can be present without a
 * status.
 */
const mailCard = (data: Fields): MailCardPayload => ({
  card_id: textOf(data.card_id) ?? '',
  subject: textOf(data.subject),
  from_name: textOf(data.from_name),
  from_addr: textOf(data.from_addr),
  date: textOf(data.date),
  preview: textOf(data.preview),
  has_attach: flag(data.has_attach),
  attach_count: numberOf(data.attach_count),
  summary: textOf(data.summary),
  summary_status: oneOf(['pending', 'completed', 'failed'])(data.summary_status),
})

/**
 * An empty file name becomes undefined, so whoever shows the file can tell by one check that there
 * is no name. A size sent as the text "12" is left out and not converted.
 */
const vaultFile = (data: Fields): VaultFilePayload => ({
  file_id: textOf(data.file_id) ?? '',
  name: plainFileName(data.name) || undefined,
  size: numberOf(data.size),
  version_no: numberOf(data.version_no),
})

/**
 * No field is required here, so an empty object still gives a card. The title is treated as a file
 * name, in the same way as the name of a vault file.
 */
const libraryItem = (data: Fields): InventoryPayload => ({
  item_id: textOf(data.item_id),
  kind: textOf(data.kind),
  title: plainFileName(data.title) || undefined,
  owner_user_tag: textOf(data.owner_user_tag),
  thumb_url: textOf(data.thumb_url),
})

/**
 * With a source other than "channel" or "dm" only that field is lost: a forward from "mail" still
 * shows its original body.
 */
const forwardedMessage = (data: Fields): ForwardPayload => ({
  original_sender_tag: textOf(data.original_sender_tag),
  original_sender_name: textOf(data.original_sender_name),
  source: oneOf(['channel', 'dm'])(data.source),
  source_label: textOf(data.source_label),
  original_title: textOf(data.original_title),
  original_body: textOf(data.original_body),
  reply_count: numberOf(data.reply_count),
  last_reply_at: timeTextOf(data.last_reply_at),
  last_reply_by_tag: textOf(data.last_reply_by_tag),
  last_reply_by_name: textOf(data.last_reply_by_name),
})

/**
 * The figures are an array in every case, empty if the data has none, so they can be mapped
 * without a check. Entries that are no objects are dropped, whereas one without a label stays with
 * an empty text: [{ value: 5 }, null] gives one entry with the value "5".
 */
const report = (data: Fields): ReportPayload => ({
  title: textOf(data.title),
  summary: textOf(data.summary),
  kpis: (Array.isArray(data.kpis) ? data.kpis : []).filter(isRecord).map((kpi) => ({
    label: figure(kpi.label),
    value: figure(kpi.value),
  })),
  slug: textOf(data.slug),
  share_token: textOf(data.share_token),
  portal_base: textOf(data.portal_base),
  rev: data.rev,
})

/**
 * "broadcast" is the only mode that is recognized; any other becomes undefined, which
 * `openScreenShareFromCard` treats as joining. An unknown status is undefined as well, and that
 * function does not take it for ended.
 */
const screenShare = (data: Fields): ScreenSharePayload => ({
  call_id: textOf(data.call_id),
  sharer_tag: textOf(data.sharer_tag),
  sharer_name: textOf(data.sharer_name),
  sharer_device_id: textOf(data.sharer_device_id),
  source_label: textOf(data.source_label),
  status: oneOf(['live', 'ended'])(data.status),
  mode: oneOf(['broadcast'])(data.mode),
  broadcast_id: textOf(data.broadcast_id),
})

/**
 * The status is any text here and not one of a list; `openAndroidMirrorFromCard` compares it with
 * "live" itself. Control counts as allowed only if the data says so with a real true.
 */
const androidMirror = (data: Fields): AndroidMirrorPayload => ({
  session_id: textOf(data.session_id),
  status: textOf(data.status),
  device_label: textOf(data.device_label),
  control_allowed: flag(data.control_allowed),
  screen_call_id: textOf(data.screen_call_id),
  screen_sharer_device_id: textOf(data.screen_sharer_device_id),
  host_name: textOf(data.host_name),
  host_user_tag: textOf(data.host_user_tag),
})

/**
 * The expiry is null whatever the data holds, so this record cannot tell when the access ends. A
 * level other than "use" or "edit" is left out.
 */
const sharedPassword = (data: Fields): SecretCard => ({
  entry_id: textOf(data.entry_id) ?? '',
  entry_title: textOf(data.entry_title),
  username: textOf(data.username),
  level: oneOf(['use', 'edit'])(data.level),
  expires_at: null,
})

/**
 * All of these are optional texts, and none is compared with a list, so a protocol or transport
 * unknown here is passed on as it came.
 */
const camera = (data: Fields): CameraPayload => ({
  name: textOf(data.name),
  label: textOf(data.label),
  vendor: textOf(data.vendor),
  location: textOf(data.location),
  thumbnail: textOf(data.thumbnail),
  protocol: textOf(data.protocol),
  url: textOf(data.url),
  transport: textOf(data.transport),
  codec_hint: textOf(data.codec_hint),
})

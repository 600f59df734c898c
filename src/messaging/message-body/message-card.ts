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

type Fields = Record<string, unknown>

const isFields = (value: unknown): value is Fields => typeof value === 'object' && value !== null && !Array.isArray(value)
const text = (value: unknown) => (typeof value === 'string' && value ? value : undefined)
const number = (value: unknown) => (typeof value === 'number' && Number.isFinite(value) ? value : undefined)
const flag = (value: unknown) => value === true
const oneOf = <Value extends string>(value: unknown, ...allowed: Value[]) => allowed.find((candidate) => candidate === value)

/** The message's card, or null for plain messages, unknown types, and special messages without the data of their type. */
export function messageCard({ msg_type, payload }: Pick<MessageRecord, 'msg_type' | 'payload'>): MessageCard | null {
  if (!payload) return null
  const read = <Card>(key: string, toCard: (data: Fields) => Card) => {
    const data = payload[key]
    return isFields(data) ? toCard(data) : null
  }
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
    default:
      return null
  }
}

const docRequest = (data: Fields): DocRequestPayload => ({
  request_id: text(data.request_id) ?? '',
  title: text(data.title),
  mode: oneOf(data.mode, 'assigned', 'open'),
  status: oneOf(data.status, 'open', 'closed'),
  due_at: text(data.due_at),
  requester_tag: text(data.requester_tag),
  assignee_count: number(data.assignee_count),
})

const ackRequest = (data: Fields): AckRequestPayload => ({
  request_id: text(data.request_id) ?? '',
  title: text(data.title),
  status: oneOf(data.status, 'open', 'closed'),
  due_at: text(data.due_at),
  required_count: number(data.required_count),
})

const mailCard = (data: Fields): MailCardPayload => ({
  card_id: text(data.card_id) ?? '',
  subject: text(data.subject),
  from_name: text(data.from_name),
  from_addr: text(data.from_addr),
  date: text(data.date),
  preview: text(data.preview),
  has_attach: flag(data.has_attach),
  attach_count: number(data.attach_count),
  summary: text(data.summary),
  summary_status: oneOf(data.summary_status, 'pending', 'completed', 'failed'),
})

const vaultFile = (data: Fields): VaultFilePayload => ({
  file_id: text(data.file_id) ?? '',
  name: text(data.name),
  size: number(data.size),
  version_no: number(data.version_no),
})

const libraryItem = (data: Fields): InventoryPayload => ({
  item_id: text(data.item_id),
  kind: text(data.kind),
  title: text(data.title),
  owner_user_tag: text(data.owner_user_tag),
  thumb_url: text(data.thumb_url),
})

const forwardedMessage = (data: Fields): ForwardPayload => ({
  original_sender_tag: text(data.original_sender_tag),
  original_sender_name: text(data.original_sender_name),
  source: oneOf(data.source, 'channel', 'dm'),
  source_label: text(data.source_label),
  original_title: text(data.original_title),
  original_body: text(data.original_body),
  reply_count: number(data.reply_count),
  last_reply_at: text(data.last_reply_at),
  last_reply_by_tag: text(data.last_reply_by_tag),
  last_reply_by_name: text(data.last_reply_by_name),
})

const report = (data: Fields): ReportPayload => ({
  title: text(data.title),
  summary: text(data.summary),
  kpis: (Array.isArray(data.kpis) ? data.kpis : []).filter(isFields).map((kpi) => ({
    label: String(kpi.label ?? ''),
    value: String(kpi.value ?? ''),
  })),
  slug: text(data.slug),
  share_token: text(data.share_token),
  portal_base: text(data.portal_base),
  rev: data.rev,
})

const screenShare = (data: Fields): ScreenSharePayload => ({
  call_id: text(data.call_id),
  sharer_tag: text(data.sharer_tag),
  sharer_name: text(data.sharer_name),
  sharer_device_id: text(data.sharer_device_id),
  source_label: text(data.source_label),
  status: oneOf(data.status, 'live', 'ended'),
  mode: oneOf(data.mode, 'broadcast'),
  broadcast_id: text(data.broadcast_id),
})

const androidMirror = (data: Fields): AndroidMirrorPayload => ({
  session_id: text(data.session_id),
  status: text(data.status),
  device_label: text(data.device_label),
  control_allowed: flag(data.control_allowed),
  screen_call_id: text(data.screen_call_id),
  screen_sharer_device_id: text(data.screen_sharer_device_id),
  host_name: text(data.host_name),
  host_user_tag: text(data.host_user_tag),
})

const sharedPassword = (data: Fields): SecretCard => ({
  entry_id: text(data.entry_id) ?? '',
  entry_title: text(data.entry_title),
  username: text(data.username),
  level: oneOf(data.level, 'use', 'edit'),
  expires_at: null,
})

const camera = (data: Fields): CameraPayload => ({
  name: text(data.name),
  label: text(data.label),
  vendor: text(data.vendor),
  location: text(data.location),
  thumbnail: text(data.thumbnail),
  protocol: text(data.protocol),
  url: text(data.url),
  transport: text(data.transport),
  codec_hint: text(data.codec_hint),
})

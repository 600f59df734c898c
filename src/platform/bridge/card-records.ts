import {
  booleanOf,
  type Fields,
  listOf,
  numberOf,
  oneOf,
  optional,
  plainFileName,
  type Read,
  type Reader,
  recordOf,
  textOf,
  timeTextOf,
} from './json-fields'
import type { MessageRecord } from './records'

/*
 * The cards that stand in place of a special message's text. What a card shows lies in the message's `payload`; it leaves out
 * the lines of missing fields.
 */

const text = optional(textOf)
const figure = optional(numberOf)
const flag = optional(booleanOf)
const fileName = optional((value) => plainFileName(value) || undefined)
/** Whoever forwards writes null for what is missing. */
const textOrNone = optional<string | null>(textOf)
const momentOrNone = optional<string | null>(timeTextOf)
const requestStatus = optional(oneOf(['open', 'closed']))

const readDocRequestCard = recordOf({
  request_id: '',
  title: text,
  mode: optional(oneOf(['assigned', 'open'])),
  status: requestStatus,
  due_at: momentOrNone,
  requester_tag: text,
  assignee_count: figure,
})

const readAckRequestCard = recordOf({ request_id: '', title: text, status: requestStatus, due_at: momentOrNone, required_count: figure })

const readMailCard = recordOf({
  card_id: '',
  subject: text,
  from_name: text,
  from_addr: text,
  date: text,
  preview: text,
  has_attach: flag,
  attach_count: figure,
  summary: text,
  /** Absent while nobody has asked for a summary. */
  summary_status: optional(oneOf(['pending', 'completed', 'failed'])),
})

/** A file of the library. The message points at it and carries neither bytes nor address. */
const readVaultFile = recordOf({ file_id: '', name: fileName, size: figure, version_no: figure })

const readInventoryItem = recordOf({
  item_id: text,
  /** "file", "recording", "image", "link", "note", "receipt", "contact", or another text. */
  kind: text,
  title: fileName,
  owner_user_tag: text,
  thumb_url: text,
})

/** The forwarder's comment is the message's own body, the files are its own attachments. */
const readForward = recordOf({
  original_sender_tag: textOrNone,
  original_sender_name: textOrNone,
  source: optional(oneOf(['channel', 'dm'])),
  /** Name of the channel it came from. */
  source_label: textOrNone,
  original_title: textOrNone,
  original_body: text,
  reply_count: figure,
  last_reply_at: momentOrNone,
  last_reply_by_tag: textOrNone,
  last_reply_by_name: textOrNone,
})

const readKpiText = (value: unknown) => (typeof value === 'object' ? '' : String(value ?? ''))

const readReport = recordOf({
  title: text,
  summary: text,
  kpis: listOf(recordOf({ label: readKpiText, value: readKpiText })),
  slug: text,
  share_token: text,
  portal_base: text,
  /** The component's revision as the sender knew it. */
  rev: optional((value) => value),
})

const readScreenShare = recordOf({
  call_id: text,
  sharer_tag: text,
  sharer_name: text,
  sharer_device_id: text,
  source_label: text,
  status: optional(oneOf(['live', 'ended'])),
  /** Absent for a share that viewers join directly. */
  mode: optional(oneOf(['broadcast'])),
  broadcast_id: text,
})

const readAndroidMirror = recordOf({
  session_id: text,
  /** "live" while the test can be joined. */
  status: text,
  device_label: text,
  control_allowed: flag,
  screen_call_id: text,
  screen_sharer_device_id: text,
  host_name: text,
  host_user_tag: text,
})

/** A password of the vault; the password itself is never part of it. */
const readSecret = recordOf({
  entry_id: '',
  entry_title: text,
  username: text,
  level: optional(oneOf(['use', 'edit'])),
  expires_at: optional(() => null),
})

const readCamera = recordOf({
  name: text,
  label: text,
  vendor: text,
  location: text,
  /** Address of a picture, or a data address. */
  thumbnail: text,
  /** "whep" and "mse" play directly; anything else is an RTSP stream. */
  protocol: text,
  url: text,
  transport: text,
  codec_hint: text,
})

export type DocRequestPayload = Read<typeof readDocRequestCard>
export type AckRequestPayload = Read<typeof readAckRequestCard>
export type MailCardPayload = Read<typeof readMailCard>
export type VaultFilePayload = Read<typeof readVaultFile>
export type InventoryPayload = Read<typeof readInventoryItem>
export type ForwardPayload = Read<typeof readForward>
export type ReportPayload = Read<typeof readReport>
export type ScreenSharePayload = Read<typeof readScreenShare>
export type AndroidMirrorPayload = Read<typeof readAndroidMirror>
export type SecretCard = Read<typeof readSecret>
export type CameraPayload = Read<typeof readCamera>

interface CardManner {
  /** Where a message without words is listed. */
  label?: string
  /** Where it is announced. */
  notice?: string
  /** The server's copy says more than the row shown while sending. */
  completedByServer?: boolean
}

type Texts = (string | null | undefined)[]

/**
 * A kind of card: the message's type, the key of its `payload` under which the record stands, and what the card says. By these
 * texts the search in a conversation finds it, so they are those that it draws; `note` is the message's own, which few cards do.
 */
function cardKind<const Type extends string, Card>(
  type: Type,
  key: string,
  readRecord: Reader<Card>,
  textsOf: (card: Card, note: string) => Texts,
  manner: CardManner = {},
) {
  const read = (payload: Fields) => {
    const record = readRecord(payload[key])
    return record && { type, record }
  }
  const textsIn = (payload: Fields, note: string) => {
    const card = read(payload)
    return card && textsOf(card.record, note)
  }
  return { type, read, textsIn, ...manner }
}

/** Every kind there is. The compiler asks `MessageCardView` what a new one looks like. */
export const cardKinds = [
  cardKind('doc_request', 'doc_request', readDocRequestCard, ({ title }) => [title], {
    label: '📋 문서 제출 요청',
    notice: '[문서 제출 요청]',
    completedByServer: true,
  }),
  cardKind('ack_request', 'ack_request', readAckRequestCard, ({ title }) => [title], { completedByServer: true }),
  cardKind(
    'mail_card',
    'mail_card',
    readMailCard,
    ({ subject, from_name, from_addr, preview, summary }, note) => [note, subject, from_name || from_addr, preview, summary],
    { label: '📧 메일 공유' },
  ),
  cardKind('vault_file', 'vault_file', readVaultFile, ({ name }, note) => [note, name], { label: '🗂️ 파일 공유' }),
  cardKind('inventory_item', 'inventory', readInventoryItem, ({ title }) => [title], { label: '📦 자료실 항목' }),
  cardKind('forwarded', 'forward', readForward, ({ original_title, original_body }, note) => [note, original_title, original_body]),
  cardKind(
    'report',
    'report',
    readReport,
    ({ title, summary, kpis }) => [title, summary, ...kpis.flatMap(({ label, value }) => [value, label])],
    { label: '📊 리포트 공유' },
  ),
  cardKind('screen_share', 'screen_share', readScreenShare, ({ sharer_name }) => [`${sharer_name ?? ''} 님의 화면 공유`], {
    label: '🖥️ 화면 공유',
    notice: '[화면 공유]',
    completedByServer: true,
  }),
  cardKind('android_mirror', 'android_mirror', readAndroidMirror, ({ device_label }) => ['Android 공동 테스트', device_label], {
    label: '📱 단말 공유',
    completedByServer: true,
  }),
  cardKind('secret', 'secret', readSecret, ({ entry_title, username }) => [entry_title, username], { label: '🔒 비밀번호 공유' }),
  cardKind('camera', 'camera', readCamera, ({ name, label, vendor, location }, note) => [name, label, vendor, location, note], {
    label: '📷 카메라 공유',
    notice: '[카메라]',
  }),
]

export type AnyCard = NonNullable<ReturnType<(typeof cardKinds)[number]['read']>>

const kindOf = (type: string) => cardKinds.find((kind) => kind.type === type)

/** How messages of this type are told where their card isn't shown; nothing for plain ones. */
export const cardManner = (type: string): CardManner => kindOf(type) ?? {}

/** The message's card; none for plain messages, unknown types, and special messages without the data of their type. */
export function messageCard({ msg_type, payload }: Pick<MessageRecord, 'msg_type' | 'payload'>): AnyCard | null {
  return (payload && kindOf(msg_type)?.read(payload)) ?? null
}

/** What the message's card says; nothing for a message without a card. */
export function cardTexts({ msg_type, payload, body }: Pick<MessageRecord, 'msg_type' | 'payload' | 'body'>): Texts | undefined {
  return payload ? kindOf(msg_type)?.textsIn(payload, body) : undefined
}

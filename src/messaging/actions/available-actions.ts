import { wholeText } from '~/messaging/message-body/whole-text'
import type { MessageRecord } from '~/platform/bridge/records'

/** What the signed-in user can do with one message. Refusals of the server are reported by the action itself. */
export interface AvailableActions {
  canReact: boolean
  canReply: boolean
  canCopy: boolean
  canMemo: boolean
  canPin: boolean
  canDelete: boolean
  canEdit: boolean
}

export const isTemporary = (message: Pick<MessageRecord, 'id'>) => message.id.startsWith('tmp_')

/** The server has the message and it was not deleted. */
export function isLive(message: MessageRecord): boolean {
  return !message.deleted_at && !message.pending && !isTemporary(message)
}

export function availableActions(message: MessageRecord, isSelf: boolean, archived: boolean): AvailableActions {
  const live = isLive(message)
  const changeable = live && !archived
  return {
    canReact: changeable,
    canReply: live && !message.reply_to_id,
    canCopy: !message.deleted_at && !message.pending && !archived,
    canMemo: !message.pending && !isTemporary(message) && !archived,
    canPin: Boolean(message.channel_slug) && changeable,
    canDelete: isSelf && changeable,
    canEdit: isSelf && changeable && (message.msg_type || 'standard') === 'standard',
  }
}

/** Cards other than a forwarded message stay where they were sent. */
export function isForwardable(message: MessageRecord): boolean {
  const { deleted_at, pending, error, msg_type, attachments } = message
  if (deleted_at || pending || error || !['standard', 'forwarded'].includes(msg_type || 'standard')) return false
  return wholeText(message).trim() !== '' || attachments.length > 0
}

/** Whether the text can become a notice for the channel to read and sign. */
export function isConvertible({ channel_slug, msg_type, body }: MessageRecord, archived: boolean): boolean {
  return !archived && Boolean(channel_slug) && msg_type !== 'ack_request' && body.trim() !== ''
}

/** What the question before a deletion adds for a password, which its readers keep. */
export const keptRights = ({ msg_type }: MessageRecord): string =>
  msg_type === 'secret' ? ' 비밀번호 권한은 남습니다. 데스크톱 앱의 비밀번호 관리에서 ‘권한·공유’를 열어 취소하세요.' : ''

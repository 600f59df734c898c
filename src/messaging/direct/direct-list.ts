import { displayNameOf } from '~/foundation/people/names'
import type { AppState, DirectConversation } from '~/foundation/store/state'
import type { MessageRecord } from '~/platform/bridge/records'

/** What a row says of its conversation's last message. */
export function dmPreviewText(message: MessageRecord | null | undefined, me: string): string {
  if (!message) return ''
  if (message.deleted_at) return '삭제된 메시지'
  const { sender, body, attachments, title } = message
  const files = attachments.length > 0 ? `📎 첨부 ${attachments.length}개` : ''
  const text = body.trim() || files || title || ''
  const isMine = sender?.type === 'user' && sender.id === me
  return isMine && text ? `나: ${text}` : text
}

/** The conversations whose person's name, as the row shows it, or tag holds the text: unread ones first, then the latest. */
export function listedConversations(
  conversations: DirectConversation[],
  search: string,
  names: Pick<AppState, 'aliases' | 'profiles'>,
): DirectConversation[] {
  const sought = search.trim().toLowerCase()
  const isFound = ({ display_name, peer_tag }: DirectConversation) =>
    [displayNameOf(names, peer_tag, display_name), display_name, peer_tag].some((name) => name.toLowerCase().includes(sought))
  const isRead = ({ unread }: DirectConversation) => (unread > 0 ? 0 : 1)
  return conversations.filter(isFound).sort((a, b) => isRead(a) - isRead(b) || b.last_at - a.last_at)
}

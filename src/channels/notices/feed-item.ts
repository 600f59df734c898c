/*
 * Sorts messages into the tabs of the feed and derives their label, icon and preview text. The tab
 * filter and the badge share the same tests for mentions and service notices, and everything is
 * computed from the arguments alone.
 */
import { AtSign, Bot, CornerDownRight, Hash, type LucideIcon, MessageSquare } from 'lucide-react'
import { mentionsTag } from '~/foundation/conversations/mentions'
import { cardManner } from '~/platform/bridge/card-records'
import type { MessageRecord } from '~/platform/bridge/records'

export type FeedTab = 'all' | 'mention' | 'system'

/** Whether a channel message calls the user by tag. In a direct conversation nobody needs to be called. */
const mentionsUser = ({ channel_slug, body }: MessageRecord, me: string) => Boolean(channel_slug) && mentionsTag(body, me)

/**
 * A service that writes in a channel does not count here; its message is listed as a channel
 * message.
 */
const isServiceNotice = ({ channel_slug, sender }: MessageRecord) => !channel_slug && sender?.type === 'service'

export function isOnTab(tab: FeedTab, message: MessageRecord, me: string): boolean {
  if (tab === 'mention') return mentionsUser(message, me)
  return tab === 'all' || isServiceNotice(message)
}

interface KindBadge {
  Icon: LucideIcon
  /** Classes of the tile behind the icon. */
  tint: string
  label: string
}

/** What kind of message an item is, and where it was written. */
export function notificationKindBadge(message: MessageRecord, me: string, nameOfChannel: (slug: string) => string): KindBadge {
  const channel = message.channel_slug && nameOfChannel(message.channel_slug)
  // Gives "멘션 · 디자인" in a channel and just "멘션" without one.
  const kindIn = (kind: string) => (channel ? `${kind} · ${channel}` : kind)
  // Order decides: a reply that calls the user is labelled as a reply, yet the mention tab still
  // lists it.
  if (message.reply_to_id) return { Icon: CornerDownRight, tint: 'bg-sky-50 text-sky-600', label: kindIn('답글') }
  if (mentionsUser(message, me)) return { Icon: AtSign, tint: 'bg-rose-50 text-rose-600', label: kindIn('멘션') }
  if (channel) return { Icon: Hash, tint: 'bg-slate-100 text-slate-600', label: channel }
  // An empty display name falls back to the general label as well.
  if (isServiceNotice(message)) return { Icon: Bot, tint: 'bg-violet-50 text-violet-600', label: message.sender?.display_name || '알림' }
  return { Icon: MessageSquare, tint: 'bg-indigo-50 text-indigo-600', label: 'DM' }
}

export function messagePreviewText({ deleted_at, body, msg_type, attachments, title }: MessageRecord): string {
  if (deleted_at) return '삭제된 메시지'
  const files = attachments.length > 0 ? `📎 첨부 ${attachments.length}개` : ''
  // The first non-empty text wins, so a body of blanks gives way to the attachment count.
  return body.trim() || cardManner(msg_type).label || files || title || ''
}

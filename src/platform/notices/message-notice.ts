/*
 * Turns a message into the title, line of text and addressing that a notice needs. The text comes
 * from the first source that has something to say: the body, then the attachments, then the kind
 * of card. A message without a channel counts as direct and is addressed by its sender.
 */
import { resolveServerMediaUrl } from '~/foundation/server/media-url'
import { cardManner } from '~/platform/bridge/card-records'
import { plainFileName } from '~/platform/bridge/json-fields'
import type { AttachmentRecord, ChannelRecord, MessageRecord } from '~/platform/bridge/records'
import type { MessageNotice } from './notice-list'

/**
 * Counted in UTF-16 units, as slice does.
 */
const longestPreview = 140

function imageAttachments({ attachments }: MessageRecord): AttachmentRecord[] {
  return attachments.filter((attachment) => attachment.mime.startsWith('image/'))
}

/** One line that says what a message says. */
function notificationPreviewText(message: MessageRecord): string {
  const text = message.body.trim()
  if (text) return text.slice(0, longestPreview)
  const images = imageAttachments(message).length
  const files = message.attachments.length - images
  if (images && files) return `사진 ${images}장 · 파일 ${files}개`
  if (images) return images > 1 ? `사진 ${images}장` : '사진'
  if (files) {
    // There are no images at this point, so the first attachment with a name is a file. For the
    // names "", "b.pdf" and "c.pdf" the result is "파일: b.pdf 외 2개".
    const name = plainFileName(message.attachments.find((attachment) => attachment.name)?.name) || '파일'
    return files > 1 ? `파일: ${name} 외 ${files - 1}개` : `파일: ${name}`
  }
  return cardManner(message.msg_type).notice ?? '새 메시지가 도착했습니다'
}

/** How a message is announced to its reader. */
export function noticeOf(message: MessageRecord, channels: readonly ChannelRecord[]): MessageNotice {
  // An unknown channel, or one with an empty name, is shown by its slug. A sender without a
  // display name is shown by id, and without a sender the name stays empty and no "name: " prefix
  // is put before the text.
  const { channel_slug, sender } = message
  const channelName = channels.find((channel) => channel.slug === channel_slug)?.name || channel_slug
  const senderName = sender?.display_name || sender?.id || ''
  const preview = notificationPreviewText(message)
  const [picture] = imageAttachments(message)
  return {
    id: message.id,
    title: message.title || (channel_slug ? `#${channelName}` : senderName || '새 메시지'),
    body: channel_slug && senderName ? `${senderName}: ${preview}` : preview,
    channel_slug,
    peer_tag: channel_slug ? null : (sender?.id ?? null),
    reply_to_id: message.reply_to_id ?? null,
    image: resolveServerMediaUrl(picture?.thumbUrl || picture?.url) ?? null,
  }
}

/*
 * Sends a copy of a message to another channel together with a record of where it came from.
 * forwardPayload condenses the original into that record, deliverMessage carries it out with the
 * note and the original's attachments, and the outcome decides between an error for the caller and
 * a toast that leads to the target channel.
 */
import { deliverMessage } from '~/foundation/conversations/deliver-message'
import { openOtherConversation } from '~/foundation/conversations/message-navigation'
import { unconfirmedSendText } from '~/foundation/conversations/send-outcome'
import { toast } from '~/foundation/toast/toast'
import { wholeText } from '~/messaging/message-body/whole-text'
import type { ForwardPayload } from '~/platform/bridge/card-records'
import type { MessageRecord } from '~/platform/bridge/records'

/**
 * The slug decides both source and label: 'design' with the name '디자인' gives 'channel' and '디자인',
 * while a null slug gives 'dm' and null whatever name is passed. `||` also turns empty texts into
 * null, whereas `??` replaces only null and undefined.
 */
function forwardPayload(message: MessageRecord, sourceChannelName: string | null): ForwardPayload {
  return {
    original_sender_tag: message.sender?.id || null,
    original_sender_name: message.sender?.display_name || null,
    source: message.channel_slug ? 'channel' : 'dm',
    source_label: message.channel_slug ? sourceChannelName : null,
    original_title: message.title || null,
    original_body: wholeText(message),
    reply_count: message.reply_count ?? 0,
    last_reply_at: message.last_reply_at ?? null,
    last_reply_by_tag: message.last_reply_by?.id ?? null,
    last_reply_by_name: message.last_reply_by?.display_name ?? null,
  }
}

/** Sends a copy into another channel, with a note above it. Rejects when it is not known to have been sent. */
export async function forwardMessage(
  message: MessageRecord,
  sourceChannelName: string | null,
  targetSlug: string,
  note: string,
): Promise<void> {
  const outcome = await deliverMessage({
    channel: targetSlug,
    body: note,
    attachments: message.attachments,
    msg_type: 'forwarded',
    forward: forwardPayload(message, sourceChannelName),
  })
  // Has to come before the toast, or a copy that may never have arrived would be announced as
  // forwarded. Any other kind of outcome passes, including a send that waits for the connection.
  if (outcome.kind === 'unconfirmed') throw new Error(unconfirmedSendText)
  toast('메시지를 전달했습니다', 'success', {
    action: { label: '채널 보기', onClick: () => openOtherConversation(targetSlug) },
  })
}

import { messageCard } from '~/platform/bridge/card-records'
import type { MessageRecord } from '~/platform/bridge/records'

/** What a message says, to be copied or passed on. Of a forwarded one that is its note and, below it, who wrote what. */
export function wholeText(message: Pick<MessageRecord, 'msg_type' | 'payload' | 'body'>): string {
  const card = messageCard(message)
  if (card?.type !== 'forwarded') return message.body
  const { original_sender_name, original_sender_tag, original_title, original_body } = card.record
  const forwarded = [original_title, original_body].filter((text) => text?.trim())
  if (!forwarded.length) return message.body
  const quote = [original_sender_name ?? original_sender_tag, ...forwarded].filter(Boolean).join('\n')
  return message.body.trim() ? `${message.body}\n\n${quote}` : quote
}

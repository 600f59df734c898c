import type { MessageRecord } from '~/platform/bridge/records'

/** How much of a message becomes the decision. */
export const decisionTextLimit = 280

interface DecisionChoice {
  text: string
  /** Leads back to the message. */
  ref: string
}

/** Nothing for a message without words. */
export function decisionFromMessage({
  id,
  channel_slug,
  body,
}: Pick<MessageRecord, 'id' | 'channel_slug' | 'body'>): DecisionChoice | undefined {
  const text = body.trim().slice(0, decisionTextLimit)
  return text ? { text, ref: `msg:${channel_slug || 'inbox'}:${id}` } : undefined
}

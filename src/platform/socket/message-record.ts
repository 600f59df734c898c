import type { MessageRecord } from '~/platform/bridge/records'

/** The message of a pushed "notification" frame; nothing without an id. */
export function toMessageRecord(_notification: unknown): MessageRecord | null {
  return null
}

/** A message as the server's lists carry it (conversation, pinned messages, feed); nothing without an id. */
export function listMessageRecord(_raw: unknown): MessageRecord | null {
  return null
}

/** Epoch milliseconds of an ISO text; anything else gives nothing. */
export function parseServerTime(_value: unknown): number | null {
  return null
}

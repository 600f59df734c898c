/*
 * Keeps the reading position in local storage, one record for each user and conversation. Without
 * a user or a conversation key nothing is read or written.
 */
import { readLocalRecord, writeLocal } from '~/foundation/storage/local-storage'

/** Where a user last stood in a conversation. */
export interface ChatAnchor {
  /** The last message in view. */
  id: string
  /**
   * Finds the place again even when the message itself is gone.
   */
  ts: number
  atBottom: boolean
}

const storageKey = (me: string, conversationKey: string) => `parlora.chat-anchor.${me}.${conversationKey}`

export function loadChatAnchor(me: string | undefined, conversationKey: string): ChatAnchor | null {
  if (!me || !conversationKey) return null
  const { id, ts, atBottom } = readLocalRecord(storageKey(me, conversationKey))
  // An incomplete record counts as none; anything but true for atBottom means further up.
  return typeof id === 'string' && typeof ts === 'number' ? { id, ts, atBottom: atBottom === true } : null
}

export function saveChatAnchor(me: string | undefined, conversationKey: string, anchor: ChatAnchor): void {
  if (!me || !conversationKey) return
  writeLocal(storageKey(me, conversationKey), JSON.stringify({ ...anchor, savedAt: Date.now() }))
}

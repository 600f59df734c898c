/*
 * Puts a pinned message, and whoever pinned it, into short Korean labels for the bar and its rows.
 */
import type { MessageRecord } from '~/platform/bridge/records'

const previewLength = 80

/** What a pinned message is about, in one line. */
export function messagePreviewLine({ deleted_at, body, attachments }: MessageRecord): string {
  if (deleted_at) return '(삭제된 메시지)'
  // Splits by code point, so the cut cannot halve a surrogate pair. Exactly 80 characters stay
  // whole.
  const characters = Array.from(body.trim())
  if (characters.length > previewLength) return `${characters.slice(0, previewLength).join('')}…`
  if (characters.length > 0) return characters.join('')
  return attachments.length > 0 ? `첨부 ${attachments.length}개` : '(빈 메시지)'
}

export function pinnedByLabel(pinnedBy: string | null | undefined, selfTag: string | null): string | null {
  if (!pinnedBy) return null
  return pinnedBy === selfTag ? '📌 내가 고정' : `📌 ${pinnedBy} 가 고정`
}

import { dmPeerOf } from '~/foundation/conversations/conversation-keys'
import { cardManner } from '~/platform/bridge/card-records'
import type { MessageRecord } from '~/platform/bridge/records'

/** What an arriving message is to the rows that are already there. */
export type Echo =
  | { kind: 'none' }
  /** The row is there, or its own send is about to give it the server's id. */
  | { kind: 'known'; rowId: string }
  /** The host sent a message from its offline queue; its row still waits for the server's id. */
  | { kind: 'queued'; temporaryId: string }

/** Tells the server's echo of my own message from a message that is new here. */
export function findOwnEcho(message: MessageRecord, rows: MessageRecord[], me: string | null | undefined): Echo {
  if (!me || message.sender?.id !== me || message.reply_to_id || cardManner(message.msg_type).completedByServer) return { kind: 'none' }
  if (rows.some((row) => row.id === message.id)) return { kind: 'known', rowId: message.id }

  const peer = dmPeerOf(message, me)
  const isThisMessage = (row: MessageRecord) =>
    row.pending === true &&
    row.sender?.id === me &&
    !row.reply_to_id &&
    row.body === message.body &&
    row.channel_slug === message.channel_slug &&
    dmPeerOf(row, me) === peer
  // Rows are held newest first and messages are sent in order, so the last match is the one echoed now.
  const row = rows.findLast(isThisMessage)
  if (!row) return { kind: 'none' }
  return row.queued ? { kind: 'queued', temporaryId: row.id } : { kind: 'known', rowId: row.id }
}

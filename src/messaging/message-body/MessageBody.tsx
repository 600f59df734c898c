import { Trash2 } from 'lucide-react'
import type { ReactNode } from 'react'
import { formatDateTimeLong } from '~/foundation/format/time'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { renderMessageBody } from '~/foundation/text/markdown'
import { EditHistoryLink } from '~/messaging/edit-history/EditHistoryLink'
import { CollapsibleText } from '~/messaging/text/CollapsibleText'
import { messageCard } from '~/platform/bridge/card-records'
import type { MessageRecord } from '~/platform/bridge/records'
import { MessageCardView } from './MessageCardView'
import { searchOptions, type TextSearch } from './text-search'

interface MessageBodyProps {
  message: MessageRecord
  /** Marks the hits in plain text. Where the search stands on a card, its whole row is marked. */
  search?: TextSearch
  /** Shown after the last word of plain text. */
  receiptNode?: ReactNode
  /** Height from which plain text is folded. */
  collapsedMaxPx?: number
}

/** What a message says: that it was deleted, the card of its type, or its text. */
export function MessageBody({ message, search, receiptNode, collapsedMaxPx }: MessageBodyProps) {
  if (message.deleted_at) return <DeletedNote deletedAt={message.deleted_at} />
  const card = messageCard(message)
  if (card) return <MessageCardView card={card} text={message.body} />
  if (!message.body) return null

  const trailing = message.edited_at ? (
    <>
      <EditHistoryLink message={message} />
      {receiptNode}
    </>
  ) : (
    receiptNode
  )
  return (
    <CollapsibleText contentClassName="max-w-170 whitespace-pre-wrap" trailing={trailing} collapsedMaxPx={collapsedMaxPx}>
      {renderMessageBody(message.body, searchOptions(search))}
    </CollapsibleText>
  )
}

/** `deletedAt` is left out where the time is not known. */
export function DeletedNote({ text = '삭제된 메시지', deletedAt }: { text?: string; deletedAt?: string }) {
  return (
    <p
      className="inline-flex items-center gap-1 text-muted italic"
      {...tooltip(deletedAt && `삭제됨 · ${formatDateTimeLong(Date.parse(deletedAt))}`)}
    >
      <Trash2 size={14} aria-hidden />
      {text}
    </p>
  )
}

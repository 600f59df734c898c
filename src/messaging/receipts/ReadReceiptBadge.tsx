import { NotYetBuilt } from '~/foundation/not-yet-built'
import type { MessageRecord } from '~/platform/bridge/records'

export interface ReadReceiptBadgeProps {
  message: MessageRecord
  scope?: 'channel' | 'thread' | 'dm'
  /** With scope "thread". */
  parentId?: string
  /** With scope "dm". */
  peer?: string
}

export function ReadReceiptBadge(_props: ReadReceiptBadgeProps) {
  return <NotYetBuilt />
}

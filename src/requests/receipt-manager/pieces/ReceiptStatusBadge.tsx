/*
 * Shows a receipt's status as a coloured tag; an unknown status appears as its raw key.
 */
import { Tag } from '~/foundation/kit/marks/Tag'
import { entryOf } from '~/foundation/store/entry-of'
import { labelIn, receiptStatusLabels, receiptStatusTones } from '../labels'

export function ReceiptStatusBadge({ status }: { status: string }) {
  return <Tag colors={entryOf(receiptStatusTones, status)}>{labelIn(receiptStatusLabels, status)}</Tag>
}

/*
 * Draws one receipt as a row of the list, with vendor and total above its status and main facts.
 * Nearly the whole row is a button that selects the receipt, and an own draft has a delete button
 * on top of it. Both only hand the receipt to the parent's callbacks.
 */
import { Trash2, TriangleAlert } from 'lucide-react'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { classes } from '~/foundation/kit/classes'
import { categoryLabel, formatReceiptWon, receiptDateLabel } from '../labels'
import { ReceiptStatusBadge } from '../pieces/ReceiptStatusBadge'
import type { ReceiptMeta, ReceiptRecord } from '../records'
import { isOwnDraft } from '../rights'

export interface ReceiptRowProps {
  receipt: ReceiptRecord
  meta: ReceiptMeta | undefined
  onSelect(receipt: ReceiptRecord): void
  onDelete(receipt: ReceiptRecord): void
}

export function ReceiptListRow({ receipt, meta, onSelect, onDelete }: ReceiptRowProps) {
  const { vendor, warnings } = receipt
  // Empty facts are dropped before joining, so that no stray dot remains. A missing date stays,
  // because its label is already a dash.
  const facts = [receiptDateLabel(receipt.txn_date), categoryLabel(meta, receipt.category), receipt.project_name || receipt.project_code]
    .filter(Boolean)
    .join(' · ')
  // The delete button is a sibling of the large button, not its child: HTML forbids a button
  // within a button, and deleting must not select the receipt as well. The large button's right
  // padding keeps its text clear of the delete button.
  return (
    <li className="has-row-controls relative flex items-center border-well border-b hover:bg-sunken">
      <button
        type="button"
        onClick={() => onSelect(receipt)}
        className="grid h-14 min-w-0 flex-1 grid-cols-1 content-center gap-0.5 pr-12 pl-5 text-left -outline-offset-2 @max-2xl:pl-4"
      >
        <span className="flex items-center gap-1.5">
          <span title={vendor} className={classes('truncate', vendor ? 'font-medium text-ink' : 'text-muted')}>
            {vendor || '미인식'}
          </span>
          {warnings.length > 0 && <TriangleAlert size={14} role="img" aria-label="경고" className="shrink-0 text-amber-600" />}
          <span className="ml-auto shrink-0 font-semibold text-ink">{formatReceiptWon(receipt.total)}</span>
        </span>
        <span className="flex items-center gap-2 text-muted text-small">
          <ReceiptStatusBadge status={receipt.status} />
          <span title={facts} className="truncate">
            {facts}
          </span>
        </span>
      </button>
      {isOwnDraft(receipt) && (
        <IconButton
          label="삭제"
          size="small"
          className="row-control absolute! right-3.5 narrow:right-1.5"
          onClick={() => onDelete(receipt)}
        >
          <Trash2 />
        </IconButton>
      )}
    </li>
  )
}

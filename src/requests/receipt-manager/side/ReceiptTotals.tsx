/*
 * Shows the count and the three money sums of the receipt statistics as tiles. It adds nothing up
 * itself, so the figures are those in `sum`.
 */
import { StatTile } from '~/foundation/dashboard/StatTile'
import { formatReceiptWon } from '../labels'
import type { ReceiptStats } from '../records'

export function ReceiptTotals({ sum }: ReceiptStats) {
  return (
    <section aria-label="집계" className="grid grid-cols-2 gap-2">
      <StatTile label="건수" value={`${sum.count}건`} />
      <StatTile label="합계" value={formatReceiptWon(sum.total)} />
      <StatTile label="공급가액" value={formatReceiptWon(sum.supply)} />
      <StatTile label="부가세" value={formatReceiptWon(sum.vat)} />
    </section>
  )
}

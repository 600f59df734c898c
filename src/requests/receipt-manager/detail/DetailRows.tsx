/*
 * Lists a receipt's stored fields as pairs of label and value. Amounts, dates and keys pass
 * through the label helpers first, and `meta` supplies the names for evidence type, category and
 * payment method. Attendees, memo, approval number, approver and decision comment get a row only
 * when they hold text; the other rows are there for every receipt.
 */
import { LabelValueRow } from '~/foundation/kit/lists/LabelValueRow'
import { categoryLabel, formatReceiptWon, labelIn, receiptDateLabel } from '../labels'
import type { ReceiptMeta, ReceiptRecord } from '../records'

export function DetailRows({ receipt, meta }: { receipt: ReceiptRecord; meta: ReceiptMeta }) {
  // The project's name is preferred, and its code stands in when the name is empty.
  return (
    <dl>
      <DetailRow label="사업자번호" value={receipt.vendor_biz_no} />
      <DetailRow label="거래일자" value={receiptDateLabel(receipt.txn_date)} />
      <DetailRow label="공급가액" value={formatReceiptWon(receipt.supply_value)} />
      <DetailRow label="부가세" value={formatReceiptWon(receipt.vat)} />
      <DetailRow label="합계" value={formatReceiptWon(receipt.total)} bold />
      <DetailRow label="증빙유형" value={labelIn(meta.evidence_types, receipt.evidence_type)} />
      <DetailRow label="공제여부" value={receipt.deductible === 'deductible' ? '공제' : '불공제'} />
      <DetailRow label="계정과목" value={categoryLabel(meta, receipt.category)} />
      <DetailRow label="결제수단" value={labelIn(meta.payment_methods, receipt.payment_method)} />
      <DetailRow label="프로젝트" value={receipt.project_name || receipt.project_code} />
      {receipt.attendees && <DetailRow label="참석자" value={receipt.attendees} />}
      {receipt.memo && <DetailRow label="적요" value={receipt.memo} />}
      {receipt.approval_no && <DetailRow label="승인번호" value={receipt.approval_no} />}
      <DetailRow label="작성자" value={receipt.submitted_by_name} />
      {receipt.approver_name && <DetailRow label="결재자" value={receipt.approver_name} />}
      {receipt.decision_comment && <DetailRow label="결재의견" value={receipt.decision_comment} />}
    </dl>
  )
}

/** One line with a tooltip; fingers get no tooltip, so on a phone the value wraps. */
function DetailRow({ label, value, bold = false }: { label: string; value: string; bold?: boolean }) {
  // The dash replaces only a plain empty value. The one bold row is the total, whose text is never
  // empty because even a missing amount is formatted as ₩0.
  return (
    <LabelValueRow label={label}>
      <span title={value} className="block truncate narrow:whitespace-normal">
        {bold ? <b className="font-semibold">{value}</b> : value || '-'}
      </span>
    </LabelValueRow>
  )
}

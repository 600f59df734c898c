/**
 * Korean labels for the stored keys of a receipt's fields, and a lookup that turns a key into its
 * label.
 */
export const categories = {
  meals: '복리후생비',
  travel: '여비교통비',
  entertainment: '기업업무추진비',
  supplies: '소모품비',
  vehicle: '차량유지비',
  printing: '도서인쇄비',
  etc: '기타',
}

export const statuses = {
  draft: '작성중',
  submitted: '제출',
  approved: '승인',
  rejected: '반려',
  reimbursed: '지급완료',
  exported: '세무전달',
  reconciled: '대사완료',
}

export const evidenceTypes = {
  card_slip: '신용카드 매출전표',
  cash_receipt: '현금영수증',
  tax_invoice: '세금계산서',
  simple_receipt: '간이영수증',
}

export const paymentMethods = { card: '카드', cash: '현금', transfer: '계좌이체', etc: '기타' }

/**
 * A key that the table lacks comes back unchanged, never as undefined.
 */
export const labelOf = (labels: Record<string, string>, key: string): string => labels[key] ?? key

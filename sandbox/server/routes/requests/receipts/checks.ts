/*
 * Holds the rules about evidence, deduction and duplicates, as plain functions that change
 * nothing. A valid business number is the base: isQualified needs one, and isDeductible builds on
 * isQualified. What warningsAbout returns are messages, not refusals, so a receipt with warnings
 * can still be saved.
 */
import type { Entries, Receipt } from './records'

const digitsOf = (businessNumber: string) => businessNumber.replace(/\D/g, '')
const weights = [1, 3, 7, 1, 3, 7, 1, 3, 5]
/** Above this, an expense needs qualified evidence. */
const simpleReceiptLimit = 30_000

/** The last of the ten digits checks the other nine. */
export function isValidBusinessNumber(businessNumber: string): boolean {
  const digits = [...digitsOf(businessNumber)].map(Number)
  // The tenth digit has no weight in the list and counts once. For 1234567891 the nine weighted
  // digits give 165, the halved ninth digit 4 and the last digit 1: 170, which ends in 0, so it is
  // valid.
  const sum = digits.reduce((total, digit, place) => total + digit * (weights[place] ?? 1), Math.floor((digits[8] ?? 0) / 2))
  return digits.length === 10 && sum % 10 === 0
}

export const isQualified = (entries: Entries): boolean =>
  entries.evidence_type !== 'simple_receipt' && isValidBusinessNumber(entries.vendor_biz_no)

export const isDeductible = (entries: Entries): boolean => isQualified(entries) && entries.vat > 0 && entries.category !== 'entertainment'

/** Another receipt with the same business number, day and total. A rejected one may be handed in again. */
export function duplicateOf(entries: Entries, receipts: Iterable<Receipt>): Receipt | undefined {
  // Blank numbers or days would match each other, so they are never compared. Hyphens don't
  // matter.
  const number = digitsOf(entries.vendor_biz_no)
  if (!number || !entries.txn_date) return undefined
  return [...receipts].find(
    (other) =>
      other !== entries &&
      other.status !== 'rejected' &&
      other.txn_date === entries.txn_date &&
      other.total === entries.total &&
      digitsOf(other.vendor_biz_no) === number,
  )
}

export function warningsAbout(entries: Entries): string[] {
  const { vendor_biz_no, supply_value, vat, total, category, attendees } = entries
  const warnings: string[] = []
  if (vendor_biz_no && !isValidBusinessNumber(vendor_biz_no)) warnings.push('사업자등록번호의 검증 숫자가 맞지 않습니다.')
  // With both parts zero there is no split to compare with the total.
  if ((supply_value || vat) && supply_value + vat !== total) warnings.push('공급가액과 부가세의 합이 합계와 다릅니다.')
  if (total > simpleReceiptLimit && !isQualified(entries)) warnings.push('3만 원이 넘는 지출에는 적격증빙이 필요합니다.')
  if (category === 'entertainment' && !attendees) warnings.push('기업업무추진비에는 참석자가 필요합니다.')
  return warnings
}

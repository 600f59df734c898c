/*
 * Turns a receipt's stored keys, amounts and dates into the texts and colours that its screens
 * show. A key without a label falls back to itself, so an unknown status or category stays
 * readable.
 */
import { krwNumberFormat } from '~/foundation/dashboard/formats'
import { tagTones } from '~/foundation/kit/marks/Tag'
import { entryOf } from '~/foundation/store/entry-of'
import type { ReceiptMeta, ReceiptRecord } from './records'

export const receiptStatusLabels: Record<string, string> = {
  draft: '작성중',
  submitted: '제출',
  approved: '승인',
  rejected: '반려',
  reimbursed: '지급완료',
  exported: '세무전달',
  reconciled: '대사완료',
}

/**
 * Has the same keys as the labels above. A new status needs an entry in both, or it shows its raw
 * key or lacks colours.
 */
export const receiptStatusTones: Record<string, string> = {
  draft: tagTones.slate,
  submitted: tagTones.sky,
  approved: tagTones.emerald,
  rejected: tagTones.rose,
  reimbursed: tagTones.violet,
  exported: tagTones.amber,
  reconciled: 'border-teal-200 bg-teal-50 text-teal-700',
}

/** A key that the list doesn't know shows as itself. */
export const labelIn = (labels: Record<string, string>, key = ''): string => entryOf(labels, key) ?? key

/**
 * While `meta` is undefined the raw key is shown.
 */
export const categoryLabel = (meta: ReceiptMeta | undefined, key = ''): string =>
  meta?.categories.find((category) => category.key === key)?.label ?? key

/** Not rounded, so that an amount reads as it is stored. */
export const formatReceiptWon = (amount: number | null | undefined): string => `₩${krwNumberFormat.format(amount ?? 0)}`

/**
 * Cuts an ISO date with a time down to its day.
 */
export const receiptDateLabel = (date: string | null | undefined): string => date?.slice(0, 10) || '-'

export const receiptTitle = ({ vendor, receipt_no }: ReceiptRecord): string => vendor || receipt_no

import type { ReceiptRecord } from './records'

export const isOwnDraft = ({ my_role, status }: ReceiptRecord): boolean => my_role === 'owner' && status === 'draft'

export const awaitsMyDecision = ({ my_role, status }: ReceiptRecord): boolean => my_role === 'admin' && status === 'submitted'

export const canExtractAgain = (receipt: ReceiptRecord): boolean => receipt.my_role === 'admin' || isOwnDraft(receipt)

/** Only the listed receipts tell whether the user is an admin, so an empty list keeps the export in sight. */
export const offersExport = (listed: ReceiptRecord[]): boolean => listed.length === 0 || listed.some(({ my_role }) => my_role === 'admin')

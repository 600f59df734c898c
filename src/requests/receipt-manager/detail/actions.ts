import { saveToLibrary } from '~/foundation/actions/save-to-library'
import { askConfirmation } from '~/foundation/kit/dialogs/prompts'
import { formatReceiptWon, receiptTitle } from '../labels'
import type { ReceiptRecord } from '../records'
import { reextractReceipt, updateReceipt } from '../service'

/** Writes into the receipt what a new reading of its image finds. Another total may have been corrected by hand, so it asks first. */
export async function extractAgain(receipt: ReceiptRecord): Promise<'written' | 'declined' | { obstacle: string }> {
  const { ok, error, fields } = await reextractReceipt(receipt._id)
  if (!ok || !fields) return { obstacle: error || '재인식 실패' }
  // The description is the owner's own words.
  const { memo: _memo, vendor_biz_no_valid: _verdict, ...found } = fields
  if (receipt.total && found.total !== undefined && found.total !== receipt.total) {
    const title = `합계를 ${formatReceiptWon(receipt.total)}에서 ${formatReceiptWon(found.total)}으로 바꿀까요?`
    // The receipt may have been closed while its image was read.
    const question = { title, description: receiptTitle(receipt), confirmLabel: '바꾸기', comesLate: true }
    if (!(await askConfirmation(question))) return 'declined'
  }
  await updateReceipt(receipt._id, found)
  return 'written'
}

export function saveReceiptToLibrary(receipt: ReceiptRecord): Promise<boolean> {
  const { _id, vendor, total, txn_date, category, receipt_no } = receipt
  const [image] = receipt.attachments
  return saveToLibrary({
    kind: 'receipt',
    title: receiptTitle(receipt),
    ...(image && { file: { ...image, owned: false } }),
    metadata: { vendor, total, txn_date, category, receipt_no },
    source: { plugin: 'receipt-manager', ref_id: _id },
  })
}

import { saveToLibrary } from '~/foundation/actions/save-to-library'
import { receiptTitle } from '../labels'
import type { ReceiptRecord } from '../records'
import { reextractReceipt, updateReceipt } from '../service'

/** Writes into the receipt what a new reading of its image finds. Gives the reason when there was nothing to write. */
export async function extractAgain(id: string): Promise<string | undefined> {
  const { ok, error, fields } = await reextractReceipt(id)
  if (!ok || !fields) return error || '재인식 실패'
  // The description is the owner's own words.
  const { memo: _memo, vendor_biz_no_valid: _verdict, ...found } = fields
  await updateReceipt(id, found)
  return undefined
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

import type { ReceiptExtraction, ReceiptFields, ReceiptInput, ReceiptRecord, SaveAction } from '../records'

export interface ReceiptFormState extends Omit<ReceiptInput, 'action'> {
  /** Of the stored receipt; a new one has none. */
  editingId?: string
  /** Shown while there is no attachment. */
  image_url?: string
  /** Recognition's verdict; typing over the number does not change it. */
  vendor_biz_no_valid?: boolean
  confidence: Record<string, number>
  warnings: string[]
  is_qualified?: boolean
  dup_candidate?: { receipt_no: string }
}

export const defaultChoices = { payment_method: 'etc', evidence_type: 'simple_receipt', category: 'etc' }

const lowConfidenceThreshold = 0.7

export const needsChecking = ({ confidence }: ReceiptFormState, field: keyof ReceiptFields): boolean =>
  (confidence[field] ?? 1) < lowConfidenceThreshold

export const blankForm = (preview: string): ReceiptFormState => ({ image_url: preview, confidence: {}, warnings: [] })

export function recognisedForm(answer: ReceiptExtraction, preview: string): ReceiptFormState {
  return {
    vendor: '',
    vendor_biz_no: '',
    approval_no: '',
    memo: '',
    supply_value: 0,
    vat: 0,
    total: 0,
    items: [],
    ...defaultChoices,
    ...answer.fields,
    txn_date: answer.fields?.txn_date?.slice(0, 10) ?? '',
    image_url: answer.image_url ?? preview,
    attachments: answer.attachment ? [answer.attachment] : [],
    ai_fields: answer.ai_fields,
    ai_confidence: answer.confidence._overall ?? null,
    confidence: answer.confidence,
    warnings: answer.warnings,
    is_qualified: answer.is_qualified,
    dup_candidate: answer.dup_candidate,
  }
}

function ownFields(source: ReceiptFields): ReceiptFields {
  const { vendor, vendor_biz_no, txn_date, supply_value, vat, total, payment_method, evidence_type } = source
  const { approval_no, items, category, project_code, splits, attendees, memo, attachments } = source
  return {
    ...{ vendor, vendor_biz_no, txn_date, supply_value, vat, total, payment_method, evidence_type },
    ...{ approval_no, items, category, project_code, splits, attendees, memo, attachments },
  }
}

/** Without recognition's data, so that an update leaves the stored data alone and no field is flagged. */
export function storedForm(receipt: ReceiptRecord): ReceiptFormState {
  const { _id, txn_date, warnings, is_qualified } = receipt
  return { ...ownFields(receipt), editingId: _id, txn_date: txn_date.slice(0, 10), confidence: {}, warnings, is_qualified }
}

export function inputOf(form: ReceiptFormState, action: SaveAction): ReceiptInput {
  return { ...ownFields(form), ai_fields: form.ai_fields, ai_confidence: form.ai_confidence, action }
}

const changesSum = (change: ReceiptFields) => 'supply_value' in change || 'vat' in change

/** A typed supply value or VAT sets the total to their sum, unless the total is typed too. */
export function withChange(form: ReceiptFormState, change: ReceiptFields): ReceiptFormState {
  const changed = { ...form, ...change }
  return changesSum(change) && !('total' in change) ? { ...changed, total: (changed.supply_value ?? 0) + (changed.vat ?? 0) } : changed
}

/** Two changes as one. A total that was typed before one of its parts no longer counts. */
export function joinChanges(earlier: ReceiptFields, later: ReceiptFields): ReceiptFields {
  const { total: _outdated, ...others } = earlier
  return { ...(changesSum(later) ? others : earlier), ...later }
}

/** What was typed. The amounts go together: a total must not meet a VAT from another device that is no part of it. */
export const changesOf = ({ supply_value, vat, total }: ReceiptFormState, typed: ReceiptFields): ReceiptFields =>
  changesSum(typed) ? { ...typed, supply_value, vat, total } : typed

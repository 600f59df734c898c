import {
  booleanOf,
  fieldsOf,
  idOf,
  listOf,
  mapOf,
  numberOf,
  oneOf,
  optional,
  type Read,
  recordOf,
  recordOrDefaults,
  textOf,
} from '~/platform/bridge/json-fields'

/** Line items and splits are the server's business: they travel back as they came. */
const opaqueList = optional((value): unknown[] | undefined => (Array.isArray(value) ? value : undefined))

export const readReceiptAttachment = recordOf({ url: textOf, mime: optional(textOf), size: optional(numberOf) })
export type ReceiptAttachment = Read<typeof readReceiptAttachment>

export const readReceipt = recordOf({
  _id: idOf,
  receipt_no: '',
  status: '',
  my_role: optional(oneOf(['owner', 'admin'])),
  vendor: '',
  vendor_biz_no: '',
  txn_date: '',
  supply_value: 0,
  vat: 0,
  total: 0,
  payment_method: optional(textOf),
  evidence_type: optional(textOf),
  approval_no: '',
  items: opaqueList,
  category: optional(textOf),
  project_code: '',
  project_name: '',
  splits: opaqueList,
  attendees: '',
  memo: '',
  attachments: listOf(readReceiptAttachment),
  warnings: listOf(textOf),
  is_qualified: optional(booleanOf),
  deductible: '',
  submitted_by_name: '',
  approver_name: '',
  decision_comment: '',
})
export type ReceiptRecord = Read<typeof readReceipt>

/** The reference lists of every screen, each in display order. */
export const readReceiptMeta = recordOf({
  categories: listOf(recordOf({ key: textOf, label: textOf })),
  statuses: mapOf(textOf),
  evidence_types: mapOf(textOf),
  payment_methods: mapOf(textOf),
  vision_enabled: false,
})
export type ReceiptMeta = Read<typeof readReceiptMeta>

/** Over every receipt that matches the filters, also beyond those listed. */
export const readReceiptStats = recordOf({ sum: recordOrDefaults({ count: 0, total: 0, supply: 0, vat: 0 }) })
export type ReceiptStats = Read<typeof readReceiptStats>

/** What recognition did not find is left out, so that it never overwrites anything. */
const readRecognisedFields = recordOf({
  vendor: optional(textOf),
  vendor_biz_no: optional(textOf),
  vendor_biz_no_valid: optional(booleanOf),
  txn_date: optional(textOf),
  supply_value: optional(numberOf),
  vat: optional(numberOf),
  total: optional(numberOf),
  payment_method: optional(textOf),
  evidence_type: optional(textOf),
  approval_no: optional(textOf),
  items: opaqueList,
  memo: optional(textOf),
})

const readRecognition = recordOrDefaults({
  ok: false,
  error: '',
  fields: optional(readRecognisedFields),
  /** From 0 to 1 by field name; `_overall` is for the whole receipt. */
  confidence: mapOf(numberOf),
  warnings: listOf(textOf),
  is_qualified: optional(booleanOf),
  dup_candidate: optional(recordOf({ receipt_no: textOf })),
  image_url: optional(textOf),
  attachment: optional(readReceiptAttachment),
})

/** `ai_fields` are the fields untouched, for the server to keep beside the corrected ones. */
export const readExtraction = (value: unknown) => ({ ...readRecognition(value), ai_fields: fieldsOf(value).fields })
export type ReceiptExtraction = Read<typeof readExtraction>

/** What a person or recognition says about a receipt. */
export type ReceiptFields = Partial<
  Pick<
    ReceiptRecord,
    | 'vendor'
    | 'vendor_biz_no'
    | 'txn_date'
    | 'supply_value'
    | 'vat'
    | 'total'
    | 'payment_method'
    | 'evidence_type'
    | 'approval_no'
    | 'items'
    | 'category'
    | 'project_code'
    | 'splits'
    | 'attendees'
    | 'memo'
    | 'attachments'
  >
>

export type SaveAction = 'save' | 'submit'

/** The server keeps what it has for a key that is left out. */
export interface ReceiptInput extends ReceiptFields {
  ai_fields?: unknown
  ai_confidence?: number | null
  action?: SaveAction
}

/** An empty text filters nothing. `from` and `to` are days, `q` is looked for in vendor and receipt number. */
export type ReceiptFilters = Record<'status' | 'project_code' | 'from' | 'to' | 'q', string>

export const noFilters: ReceiptFilters = { status: '', project_code: '', from: '', to: '', q: '' }

/*
 * Defines what a receipt is, keeps receipts in memory and says who may do what with them. Entries
 * are the part that users fill in; Receipt adds the number, status, owner, decision and drawings
 * that the server controls. createReceiptBook hands out the map itself, so callers look up, change
 * and delete receipts in it directly, but new ones must go through add to get a number.
 */
import type { AnnotationShape } from '~/platform/bridge/records'
import type { ReceiptAttachment, ReceiptFields } from '~/requests/receipt-manager/records'
import { isAdministrator } from '../../../company/rights'
import { seoulDay } from '../../../company/seoul-time'
import type { World } from '../../../world/world'
import type { statuses } from './reference-lists'

export type Entries = Required<ReceiptFields>

export interface Receipt extends Entries {
  _id: string
  receipt_no: string
  status: keyof typeof statuses
  owner: string
  decision?: { by: string; comment: string }
  /** By the attachment's index. */
  drawings: Map<string, AnnotationShape[]>
}

/**
 * Complete on purpose: it is the start for a new receipt and the value that null resets a field
 * to.
 */
export const blankEntries: Entries = {
  vendor: '',
  vendor_biz_no: '',
  txn_date: '',
  supply_value: 0,
  vat: 0,
  total: 0,
  payment_method: 'etc',
  evidence_type: 'simple_receipt',
  approval_no: '',
  items: [],
  category: 'etc',
  project_code: '',
  splits: [],
  attendees: '',
  memo: '',
  attachments: [],
}

export const accountant = 'naeun.kwon'

export function createReceiptBook() {
  const receipts = new Map<string, Receipt>()
  // Counts up only, and is independent of the map's size, so deleting a receipt frees no number.
  let count = 0
  return {
    receipts,
    /** As a draft. A number is never given twice. */
    add(owner: string, entries: Entries, time: number): Receipt {
      const serial = String(++count).padStart(4, '0')
      // With 2026-03-05 as the Seoul day, the first receipt is R-2603-0001. The serial runs on
      // across months.
      const receipt_no = `R-${seoulDay(time).slice(2, 7).replace('-', '')}-${serial}`
      // The entries are spread first, so the server's own keys win over them.
      const receipt: Receipt = { ...entries, _id: `receipt-${serial}`, receipt_no, status: 'draft', owner, drawings: new Map() }
      receipts.set(receipt._id, receipt)
      return receipt
    },
  }
}

export type ReceiptBook = ReturnType<typeof createReceiptBook>

export const decidesReceipts = (world: World, tag: string): boolean => tag === accountant || isAdministrator(world, tag)

/** None for whoever may not see the receipt. Nobody is admin of their own, and a draft is its owner's alone. */
export function roleOn(world: World, receipt: Receipt, tag: string): 'owner' | 'admin' | undefined {
  // Comes first, so that a decider is a mere owner on their own receipt.
  if (receipt.owner === tag) return 'owner'
  return receipt.status !== 'draft' && decidesReceipts(world, tag) ? 'admin' : undefined
}

/**
 * Undefined for a URL outside the uploads as well as for a file that isn't there.
 */
export const storedFileOf = (world: World, { url }: ReceiptAttachment) =>
  url.startsWith('/uploads/') ? world.files.get(url.slice('/uploads/'.length)) : undefined

export function sumOf(receipts: Receipt[]) {
  const add = (field: 'total' | 'supply_value' | 'vat') => receipts.reduce((sum, receipt) => sum + receipt[field], 0)
  return { count: receipts.length, total: add('total'), supply: add('supply_value'), vat: add('vat') }
}

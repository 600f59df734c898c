/*
 * Reads the editable part of a receipt from a request body and checks it. withEntries takes each
 * known key through a reader that gives undefined for a bad value, and then looks up the project
 * and the attached files in the world. It builds a new object and leaves the one it was given
 * untouched, so a refusal halfway changes nothing. refuseIncomplete is the stricter check for
 * submitting, as a draft may lack its day and total.
 */
import { listOf, numberOf, oneOf, type Reader } from '~/platform/bridge/json-fields'
import { readReceiptAttachment } from '~/requests/receipt-manager/records'
import { projectsOf } from '../../../company/projects'
import { Refusal } from '../../../refusal'
import type { Fields } from '../../../request-fields'
import type { World } from '../../../world/world'
import { isDay } from './reading'
import { blankEntries, type Entries, storedFileOf } from './records'
import { categories, evidenceTypes, paymentMethods } from './reference-lists'

/**
 * The limit of 500 counts the spaces at the ends, as trimming comes after it.
 */
const text: Reader<string> = (value) => (typeof value === 'string' && value.length <= 500 ? value.trim() : undefined)
/**
 * An empty day is allowed, since a draft may not have one yet.
 */
const day: Reader<string> = (value) => (typeof value === 'string' && (!value || isDay(value)) ? value : undefined)
const list: Reader<unknown[]> = (value) => (Array.isArray(value) ? value : undefined)
const keyOf = (labels: object) => oneOf(Object.keys(labels))

/** The entries with those that the request names. A missing key keeps its value, null empties it. */
export async function withEntries(world: World, before: Entries, body: Fields): Promise<Entries> {
  function entry<Name extends keyof Entries>(name: Name, label: string, read: Reader<Entries[Name]>): Entries[Name] {
    if (body[name] === undefined) return before[name]
    // For null the value in blankEntries itself is handed out, so its arrays are shared between
    // receipts and must be replaced, never changed in place.
    const value = body[name] === null ? blankEntries[name] : read(body[name])
    if (value === undefined) throw new Refusal(400, `${label} 값이 올바르지 않습니다.`)
    return value
  }
  // Only the keys listed here are taken over. A status or an owner in the body has no effect, even
  // though a whole receipt may be passed as before.
  const entries = {
    vendor: entry('vendor', '상호', text),
    vendor_biz_no: entry('vendor_biz_no', '사업자등록번호', text),
    txn_date: entry('txn_date', '거래일자', day),
    supply_value: entry('supply_value', '공급가액', numberOf),
    vat: entry('vat', '부가세', numberOf),
    total: entry('total', '합계', numberOf),
    payment_method: entry('payment_method', '결제수단', keyOf(paymentMethods)),
    evidence_type: entry('evidence_type', '증빙유형', keyOf(evidenceTypes)),
    approval_no: entry('approval_no', '승인번호', text),
    items: entry('items', '품목', list),
    category: entry('category', '계정과목', keyOf(categories)),
    project_code: entry('project_code', '프로젝트', text),
    splits: entry('splits', '배분', list),
    attendees: entry('attendees', '참석자', text),
    memo: entry('memo', '적요', text),
    attachments: entry('attachments', '첨부', listOf(readReceiptAttachment)),
  }
  // This and the next check also cover values kept from before, so a change to the memo alone
  // fails if the project is gone.
  if (entries.project_code && !(await projectsOf(world)).has(entries.project_code)) throw new Refusal(404, '프로젝트를 찾을 수 없습니다.')
  if (!entries.attachments.every((file) => storedFileOf(world, file))) throw new Refusal(404, '첨부 이미지를 찾을 수 없습니다.')
  return entries
}

export function refuseIncomplete({ txn_date, total }: Entries): void {
  if (!txn_date || !total) throw new Refusal(400, '제출하려면 거래일자와 합계가 필요합니다.')
}

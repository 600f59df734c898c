/*
 * Packs receipts for export into one ZIP held in memory. Each receipt becomes a workbook row
 * through rowOf and any number of image entries through picturesOf, and both carry the receipt
 * number, so a row can be matched to its pictures. The order of the rows is the caller's.
 */
import { extname } from 'node:path'
import { zipSync } from 'fflate'
import writeExcelFile from 'write-excel-file/node'
import { nameOf } from '../../../world/records'
import type { World } from '../../../world/world'
import { isDeductible } from './checks'
import { type Receipt, storedFileOf, sumOf } from './records'
import { categories, evidenceTypes, labelOf, statuses } from './reference-lists'

/**
 * The cells in rowOf and in the sum row go by position, so a column added or moved here must
 * change there too.
 */
const heads = [
  '영수증번호',
  '거래일자',
  '상호',
  '사업자번호',
  '공급가액',
  '부가세',
  '합계',
  '증빙유형',
  '공제여부',
  '계정과목',
  '프로젝트',
  '작성자',
  '상태',
  '적요',
]
const won = (value: number) => ({ value, format: '#,##0' })

function rowOf(world: World, receipt: Receipt) {
  const { receipt_no, txn_date, vendor, vendor_biz_no, supply_value, vat, total } = receipt
  return [
    ...[receipt_no, txn_date, vendor, vendor_biz_no, won(supply_value), won(vat), won(total)],
    labelOf(evidenceTypes, receipt.evidence_type),
    isDeductible(receipt) ? '공제' : '불공제',
    labelOf(categories, receipt.category),
    receipt.project_code,
    nameOf(world, receipt.owner),
    statuses[receipt.status],
    receipt.memo,
  ]
}

/**
 * An attachment whose file isn't stored is left out, but the others keep their place: if the
 * second of three is gone, the names end in -1 and -3.
 */
function picturesOf(world: World, { receipt_no, attachments }: Receipt): [string, Uint8Array][] {
  return attachments.flatMap((attachment, index): [string, Uint8Array][] => {
    const file = storedFileOf(world, attachment)
    const ending = extname(file?.name ?? '').replace(/[^.\w]/g, '')
    return file ? [[`이미지/${receipt_no}-${index + 1}${ending}`, file.bytes]] : []
  })
}

/** For the tax accountant: a ZIP of one workbook, with the sums in its last row, and the pictures by receipt number. */
export async function bundleOf(world: World, receipts: Receipt[]): Promise<Buffer> {
  const { count, supply, vat, total } = sumOf(receipts)
  // The nulls in the last row keep the sums under 공급가액, 부가세 and 합계, columns five to seven.
  const rows = [
    heads,
    ...receipts.map((receipt) => rowOf(world, receipt)),
    ['합계', null, `${count}건`, null, won(supply), won(vat), won(total)],
  ]
  const workbook = await writeExcelFile(rows, { sheet: '영수증', columns: heads.map(() => ({ width: 16 })) }).toBuffer()
  const pictures = Object.fromEntries(receipts.flatMap((receipt) => picturesOf(world, receipt)))
  // Level 0 stores the entries without compressing them.
  return Buffer.from(zipSync({ '영수증.xlsx': workbook, ...pictures }, { level: 0 }))
}

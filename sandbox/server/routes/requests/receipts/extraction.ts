/*
 * Turns a picture into suggested receipt fields with warnings, and stores no receipt. The
 * recognised lines go through readReceiptLines, and withEntries then fills the gaps with blanks so
 * that the checks get complete entries. The client gets the fields as they were read, where null
 * means not found.
 */
import { recogniseText } from '../../../recognition/recognise-text'
import type { World } from '../../../world/world'
import { duplicateOf, isQualified, isValidBusinessNumber, warningsAbout } from './checks'
import { withEntries } from './entries'
import { receiptBookOf } from './home'
import { readReceiptLines } from './reading'
import { blankEntries } from './records'

const noModelWarning = '언어 모델이 읽지 않았습니다. 문자 인식과 단순한 규칙으로 채운 값이니 확인하세요.'

/** Reads a receipt's picture, and checks what it found. */
export async function extractFrom(world: World, picture: Buffer) {
  const lines = await recogniseText(world, picture)
  // A picture without text is an ordinary answer with ok false, not a Refusal.
  if (lines.length === 0) return { ok: false, error: '이미지에서 글자를 읽지 못했습니다. 직접 입력하세요.', warnings: [noModelWarning] }
  const { fields, confidence } = readReceiptLines(lines)
  const entries = await withEntries(world, blankEntries, fields)
  const duplicate = duplicateOf(entries, (await receiptBookOf(world)).receipts.values())
  return {
    ok: true,
    fields: { ...fields, vendor_biz_no_valid: isValidBusinessNumber(entries.vendor_biz_no) },
    confidence,
    warnings: [noModelWarning, ...warningsAbout(entries)],
    is_qualified: isQualified(entries),
    dup_candidate: duplicate ? { receipt_no: duplicate.receipt_no } : null,
  }
}

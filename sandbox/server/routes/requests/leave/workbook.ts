/*
 * Writes the leave overview as an Excel file with two sheets and resolves to its bytes. Both
 * sheets are built as rows of cells whose first row is a bold head, and the object keys become the
 * sheet names. The figures come ready from the roster and the request records; nothing is added up
 * here.
 */
import writeExcelFile from 'write-excel-file/node'
import { balanceKinds, balanceLabels, type rosterOf } from './balances'
import { type recordsOf, statusLabels } from './requests'

const head = (labels: string[]) => labels.map((value) => ({ value, fontWeight: 'bold' as const }))

/** One sheet with everybody's balances, one with the requests behind them. */
export function writeWorkbook(roster: Awaited<ReturnType<typeof rosterOf>>, requests: ReturnType<typeof recordsOf>): Promise<Buffer> {
  // Head and rows both run over balanceKinds, three columns a kind, so their order can't drift
  // apart.
  const balances = [
    head(['이름', ...balanceKinds.flatMap((kind) => ['부여', '사용', '잔여'].map((figure) => `${balanceLabels[kind]} ${figure}`))]),
    ...roster.map(({ display_name, summary }) => [
      display_name,
      ...balanceKinds.flatMap((kind) => [summary[kind].granted, summary[kind].used, summary[kind].remaining]),
    ]),
  ]
  const history = [
    head(['이름', '종류', '시작일', '종료일', '일수', '상태']),
    ...requests.map((leave) => [
      leave.display_name,
      leave.type_label,
      leave.start_date,
      leave.end_date,
      leave.total_days,
      statusLabels[leave.status],
    ]),
  ]
  const sheets = Object.entries({ '잔여 현황': balances, '신청 내역': history })
  // The head row sets the number of columns that get a width.
  return writeExcelFile(sheets.map(([sheet, data]) => ({ sheet, data, columns: data[0]?.map(() => ({ width: 14 })) }))).toBuffer()
}

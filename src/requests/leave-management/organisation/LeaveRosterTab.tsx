/*
 * Lists the leave balances of all employees for one year, with a search by name and an Excel
 * export. The year's roster is loaded once through useYearLoad, and the search narrows it in the
 * browser without another request. The export is a separate call that takes only the year, so what
 * is typed in the search has no effect on the file.
 */
import { Download, Users } from 'lucide-react'
import { useState } from 'react'
import { LoadFailure } from '~/foundation/async/LoadFailure'
import { useAction } from '~/foundation/async/use-action'
import { saveBytesFile } from '~/foundation/files/save-file'
import { Button } from '~/foundation/kit/buttons/Button'
import { SearchField } from '~/foundation/kit/fields/SearchField'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import { Loading } from '~/foundation/kit/states/Loading'
import { ProgressBar } from '~/foundation/kit/states/ProgressBar'
import type { Column } from '~/foundation/kit/table/columns'
import { Table } from '~/foundation/kit/table/Table'
import { type BalanceKind, balanceKinds, formatDays } from '../labels'
import type { LeaveBalance, LeaveRosterRow } from '../records'
import { searchEmployees, usageRatio } from '../rules'
import { leaveApi } from '../service'
import { failureNotice, type Notify, useYearLoad, type YearScope } from '../use-year-load'
import { NarrowLabel } from './NarrowLabel'

/**
 * The registered media type of .xlsx workbooks.
 */
const workbookType = 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet'

/**
 * Kept outside the component, since the cells depend on nothing but their row; the table gets the
 * same array on each render.
 */
const columns: Column<LeaveRosterRow>[] = [
  {
    key: 'name',
    label: '이름',
    kind: 'title',
    cell: ({ display_name, has_ledger }) => (
      <>
        {display_name}
        {!has_ledger && <span className="block font-normal text-caption text-muted">기본값</span>}
      </>
    ),
  },
  ...balanceKinds.map((kind) => ({
    key: kind.key,
    label: `${kind.label} (잔여/부여)`,
    // The kind's key picks the balance out of the summary, so balanceKinds and LeaveSummary must
    // use the same keys.
    cell: ({ summary }: LeaveRosterRow) => <BalanceCell kind={kind} balance={summary[kind.key]} />,
  })),
]

export function LeaveRosterTab({ notify, ...scope }: YearScope & { notify: Notify }) {
  const [search, setSearch] = useState('')
  const load = useYearLoad(scope, leaveApi.balances, notify)
  const download = useAction(
    async () => {
      // The file is fetched whole before it is saved, and the success notice comes last. If the
      // call or the reading of its bytes fails, nothing is saved and no success is announced.
      const workbook = await leaveApi.exportXlsx(scope.year)
      saveBytesFile(workbook.name, new Uint8Array(await workbook.data.arrayBuffer()), workbookType)
      notify('엑셀 파일을 내려받았습니다.', 'success')
    },
    { keyOf: () => String(scope.year), onFailure: failureNotice(notify) },
  )
  if (!load.data) return load.isLoading ? <Loading /> : <LoadFailure load={load} />

  // Computed anew from the loaded roster on each render, so the head count beside the title counts
  // the matches and not the whole staff.
  const rows = searchEmployees(load.data, search)
  return (
    <>
      <div className="flex flex-wrap items-center gap-2">
        <h3 className="font-semibold text-ink">전 직원 잔여 현황 · {scope.year}년</h3>
        <span className="mr-auto text-muted text-small">{rows.length}명</span>
        <div className="flex gap-2 narrow:w-full">
          <SearchField placeholder="이름 검색" className="w-48 narrow:flex-1" value={search} onSearch={setSearch} />
          <Button icon={<Download size={14} />} busy={download.isBusy} onClick={() => download.run()}>
            {download.isBusy ? '내보내는 중…' : '엑셀 내보내기'}
          </Button>
        </div>
      </div>
      <Table
        label="전 직원 잔여 현황"
        columns={columns}
        rows={rows}
        rowKey={(row) => row.user_tag}
        empty={<EmptyState icon={<Users size={20} />} title="표시할 직원이 없습니다." />}
      />
    </>
  )
}

/**
 * Text and bar look at the balance from opposite ends. With 15 days granted, 6 used and 9
 * remaining, the text gives 9 / 15, while the bar gets the ratio of 6 to 15 and grows as leave is
 * taken.
 */
function BalanceCell({ kind, balance: { granted, used, remaining } }: { kind: BalanceKind; balance: LeaveBalance }) {
  return (
    <div className="min-w-24 @max-[480px]:pb-1.5">
      <NarrowLabel>{kind.label}</NarrowLabel>
      <b className="font-semibold text-ink">{formatDays(remaining)}</b>{' '}
      <span className="text-muted text-small">/ {formatDays(granted)}</span>
      <ProgressBar label={`${kind.label} 사용`} value={usageRatio(used, granted)} max={1} tone={kind.tone} className="mb-0.5 w-20" />
    </div>
  )
}

/*
 * Lets approvers decide on pending leave and administrators edit the granted days of each
 * employee. LeaveAdminTab loads the pending requests and the balances together, then passes them
 * to PendingQueue and Ledger according to the user's rights. Both report a change through
 * onChanged. The queue also keeps its own record of rows and decisions, so that a reload doesn't
 * move or blank what the user is working on; a rise of refreshPresses remounts it and drops that
 * record.
 */
import { Check, Inbox } from 'lucide-react'
import { useState } from 'react'
import { LoadFailure } from '~/foundation/async/LoadFailure'
import { useAction } from '~/foundation/async/use-action'
import { isSame } from '~/foundation/edits/changed-fields'
import { Button } from '~/foundation/kit/buttons/Button'
import { Tag } from '~/foundation/kit/marks/Tag'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import { Loading } from '~/foundation/kit/states/Loading'
import { NoticeStrip } from '~/foundation/kit/states/NoticeStrip'
import type { Column } from '~/foundation/kit/table/columns'
import { Table } from '~/foundation/kit/table/Table'
import { tellPeopleApart } from '~/foundation/people/namesakes'
import { keyedName } from '~/foundation/text/keyed-name'
import { withKey } from '~/foundation/text/tell-apart'
import { RequestRow, SectionHeading, StatusTag } from '../LeaveMarks'
import { balanceKinds, formatCharge, formatDays, formatLeaveRange } from '../labels'
import type { LeaveRequest, LeaveRosterRow, LeaveStatus, LeaveWhoami } from '../records'
import type { Employee } from '../rules'
import { leaveApi } from '../service'
import { failureNotice, type Notify, useYearLoad, type YearScope } from '../use-year-load'
import { LedgerEditDialog } from './LedgerEditDialog'
import { NarrowLabel } from './NarrowLabel'
import { RejectPopover } from './RejectPopover'

interface Changing {
  notify: Notify
  onChanged(): void
}

interface Naming {
  /** What stands behind a name that somebody else has, too. */
  tagOfNamesake(employee: Employee): string
}

interface LeaveAdminTabProps extends YearScope, Changing {
  me: LeaveWhoami
  /** Rises when the user asks for the newest state. */
  refreshPresses: number
}

export function LeaveAdminTab({ me, notify, onChanged, refreshPresses, ...scope }: LeaveAdminTabProps) {
  // The three results stand or fall together, since Promise.all rejects on the first failure.
  // Somebody who can't approve gets empty lists in place of the two request calls, so the tuple
  // keeps its shape. The last call names no year and feeds only the notice about other years.
  const load = useYearLoad(
    scope,
    (year) =>
      Promise.all([
        me.can_approve ? leaveApi.requests('pending', year) : [],
        leaveApi.balances(year),
        me.can_approve ? leaveApi.requests('pending') : [],
      ]),
    notify,
  )
  if (!load.data) return load.isLoading ? <Loading /> : <LoadFailure load={load} />
  // For scope.year 2025, two requests that start on 2026-01-02 and 2026-01-05 both yield 2026, and
  // the Set names that year once in the notice.
  const [pending, rows, ofAllYears] = load.data
  // January's leave is asked for in December, and would wait unseen until the new year.
  const otherYears = new Set(ofAllYears.map(({ start_date }) => Number(start_date.slice(0, 4))).filter((year) => year !== scope.year))
  // Built from the whole roster and shared by queue and ledger, so a namesake gets the same tag in
  // both, even when only one of the two has a pending request.
  const tagOfNamesake = tellPeopleApart(rows)
  return (
    <>
      {otherYears.size > 0 && (
        <NoticeStrip>{[...otherYears].join('·')}년에도 대기 중인 신청이 있습니다. 연도를 바꾸면 보입니다.</NoticeStrip>
      )}
      {me.can_approve && (
        <PendingQueue key={refreshPresses} requests={pending} tagOfNamesake={tagOfNamesake} notify={notify} onChanged={onChanged} />
      )}
      {me.can_admin && (
        <Ledger key={scope.year} year={scope.year} rows={rows} tagOfNamesake={tagOfNamesake} notify={notify} onChanged={onChanged} />
      )}
    </>
  )
}

/** From the first decision on its rows keep their places, or a second tap would decide on whoever moves up. */
function PendingQueue({ requests, tagOfNamesake, notify, onChanged }: Changing & Naming & { requests: LeaveRequest[] }) {
  // Empty until the first decision, so the rows simply follow requests. Afterwards the Map below
  // keeps the first position and the last value of an id: held A, B and requests B2, C give A, B2,
  // C. A stays although it is no longer pending.
  const [held, setHeld] = useState<LeaveRequest[]>([])
  // Outcomes of decisions made here, by request id. They also take a request out of the count in
  // the heading before the reloaded list arrives.
  const [decided, setDecided] = useState<Record<string, LeaveStatus>>({})
  // Each stands where it stood first, as it is now.
  const rows = [...new Map([...held, ...requests].map((request) => [request.id, request])).values()]
  // Keyed by request id, so decisions on different rows can overlap while a second one on the same
  // row is held back by its disabled buttons.
  const decide = useAction(
    async (request: LeaveRequest, decision: 'approve' | 'reject', note: string) => {
      const { id, display_name } = request
      // Must come before the first await: a reload that arrives while the decision is under way
      // would otherwise already shift the rows.
      setHeld(rows)
      // It may have been recalled, changed and submitted again. Of one that has gone the server says why.
      const newest = await leaveApi.requests('pending').catch(() => [])
      // Undefined when the request is no longer pending, and also when the read above failed.
      // Either way the comparison is skipped and the decision goes to the server.
      const current = newest.find((other) => other.id === id)
      // Compares with the request as the row showed it. If its end date has moved from the 2nd to
      // the 3rd, the throw stops the approval of a period that the approver hasn't seen, and
      // onChanged has by then asked for the new state.
      if (current && !isSame(current, request)) {
        onChanged()
        throw new Error('그사이 신청 내용이 바뀌었습니다. 확인한 뒤 다시 결정하세요.')
      }
      await leaveApi[decision](id, note)
      // The updater form is needed because another row's decision may have finished since this one
      // began; spreading a captured object would lose it.
      setDecided((others) => ({ ...others, [id]: decision === 'approve' ? 'approved' : 'rejected' }))
      notify(decision === 'approve' ? `${display_name}님의 휴가를 승인했습니다.` : '반려했습니다.', 'success')
      onChanged()
    },
    { keyOf: ({ id }) => id, onFailure: failureNotice(notify) },
  )
  return (
    <section>
      <SectionHeading title="승인 대기" count={requests.filter(({ id }) => !decided[id]).length} isUrgent />
      {rows.length === 0 && <EmptyState icon={<Inbox size={20} />} title="대기 중인 신청이 없습니다." />}
      <ul>
        {rows.map((request) => {
          const isBusy = decide.busyKeys.includes(request.id)
          // A status decided here wins over hasGone. That test works by identity: rows holds the
          // very object from requests if there is one, so a row that is left only in held fails
          // includes.
          const status = decided[request.id]
          // A colleague has decided on it, or its owner has recalled it.
          const hasGone = !isBusy && !requests.includes(request)
          return (
            <RequestRow
              key={request.id}
              request={request}
              title={withKey(request.display_name, tagOfNamesake(request))}
              facts={`${formatLeaveRange(request)} · ${formatCharge(request)}`}
              outcome={status ? <StatusTag status={status} /> : hasGone && <Tag>대기 종료</Tag>}
            >
              <Button
                size="small"
                variant="success"
                icon={<Check size={14} />}
                disabled={isBusy}
                onClick={() => decide.run(request, 'approve', '')}
              >
                승인
              </Button>
              <RejectPopover
                draftKey={`leave-rejection:${request.id}`}
                isBusy={isBusy}
                onReject={(note) => decide.run(request, 'reject', note)}
              />
            </RequestRow>
          )
        })}
      </ul>
    </section>
  )
}

/**
 * Built on each render of Ledger, because the cells need its tag function and its callback.
 */
const ledgerColumns = (tagOfNamesake: Naming['tagOfNamesake'], onEdit: (row: LeaveRosterRow) => void): Column<LeaveRosterRow>[] => [
  {
    key: 'name',
    label: '이름',
    kind: 'title',
    cell: (row) => (
      <>
        {keyedName(row.display_name, tagOfNamesake(row))}{' '}
        {!row.has_ledger && <span className="font-normal text-muted text-small">(기본값)</span>}
      </>
    ),
  },
  ...balanceKinds.map(
    ({ key, label }): Column<LeaveRosterRow> => ({
      key,
      label: key === 'company_vacation' ? label : `${label} 부여`,
      kind: 'number',
      cell: ({ summary }) => (
        <span>
          <NarrowLabel>{label}</NarrowLabel>
          {formatDays(summary[key].granted)}
        </span>
      ),
    }),
  ),
  {
    key: 'edit',
    label: '편집',
    kind: 'controls',
    width: 96,
    cell: (row) => (
      <Button size="small" variant="plain" onClick={() => onEdit(row)}>
        편집
      </Button>
    ),
  },
]

function Ledger({ year, rows, tagOfNamesake, notify, onChanged }: Changing & Naming & { year: number; rows: LeaveRosterRow[] }) {
  // Holds the row object as it was when clicked, so a reload of rows doesn't change what an open
  // panel started from. Ledger is keyed by year, which closes the panel when the year changes.
  const [edited, setEdited] = useState<LeaveRosterRow | null>(null)
  return (
    <>
      <SectionHeading title={`연차/월차 원장 · ${year}년`} />
      <Table label="연차/월차 원장" columns={ledgerColumns(tagOfNamesake, setEdited)} rows={rows} rowKey={(row) => row.user_tag} />
      {edited && (
        <LedgerEditDialog
          key={edited.user_tag}
          row={edited}
          name={withKey(edited.display_name, tagOfNamesake(edited))}
          year={year}
          notify={notify}
          onClose={() => setEdited(null)}
          onSaved={() => {
            // The page stays usable behind the panel, so another row may be open by now.
            setEdited((open) => (open === edited ? null : open))
            // Called even if another row has been opened meanwhile, as the save has changed the
            // ledger in any case.
            onChanged()
          }}
        />
      )}
    </>
  )
}

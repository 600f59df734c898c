/*
 * Shows a person's leave balances and own requests for one year, and runs what can be done with
 * them. One load brings the summary and the requests, which are split by status into plans,
 * current requests and history. The buttons of a row come from offeredActions; editing is handed
 * to the parent, while the others go through act to the matching entry of ownActions. After a
 * success onChanged tells the parent, since this tab changes no request in its own state.
 */
import { Plus, TreePalm } from 'lucide-react'
import { LoadFailure } from '~/foundation/async/LoadFailure'
import { useAction } from '~/foundation/async/use-action'
import { seoulToday } from '~/foundation/dates/seoul-today'
import { readDraft } from '~/foundation/drafts/drafts'
import { useTimeText } from '~/foundation/format/use-time-text'
import { Button } from '~/foundation/kit/buttons/Button'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import { Loading } from '~/foundation/kit/states/Loading'
import { RequestRow, SectionHeading, StatusTag } from '../LeaveMarks'
import { balanceKinds, formatCharge, formatDays, formatLeaveRange } from '../labels'
import type { LeaveRequest } from '../records'
import { planDraftKey } from '../request/leave-form'
import { leaveApi } from '../service'
import { failureNotice, type Notify, useYearLoad, type YearScope } from '../use-year-load'
import { BalanceCard } from './BalanceCard'
import { type OwnAction, offeredActions, ownActions } from './own-actions'

/**
 * Keyed by the names that offeredActions returns, so a new action needs an entry here as well. The
 * const assertion keeps each variant a literal, as spreading it into Button requires.
 */
const buttons = {
  submit: { variant: 'primary', children: '제출' },
  edit: { variant: 'plain', children: '수정' },
  remove: { variant: 'plain-danger', children: '삭제' },
  recall: { variant: 'secondary', children: '회수' },
  cancel: { variant: 'plain', children: '취소' },
} as const

interface MyLeaveTabProps extends YearScope {
  notify: Notify
  /** Only for those who may request leave. */
  onNew?(): void
  onEdit(request: LeaveRequest): void
  onLoaded?(): void
  onChanged(): void
}

export function MyLeaveTab({ notify, onNew, onEdit, onLoaded, onChanged, ...scope }: MyLeaveTabProps) {
  const load = useYearLoad(scope, leaveApi.me, notify, onLoaded)
  const today = useTimeText(seoulToday)
  // Runs are keyed by request id, so while one action is under way all buttons of that request are
  // disabled and those of other rows stay usable.
  const act = useAction(
    async (request: LeaveRequest, name: OwnAction) => {
      // The plan would go without the changes that its form has kept.
      if (name === 'submit' && readDraft(planDraftKey(request.id)) !== undefined) return onEdit(request)
      // The notice and onChanged wait for the server's answer. A rejected send skips them both.
      await ownActions[name].send(request.id)
      notify(ownActions[name].done, 'success')
      onChanged()
    },
    { keyOf: ({ id }) => id, onFailure: failureNotice(notify) },
  )
  // Stays below the hooks, because React needs the same hooks in the same order on each render.
  if (!load.data) return load.isLoading ? <Loading /> : <LoadFailure load={load} />

  const { summary, requests } = load.data
  // The five statuses fall into exactly one of these three lists. A further status would show
  // nowhere on the tab until one of the filters takes it in.
  const plans = requests.filter(({ status }) => status === 'draft')
  const current = requests.filter(({ status }) => status === 'pending' || status === 'approved')
  const history = requests.filter(({ status }) => status === 'cancelled' || status === 'rejected')
  // Shown only together with onNew, as it speaks of requesting leave. With plans present it points
  // to their submit button, otherwise to the button in the heading.
  const emptyHint = plans.length > 0 ? '위 계획을 “제출”하면 승인 대기로 넘어갑니다.' : '위 버튼으로 휴가를 신청하세요.'

  // Serves plans and current requests alike. Edit has no entry in ownActions, so it must branch
  // off before act.run.
  const row = (request: LeaveRequest) => (
    <RequestRow
      key={request.id}
      request={request}
      title={formatLeaveRange(request)}
      mark={<StatusTag status={request.status} />}
      facts={formatCharge(request)}
    >
      {offeredActions(request, today).map((name) => (
        <Button
          key={name}
          {...buttons[name]}
          size="small"
          disabled={act.busyKeys.includes(request.id)}
          onClick={() => (name === 'edit' ? onEdit(request) : act.run(request, name))}
        />
      ))}
    </RequestRow>
  )

  return (
    <div className="max-w-240 space-y-5">
      <div className="grid @2xl:grid-cols-3 gap-3">
        {balanceKinds.map((kind) => (
          <BalanceCard key={kind.key} kind={kind} balance={summary[kind.key]} />
        ))}
      </div>
      {plans.length > 0 && (
        <section>
          <SectionHeading title="계획 (제출 전)" count={plans.length} />
          <p className="text-muted text-small">계획은 나만 볼 수 있습니다. 검토 후 “제출”해야 승인 대기로 넘어갑니다.</p>
          <ul>{plans.map(row)}</ul>
        </section>
      )}
      <section>
        <SectionHeading title={`내 휴가 신청 · ${scope.year}년`}>
          {onNew && (
            <Button size="small" icon={<Plus size={14} />} onClick={onNew}>
              휴가 신청
            </Button>
          )}
        </SectionHeading>
        {current.length > 0 ? (
          <ul>{current.map(row)}</ul>
        ) : (
          <EmptyState icon={<TreePalm size={20} />} title="제출한 휴가가 없습니다." description={onNew && emptyHint} />
        )}
      </section>
      {history.length > 0 && (
        <section>
          <SectionHeading title="지난 내역 (취소·반려)" />
          <ul className="space-y-1.5">
            {history.map((request) => (
              <HistoryLine key={request.id} request={request} />
            ))}
          </ul>
        </section>
      )}
    </div>
  )
}

function HistoryLine({ request }: { request: LeaveRequest }) {
  // The note is shown for rejected requests only, and an empty one leaves no trailing separator.
  return (
    <li className="text-muted text-small">
      <StatusTag status={request.status} /> {request.type_label} {formatLeaveRange(request)} · {formatDays(request.total_days)}일
      {request.status === 'rejected' && request.decision_note && <span className="text-rose-700"> · {request.decision_note}</span>}
    </li>
  )
}

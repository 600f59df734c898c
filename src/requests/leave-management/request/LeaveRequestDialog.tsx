import { CalendarDays } from 'lucide-react'
import { useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { useLoad } from '~/foundation/async/use-load'
import { addMonths, toYmd } from '~/foundation/dates/local-days'
import { DraftNotice } from '~/foundation/drafts/DraftNotice'
import { useDraftInMemory } from '~/foundation/drafts/use-draft'
import { useRecordDraft } from '~/foundation/drafts/use-record-draft'
import { Button } from '~/foundation/kit/buttons/Button'
import { Checkbox } from '~/foundation/kit/choices/Checkbox'
import { classes } from '~/foundation/kit/classes'
import { DateField } from '~/foundation/kit/date-fields/DateField'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { FieldGroup } from '~/foundation/kit/fields/Field'
import { TextArea } from '~/foundation/kit/fields/TextArea'
import { TextField } from '~/foundation/kit/fields/TextField'
import { requireReadFields } from '~/foundation/kit/fields/unread-fields'
import { SegmentedTabs } from '~/foundation/kit/tabs/SegmentedTabs'
import { TypeToggle } from '../LeaveMarks'
import { leaveTypeLabels } from '../labels'
import { type LeaveRequest, leaveTypeOrder, personalSources } from '../records'
import { maxCompanyVacationDays, maxPaidVacationDays, maxPersonalTopUpDays } from '../rules'
import { leaveApi, readPlan } from '../service'
import { failureNotice, type Notify } from '../use-year-load'
import { LeaveCheckSummary } from './LeaveCheckSummary'
import {
  allowsHalfDay,
  canSavePlan,
  changeLeaveForm,
  checkLeaveForm,
  comesInHalves,
  createLeaveForm,
  isSamePlan,
  type LeaveForm,
  type LeaveFormStart,
  leaveBodyOf,
  planDraftKey,
} from './leave-form'

const halfDayChoices = [
  { key: 'am', label: '오전' },
  { key: 'pm', label: '오후' },
] as const
const sourceChoices = personalSources.map((key) => ({ key, label: leaveTypeLabels[key] }))
const vacationLimits = `회사 유급 최대 ${maxCompanyVacationDays}일 + 개인 연차/월차 최대 ${maxPersonalTopUpDays}일 = 최대 ${maxPaidVacationDays}일`

interface LeaveRequestDialogProps extends LeaveFormStart {
  /** The selected one, for as long as no date is chosen. */
  year: number
  notify: Notify
  onClose(): void
  /** Gets the edited plan as it is stored now, which the list doesn't show yet. */
  onNewest(id: string, form: LeaveForm): void
  /** Gets the year that the leave is taken from. */
  onSaved(year: number): void
}

export function LeaveRequestDialog({ year, notify, onClose, onNewest, onSaved, ...formStart }: LeaveRequestDialogProps) {
  const { start, end, edited } = formStart
  const draftKey = edited ? planDraftKey(edited.id) : `leave-new:${start ?? ''}:${end ?? ''}`
  const [opened, setOpened] = useState(() => createLeaveForm(formStart))
  const draft = useRecordDraft(draftKey, opened)
  // A half day that was typed goes, too, when the period has grown elsewhere.
  const form = changeLeaveForm(draft.fields, {})
  /** What this device sent and got no answer to may be stored all the same. */
  const [unanswered, setUnanswered, endUnanswered] = useDraftInMemory<LeaveForm[]>(`${draftKey}:unanswered`, [])
  const change = (fields: Partial<LeaveForm>) => draft.change(changeLeaveForm(form, fields))
  // Leave is taken from the year in which it begins.
  const balanceYear = form.start ? Number(form.start.slice(0, 4)) : year
  const summary = useLoad(balanceYear, leaveApi.me).data?.summary
  const check = checkLeaveForm(form, summary)

  /** Another device may have changed the plan since: then the form shows that first. */
  async function refuseUnseenChange(plan: LeaveRequest): Promise<void> {
    const stored = await readPlan(plan).catch(() => undefined)
    const newest = stored && createLeaveForm({ edited: stored })
    if (newest && ![opened, form, ...unanswered].some((known) => isSamePlan(known, newest))) {
      draft.meet(newest)
      setOpened(newest)
      onNewest(plan.id, newest)
      throw new Error('그사이 바뀐 계획입니다. 바뀐 내용을 확인하고 다시 눌러 주세요.')
    }
    setUnanswered([...unanswered, form])
  }

  const save = useAction(
    async (submit: boolean) => {
      requireReadFields()
      if (edited) await refuseUnseenChange(edited)
      const body = leaveBodyOf(form, submit)
      await (edited ? leaveApi.update(edited.id, body) : leaveApi.create(body))
      notify(submit ? '휴가를 제출했습니다. 승인을 기다립니다.' : '휴가 계획을 저장했습니다. 검토 후 제출하세요.', 'success')
      draft.end(edited && draft.changes)
      draft.endOverruled()
      endUnanswered()
      if (edited) onNewest(edited.id, form)
      onSaved(balanceYear)
    },
    // "제출" and "계획으로 저장" save the same: either takes back what the other was refused.
    { keyOf: () => draftKey, onFailure: failureNotice(notify) },
  )
  const close = () => {
    draft.end()
    onClose()
  }
  // In January a sick day may be December's; and an end typed a little before the start is refused, not taken for next year's.
  const monthBefore = (day: string | Date) => toYmd(addMonths(day, -1))
  const isJanuary = new Date().getMonth() === 0
  const canSave = canSavePlan(form, check) && !save.isBusy

  return (
    <Modal
      open
      size="lg"
      icon={<CalendarDays size={18} />}
      title={edited ? '휴가 계획 수정' : '휴가 신청'}
      description={`${balanceYear}년 · 계획으로 저장하면 나만 볼 수 있고, 제출해야 승인 대기로 넘어갑니다`}
      busy={save.isBusy}
      onClose={close}
      bodyClassName="space-y-4"
      footer={
        <>
          <Button variant="plain" disabled={save.isBusy} onClick={close}>
            취소
          </Button>
          <Button disabled={!canSave} onClick={() => save.run(false)}>
            {save.isBusy ? '저장 중…' : '계획으로 저장'}
          </Button>
          <Button variant="primary" disabled={!canSave || check.message !== undefined} onClick={() => save.run(true)}>
            {save.isBusy ? '제출 중…' : '제출'}
          </Button>
        </>
      }
    >
      <DraftNotice draft={draft} />
      <FieldGroup label="종류">
        <div className="flex flex-wrap gap-1.5">
          {leaveTypeOrder.map((type) => (
            <TypeToggle key={type} type={type} isOn={type === form.type} onClick={() => change({ type })} />
          ))}
        </div>
        {form.type === 'vacation' && <p className="mt-1.5 text-muted text-small">{vacationLimits}</p>}
      </FieldGroup>
      <div className="grid grid-cols-2 gap-3">
        <DateField
          label="시작일"
          since={isJanuary ? monthBefore(new Date()) : undefined}
          value={form.start}
          onChange={(day) => change({ start: day })}
        />
        <DateField
          label="종료일"
          min={form.start}
          since={monthBefore(form.start || new Date())}
          value={form.end}
          onChange={(day) => change({ end: day })}
        />
      </div>
      {/* A typed end is read when its field is left, by the press on "제출": the row keeps its room, or the button would move away. */}
      {comesInHalves(form) && (
        <div className={classes('flex min-h-8 items-center gap-3', !allowsHalfDay(form) && 'invisible')}>
          <Checkbox label="반차 (0.5일)" checked={form.halfDay !== null} onChange={(isHalf) => change({ halfDay: isHalf ? 'am' : null })} />
          {form.halfDay && (
            <SegmentedTabs label="반차" items={halfDayChoices} selected={form.halfDay} onSelect={(halfDay) => change({ halfDay })} />
          )}
        </div>
      )}
      {form.type === 'vacation' && (
        <FieldGroup label="개인 차감 출처 (2일 초과분)">
          <SegmentedTabs
            size="md"
            items={sourceChoices}
            selected={form.personalSource}
            onSelect={(personalSource) => change({ personalSource })}
          />
        </FieldGroup>
      )}
      {form.type === 'special' && (
        <FieldGroup
          label={
            <>
              특별휴가 종류 <span className="text-rose-700">*</span>
            </>
          }
        >
          <TextField
            aria-label="특별휴가 종류"
            aria-required
            placeholder="예: 경조사, 공가, 병가"
            value={form.specialLabel}
            onChange={(event) => change({ specialLabel: event.target.value })}
          />
        </FieldGroup>
      )}
      <TextArea
        label="사유 (선택)"
        rows={2}
        placeholder="사유를 입력하세요"
        value={form.reason}
        onChange={(event) => change({ reason: event.target.value })}
      />
      <LeaveCheckSummary form={form} check={check} summary={summary} />
    </Modal>
  )
}

/*
 * Edits the granted days of one employee for one year in a floating panel. What is typed lives in
 * a draft that starts from the row's current figures. Saving reads the ledger again, merges the
 * typed changes into it and sends the result as a whole. The draft ends after a successful save or
 * when the panel is closed with no save under way.
 */
import { BookText } from 'lucide-react'
import { useAction } from '~/foundation/async/use-action'
import { DraftNotice } from '~/foundation/drafts/DraftNotice'
import { useRecordDraft } from '~/foundation/drafts/use-record-draft'
import { mergeFields } from '~/foundation/edits/merge'
import { Button } from '~/foundation/kit/buttons/Button'
import { NumberField } from '~/foundation/kit/fields/NumberField'
import { TextField } from '~/foundation/kit/fields/TextField'
import { requireReadFields } from '~/foundation/kit/fields/unread-fields'
import { FloatingPanel } from '~/foundation/kit/panels/FloatingPanel'
import type { LeaveRosterRow, LeaveSummary } from '../records'
import { leaveApi } from '../service'
import { failureNotice, type Notify } from '../use-year-load'

interface LedgerEditDialogProps {
  row: LeaveRosterRow
  /** As the ledger shows it. */
  name: string
  year: number
  notify: Notify
  onClose(): void
  onSaved(): void
}

/**
 * Gives the fields one flat shape with one set of names, which the draft and the merge both rely
 * on. Note that company_vacation becomes vacation here.
 */
const grantedIn = ({ annual, monthly, company_vacation }: LeaveSummary) => ({
  annual: annual.granted,
  monthly: monthly.granted,
  vacation: company_vacation.granted,
})

export function LedgerEditDialog({
  row: { user_tag, display_name, summary },
  name,
  year,
  notify,
  onClose,
  onSaved,
}: LedgerEditDialogProps) {
  // Year and user_tag are both in the key, so drafts for two employees, or for two years of the
  // same one, stay apart.
  const draft = useRecordDraft(`leave-ledger:${year}:${user_tag}`, { ...grantedIn(summary), note: '' })
  const { opened, fields: edited, change } = draft

  const save = useAction(
    async () => {
      // Stands before the first request, so if it throws, nothing has been read or sent.
      requireReadFields()
      // The ledger is only taken whole, and somebody else may have changed other days of it meanwhile.
      const newest = (await leaveApi.balances(year)).find((row) => row.user_tag === user_tag)
      // If annual began at 15 and was typed as 16 while somebody else raised monthly from 3 to 5,
      // the patch carries 16 and 5. Without a newest row the opened values serve as the base. The
      // note is empty on both sides of the comparison, so a typed one counts as a change; one of
      // blanks only is sent as undefined.
      const { annual, monthly, vacation, note } = mergeFields(opened, edited, newest ? { ...grantedIn(newest.summary), note: '' } : opened)
      // The granted days that the fields began with already hold what was carried over and adjusted.
      await leaveApi.patchLedger(user_tag, year, {
        display_name,
        annual_granted: annual,
        annual_carried: 0,
        annual_adjust: 0,
        monthly_granted: monthly,
        monthly_adjust: 0,
        company_vacation_granted: vacation,
        note: note.trim() || undefined,
      })
      notify(`${display_name}님 원장을 저장했습니다.`, 'success')
      // Ends the draft before onSaved, which may take this panel off the page.
      draft.end()
      onSaved()
    },
    { onFailure: failureNotice(notify) },
  )
  const close = () => {
    // A save that fails leaves what was typed.
    if (!save.isBusy) draft.end()
    onClose()
  }

  return (
    <FloatingPanel closeOnEsc width={380} icon={<BookText size={16} />} title={`원장 편집 · ${name}`} onClose={close}>
      <div className="space-y-3">
        <DraftNotice draft={draft} />
        <p className="text-small text-soft">{year}년 부여 일수를 설정합니다. 사용량은 승인된 신청에서 자동 계산됩니다.</p>
        <LedgerNumberField label="연차 부여" days={edited.annual} onChange={(annual) => change({ annual })} />
        <LedgerNumberField label="월차 부여" days={edited.monthly} onChange={(monthly) => change({ monthly })} />
        <LedgerNumberField label="회사 유급휴가" days={edited.vacation} onChange={(vacation) => change({ vacation })} />
        <TextField
          label="메모 (선택)"
          placeholder="예: 입사 비례 부여"
          value={edited.note}
          onChange={(event) => change({ note: event.target.value })}
        />
        <div className="flex justify-end gap-2 pt-1">
          <Button disabled={save.isBusy} onClick={close}>
            취소
          </Button>
          <Button variant="primary" busy={save.isBusy} onClick={() => save.run()}>
            {save.isBusy ? '저장 중…' : '저장'}
          </Button>
        </div>
      </div>
    </FloatingPanel>
  )
}

/**
 * Half days are the smallest step. A field without a number counts as 0 days, so the draft holds a
 * number throughout.
 */
function LedgerNumberField({ label, days, onChange }: { label: string; days: number; onChange(days: number): void }) {
  return <NumberField label={label} unit="일" step={0.5} decimals={1} value={days} onChange={(typed) => onChange(typed ?? 0)} />
}

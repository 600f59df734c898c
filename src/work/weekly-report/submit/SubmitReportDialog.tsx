/*
 * Shows what a submission will send and where, and leaves the sending to its caller. The message
 * is worked out from the report and settings on each render, so a change of settings is seen in
 * the preview at once. The dialog keeps no state: submitting, changing settings and closing are
 * callbacks, and isSubmitting locks its buttons meanwhile.
 */
import { Bell, Hash, Users } from 'lucide-react'
import type { ReactNode } from 'react'
import { Button } from '~/foundation/kit/buttons/Button'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { mentionsOf } from '../model/message'
import type { WeeklyReport } from '../model/report'
import { submittedMessage } from '../session/submission'
import type { WeeklyReportSettings } from '../storage/settings'

interface SubmitReportDialogProps {
  report: WeeklyReport
  settings: WeeklyReportSettings
  isSubmitting: boolean
  onSubmit(): void
  onChangeSettings(): void
  onClose(): void
}

export function SubmitReportDialog({ report, settings, isSubmitting, onSubmit, onChangeSettings, onClose }: SubmitReportDialogProps) {
  const { title, body } = submittedMessage(report, settings)
  // A report without the field counts as 0, which hides the row about gathered reports.
  const gathered = report.aggregated_from?.length ?? 0
  // One element used in two rows, channel and cc, as both are changed in the same settings.
  const change = (
    <Button variant="plain" size="small" disabled={isSubmitting} onClick={onChangeSettings}>
      변경
    </Button>
  )
  // No tags join to an empty string, which is falsy, so the row then says that the message goes to
  // the channel alone. A report already submitted can be sent again; just the description differs.
  return (
    <Modal
      open
      size="lg"
      title="주간보고 제출"
      description={report.status === 'submitted' ? '이미 제출된 보고서를 다시 제출합니다.' : '제출 후에도 수정 가능합니다.'}
      busy={isSubmitting}
      onClose={onClose}
      footer={
        <>
          <Button disabled={isSubmitting} onClick={onClose}>
            취소
          </Button>
          <Button variant="primary" busy={isSubmitting} onClick={onSubmit}>
            제출
          </Button>
        </>
      }
    >
      <dl>
        <ReportInfoRow icon={<Hash size={14} />} label="채널" action={change}>
          {settings.channelSlug ? `#${settings.channelSlug}` : <span className="text-rose-700">설정 필요</span>}
        </ReportInfoRow>
        <ReportInfoRow icon={<Bell size={14} />} label="알림 (cc)" action={change}>
          {mentionsOf(settings.notifyTags).join('  ') || '없음 — 채널에만 발송'}
        </ReportInfoRow>
        {gathered > 0 && (
          <ReportInfoRow icon={<Users size={14} />} label="취합">
            팀원 {gathered}명 보고 포함
          </ReportInfoRow>
        )}
      </dl>
      <h3 className="mt-3 mb-1 font-medium text-small text-soft">메시지 미리보기</h3>
      {/* biome-ignore lint/a11y/noNoninteractiveTabindex: it scrolls, also by keyboard */}
      <section aria-label="메시지 미리보기" tabIndex={0} className="max-h-vh-40 overflow-y-auto rounded-8 bg-sunken p-3">
        <p className="mb-2 font-semibold text-ink">{title}</p>
        <pre className="wrap-anywhere whitespace-pre-wrap font-sans text-body">{body}</pre>
      </section>
    </Modal>
  )
}

/**
 * The text may shrink and wrap anywhere, so a long list of mentions does not push the action out
 * of the row. Without an action the text has the row to itself.
 */
function ReportInfoRow({ icon, label, action, children }: { icon: ReactNode; label: string; action?: ReactNode; children: ReactNode }) {
  return (
    <div className="flex min-h-8 items-center gap-3">
      <dt className="flex w-22 shrink-0 items-center gap-1.5 text-muted">
        {icon}
        {label}
      </dt>
      <dd className="flex min-w-0 flex-1 items-center justify-between gap-2 text-ink">
        <span className="wrap-anywhere whitespace-pre-wrap">{children}</span>
        {action}
      </dd>
    </div>
  )
}

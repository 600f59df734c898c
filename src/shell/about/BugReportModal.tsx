/*
 * Lets the user describe a problem and sends the words with diagnostics, recent steps and app
 * state. Diagnostics are collected as soon as the form opens, and sending has to wait for them.
 * The words live in a draft that outlasts the form until they are sent or cancelled. Once the host
 * has accepted the report, its id replaces the form with a confirmation.
 */
import { Bug, CircleAlert, CircleCheck } from 'lucide-react'
import { useId, useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { type Load, useLoad } from '~/foundation/async/use-load'
import { DraftNotice } from '~/foundation/drafts/DraftNotice'
import { useDraft } from '~/foundation/drafts/use-draft'
import { Button } from '~/foundation/kit/buttons/Button'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { optionsOf } from '~/foundation/kit/fields/options'
import { SelectField } from '~/foundation/kit/fields/SelectField'
import { TextArea } from '~/foundation/kit/fields/TextArea'
import { Spinner } from '~/foundation/kit/states/Spinner'
import { useAppStore } from '~/foundation/store/app-store'
import { toast } from '~/foundation/toast/toast'
import type { DiagnosticsReport } from '~/platform/bridge/namespaces/system'
import { getBreadcrumbs } from './breadcrumbs'
import { type BugReportCategory, bugReportCategories, toDiagnosticReport } from './bug-report'

/**
 * Limits what can be typed and is the second number of the counter. Both go by the untrimmed text.
 */
const longestText = 8000
const emptyReport: { category: BugReportCategory; text: string } = { category: 'other', text: '' }

/** Sends the user's words together with what helps to find the fault. */
export function BugReportModal({ onClose }: { onClose(): void }) {
  const [reportId, setReportId] = useState<string | null>(null)
  // Compared with `null` and not by truthiness, because a report sent without an id in the answer
  // is stored as an empty string and must still lead to the thanks.
  return reportId === null ? <ReportForm onSent={setReportId} onClose={onClose} /> : <Thanks reportId={reportId} onClose={onClose} />
}

function ReportForm({ onSent, onClose }: { onSent(reportId: string): void; onClose(): void }) {
  // Whoever closes it to look at the fault once more finds their words again.
  const [draft, setDraft, endDraft, notice] = useDraft('bug-report', emptyReport)
  const { category, text } = draft
  // Loaded once for both uses: `Attached` shows its progress or error, and the send action submits
  // its data.
  const collected = useLoad('diagnostics', () => api.diagnostics.collect())
  const diagnostics = collected.data
  const textId = useId()

  const { run: send, isBusy: isSending } = useAction(
    async () => {
      // Repeats the conditions that disable the button, so the action holds by itself. Returning
      // after a toast ends it normally, without the text for a failed submission.
      if (!text.trim()) return void toast('내용을 입력해 주세요.', 'warn')
      if (!diagnostics) return void toast('자동 수집 정보 준비 중 — 잠시 후 다시 시도해 주세요.', 'warn')
      // Breadcrumbs and state are read at the moment of sending, while the diagnostics date from
      // the opening of the form.
      const report = { text, category, diagnostics, breadcrumbs: getBreadcrumbs(), state: useAppStore.getState() }
      const { id } = await api.diagnostics.submit(toDiagnosticReport(report))
      // Only after the submission has succeeded: if it throws, this is skipped and the draft
      // remains for another try.
      endDraft()
      onSent(id ?? '')
    },
    { errorText: '신고 전송 실패: ' },
  )
  // Nothing closes the form while a report is on its way. The close button is hidden for that
  // time, but other ways of closing, such as Escape, end up here too.
  const close = () => {
    if (!isSending) onClose()
  }
  return (
    <Modal
      open
      onClose={close}
      size={480}
      icon={<Bug size={18} />}
      title="버그 / 피드백 신고"
      showCloseButton={!isSending}
      footer={
        <>
          <Button
            disabled={isSending}
            onClick={() => {
              // Cancelling throws the words away, whereas closing by other means keeps them as a
              // draft. The draft has to be ended here, since `close` does not touch it.
              endDraft()
              close()
            }}
          >
            취소
          </Button>
          <Button variant="primary" busy={isSending} disabled={!text.trim() || !diagnostics} onClick={() => void send()}>
            {isSending ? '전송 중…' : '전송'}
          </Button>
        </>
      }
    >
      <div className="flex flex-col gap-4">
        <DraftNotice draft={notice} />
        <SelectField
          label="이슈 종류"
          value={category}
          disabled={isSending}
          onChange={(event) => {
            // The select gives a plain string. Looking it up among the known categories yields a
            // properly typed value, and one that is not listed changes nothing. The spread keeps
            // the text already written.
            const chosen = bugReportCategories.find(({ value }) => value === event.target.value)
            if (chosen) setDraft({ ...draft, category: chosen.value })
          }}
        >
          {optionsOf(bugReportCategories.map(({ value, label }) => [value, label]))}
        </SelectField>
        <div>
          <label htmlFor={textId} className="mb-1 block font-medium text-small text-soft">
            어떤 일이 있었나요? <span className="text-rose-700">*</span>
          </label>
          <TextArea
            id={textId}
            autoFocus
            required
            rows={5}
            maxLength={longestText}
            placeholder="언제, 어떤 행동을 했더니, 어떻게 동작했는지 자세히 적어 주세요. (예: 통화 버튼 눌렀는데 창은 떴지만 소리가 안 들림)"
            value={text}
            disabled={isSending}
            onChange={(event) => setDraft({ ...draft, text: event.target.value })}
          />
          <p className="mt-1 text-right text-muted text-small">
            {text.length} / {longestText}
          </p>
        </div>
        <section>
          <h3 className="mb-1 font-medium text-small text-soft">자동 첨부 (privacy 안전)</h3>
          <div className="rounded-8 bg-sunken p-3 text-small text-soft">
            <Attached collected={collected} />
          </div>
        </section>
      </div>
    </Modal>
  )
}

/** What goes along with the words. */
function Attached({ collected }: { collected: Load<DiagnosticsReport> }) {
  const userTag = useAppStore((state) => state.settings?.user_tag)
  // Counted once when the form opens, so the number stays still while the user types. The report
  // takes its own reading when sent and may hold a different number of steps.
  const [stepCount] = useState(() => getBreadcrumbs().length)
  if (collected.isLoading) {
    return (
      <p className="flex items-center gap-2">
        <Spinner size={12} /> 정보 수집 중…
      </p>
    )
  }
  // Without data the send button stays disabled as well, so this message also explains why nothing
  // can be sent.
  if (!collected.data) {
    return (
      <p className="flex items-center gap-2 text-rose-700">
        <CircleAlert size={14} /> 수집 실패: {collected.error}
      </p>
    )
  }
  // `os_version` may be missing. It is then left out together with its space, so only the platform
  // follows the app version.
  const { app_version, platform, os_version } = collected.data
  return (
    <>
      <ul>
        <li>
          ✓ 앱 버전 <code className="font-mono">{app_version}</code> · {[platform, os_version].filter(Boolean).join(' ')}
        </li>
        <li>
          ✓ 사용자 <code className="font-mono">{userTag || '-'}</code>
        </li>
        <li>✓ 최근 로그 (마지막 200줄, 토큰 마스킹)</li>
        <li>
          ✓ 직전 액션 <code className="font-mono">{stepCount}</code> 개 (UI/IPC/WS)
        </li>
        <li>✓ 연결 상태 / 현재 채널 / 플러그인</li>
      </ul>
      <p className="mt-2 text-muted">※ 메시지 본문 / 첨부파일 / 비밀번호 / 토큰은 절대 수집되지 않습니다.</p>
    </>
  )
}

/**
 * Shows only the end of the id as a short reference: `report-0123456789` becomes `#23456789`. An
 * id of eight characters or fewer appears whole.
 */
function Thanks({ reportId, onClose }: { reportId: string; onClose(): void }) {
  return (
    <Modal
      open
      onClose={onClose}
      size={400}
      variant="success"
      icon={<CircleCheck size={18} />}
      title="신고가 접수되었습니다"
      description="빠르게 확인하고 필요 시 회신드리겠습니다."
      showCloseButton={false}
      footer={
        <Button autoFocus variant="primary" onClick={onClose}>
          확인
        </Button>
      }
    >
      <p className="font-mono text-muted">참조 #{reportId.slice(-8)}</p>
    </Modal>
  )
}

/*
 * Collects what an AI weekly report draft is to be made from, asks for it and hands the result to
 * the caller. Typed addresses and those ticked in GithubConnection stay apart until generate
 * merges them for generateAiDraft. A failure leaves the dialog open with its error and warnings,
 * while a success passes on the choice and the draft and then closes. One abort signal, tied to
 * the mounted dialog, discards late results here and ends the GitHub polling in GithubConnection.
 */
import { Sparkles } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { useDraft } from '~/foundation/drafts/use-draft'
import { Button } from '~/foundation/kit/buttons/Button'
import { Switch } from '~/foundation/kit/choices/Switch'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { TextArea } from '~/foundation/kit/fields/TextArea'
import { TextField } from '~/foundation/kit/fields/TextField'
import { NoticeStrip } from '~/foundation/kit/states/NoticeStrip'
import type { PluginContext } from '~/foundation/plugins/context'
import { errorMessage } from '~/platform/bridge/errors'
import type { AiReportDraft } from '~/platform/bridge/tool-records/weekly-report'
import { BusyNote } from '../BusyNote'
import { weekRangeLabel } from '../model/weeks'
import { repositoryLines, type WeeklyReportSettings } from '../storage/settings'
import { generateAiDraft } from './ai-draft'
import { GithubConnection } from './GithubConnection'

interface AiReportDraftDialogProps {
  ctx: PluginContext
  period: string
  displayName: string
  settings: WeeklyReportSettings
  onApply(draft: AiReportDraft): void
  /** What a successful draft was made from. */
  onGithubChoice(repositories: string[], username: string): void
  onClose(): void
}

/**
 * Puts each warning on its own line, so wherever the text is shown the line breaks have to be
 * kept, as whitespace-pre-line does in the strip below.
 */
const listed = (warnings: readonly string[]) => warnings.map((warning) => `· ${warning}`).join('\n')

/** Gives a signal that aborts when the component goes. */
function useWhileOpen(): () => AbortSignal {
  // Set in the effect and not during render, so that an effect run twice, as in React's Strict
  // Mode, leaves a fresh controller and not the one its cleanup aborted.
  const life = useRef<AbortController>(undefined)
  useEffect(() => {
    const controller = new AbortController()
    life.current = controller
    return () => controller.abort()
  }, [])
  // Before the effect has run there is no controller. The caller then gets a signal that is
  // already aborted and behaves as if the dialog were closed.
  return () => life.current?.signal ?? AbortSignal.abort()
}

/**
 * Being mounted is being open: the Modal's open flag is constant, so the parent has to unmount
 * this component on onClose. The unmount is also what aborts the signal.
 */
export function AiReportDraftDialog({ ctx, period, displayName, settings, onApply, onGithubChoice, onClose }: AiReportDraftDialogProps) {
  const [includesMessages, setIncludesMessages] = useState(true)
  // Starts from the saved repositories, one to a line. The text becomes a list again through
  // repositoryLines when generate runs.
  const [typed, setTyped, endTyped] = useDraft('ai-report-repositories', settings.githubRepos.join('\n'))
  // Held here and not in GithubConnection because generate needs it. It starts empty each time the
  // dialog is mounted.
  const [ticked, setTicked] = useState<string[]>([])
  const [githubUsername, setGithubUsername, endUsername] = useDraft('ai-report-github-username', settings.githubUsername)
  const [error, setError] = useState<string>()
  const [warnings, setWarnings] = useState<string[]>([])
  const whileOpen = useWhileOpen()

  // Expected failures come back as an outcome of kind 'failed', while a rejected bridge call is
  // thrown and lands in onFailure. Both end in the same error state.
  const generate = useAction(
    async () => {
      // The Set drops an address that is both typed and ticked, comparing exact strings and
      // keeping the first place: A, B typed and B, C ticked give A, B, C.
      const repositories = [...new Set([...repositoryLines(typed), ...ticked])]
      setError(undefined)
      setWarnings([])
      const outcome = await generateAiDraft({ period, displayName, includesMessages, repositories, githubUsername })
      // The dialog may have gone during the wait. Without this return a draft nobody waits for any
      // more would still be applied to the report.
      if (whileOpen().aborted) return
      if (outcome.kind === 'failed') {
        setError(outcome.error)
        setWarnings(outcome.warnings ?? [])
        return
      }
      // Reached only on success, so a failed try leaves the parent's stored choice alone and the
      // typed text in its fields. The list passed on is the merged one, ticked addresses included.
      onGithubChoice(repositories, githubUsername)
      endTyped(typed)
      endUsername(githubUsername)
      onApply(outcome.draft)
      ctx.notify(outcome.notice, 'success')
      if (outcome.warnings.length) ctx.notify(listed(outcome.warnings), 'warn')
      onClose()
    },
    { onFailure: (failure) => setError(errorMessage(failure)) },
  )

  // Serves the cancel button and the Modal's own closing. It ends both field drafts without a
  // value, whereas a success ends them with the values that were used.
  const cancel = () => {
    endTyped()
    endUsername()
    onClose()
  }

  return (
    <Modal
      open
      size="md"
      title="AI 주간보고 초안 생성"
      description={`${weekRangeLabel(period)} — 메신저 + GitHub 활동을 모아 초안을 채웁니다.`}
      busy={generate.isBusy}
      onClose={cancel}
      bodyClassName="flex flex-col gap-3"
      footer={
        <>
          <Button disabled={generate.isBusy} onClick={cancel}>
            취소
          </Button>
          <Button variant="primary" icon={<Sparkles size={14} />} busy={generate.isBusy} onClick={() => generate.run()}>
            {generate.isBusy ? '생성 중…' : '초안 생성'}
          </Button>
        </>
      }
    >
      <Switch
        checked={includesMessages}
        onChange={setIncludesMessages}
        label={
          <span>
            <span className="block font-medium text-ink">내 메신저 메시지 포함</span>
            <span className="block text-muted text-small">이번 주 내가 채널에 쓴 메시지를 근거로 사용</span>
          </span>
        }
      />
      <section aria-label="GitHub" className="rounded-8 border border-line p-3">
        <h3 className="mb-2 font-semibold text-ink">GitHub</h3>
        <GithubConnection
          selected={ticked}
          onSelect={setTicked}
          whileOpen={whileOpen}
          onConnected={(login) => ctx.notify(`GitHub 연결됨${login ? ` (@${login})` : ''}`, 'success')}
          onError={setError}
        />
      </section>
      <TextArea
        label="저장소 URL 직접 입력 (선택)"
        rows={2}
        placeholder="https://github.com/org/repo"
        className="[&_textarea]:font-mono"
        value={typed}
        onChange={(event) => setTyped(event.target.value)}
      />
      <TextField
        label="내 GitHub username (선택)"
        placeholder="예: gildong-hong — 비우면 기간 내 전체 커밋"
        value={githubUsername}
        onChange={(event) => setGithubUsername(event.target.value.trim())}
      />
      {error && <NoticeStrip level="error">{error}</NoticeStrip>}
      {warnings.length > 0 && (
        <NoticeStrip level="warn">
          <span className="wrap-anywhere whitespace-pre-line">{listed(warnings)}</span>
        </NoticeStrip>
      )}
      {generate.isBusy && <BusyNote>메신저·GitHub 활동을 모아 요약하는 중… (수십 초 걸릴 수 있어요)</BusyNote>}
    </Modal>
  )
}

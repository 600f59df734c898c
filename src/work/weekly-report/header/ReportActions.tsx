/*
 * Offers what can be done with the shown report: pick the channel, gather team reports, draft with
 * AI and submit. The buttons do none of this themselves; each opens a dialog through the session.
 * Which ones appear depends on the settings, the report and what the header passes in.
 */
import { Hash, Send, Sparkles, Users } from 'lucide-react'
import { Button } from '~/foundation/kit/buttons/Button'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { CountPill } from '~/foundation/kit/marks/CountPill'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { reportDeadline } from '../model/deadline'
import { isReportEmpty } from '../model/report'
import type { ReportSession } from '../session/session'
import { useReportState } from '../session/use-report-state'
import { DeadlineChip } from './DeadlineChip'

interface ReportActionsProps {
  session: ReportSession
  /**
   * Milliseconds, from the header's clock, so that the deadline chip moves on with time.
   */
  now: number
  isThisWeek: boolean
  hasAi: boolean
}

/** The right end of the header while a report is written. */
export function ReportActions({ session, now, isThisWeek, hasAi }: ReportActionsProps) {
  const report = useReportState(session, 'report')
  const settings = useReportState(session, 'settings')
  // How many people's reports have been gathered into this one; zero hides the count.
  const gathered = report?.aggregated_from?.length ?? 0
  // Changes the wording only: a submitted report can be edited and submitted again.
  const isSubmitted = report?.status === 'submitted'
  // Stands below the hooks, which React needs to run in the same order at each render. Until the
  // settings are there, the whole group stays hidden, as neither the channel nor the deadline is
  // known.
  if (!settings) return null
  const { channelSlug, deadlineDayOffset, deadlineHour, isManagerOf } = settings

  // The reload is started but not awaited, so the dialog opens at once and can show what is
  // already loaded while fresh reports arrive. The button is there just for those who manage at
  // least one team.
  const openImport = () => {
    void session.reloadOrgReports()
    session.openDialog('import')
  }

  return (
    <div className="mr-1 ml-auto flex items-center gap-1">
      {report && isThisWeek && <DeadlineChip deadline={reportDeadline(report.period, deadlineDayOffset, deadlineHour, new Date(now))} />}
      <Button
        variant={channelSlug ? 'plain' : 'plain-danger'}
        size="small"
        icon={<Hash size={14} className={channelSlug ? undefined : 'motion-safe:animate-pulse'} />}
        {...tooltip(channelSlug ? `발송 채널: #${channelSlug} — 클릭하여 변경` : '발송 채널 설정 필요 — 클릭하여 설정')}
        onClick={() => session.openDialog('settings')}
      >
        <span className="max-w-32 truncate narrow:max-w-22">{channelSlug || '채널 설정'}</span>
      </Button>
      {isManagerOf.length > 0 && (
        <IconButton
          label={`팀원 보고 가져오기${gathered > 0 ? ` (현재 ${gathered}명 취합됨)` : ''}`}
          aria-label="팀원 가져오기"
          onClick={openImport}
        >
          <Users />
          {gathered > 0 && <CountPill count={gathered} onIcon />}
        </IconButton>
      )}
      {hasAi && (
        <IconButton label="AI로 주간보고 초안 생성 (메신저 + GitHub)" aria-label="AI 초안 생성" onClick={() => session.openDialog('ai')}>
          <Sparkles />
        </IconButton>
      )}
      <Button
        variant="primary"
        size="small"
        icon={<Send size={14} />}
        disabled={!report || isReportEmpty(report)}
        {...tooltip(isSubmitted ? '수정 후 다시 제출 (⌘Enter)' : '주간보고 제출 (⌘Enter)')}
        onClick={() => session.openDialog('submit')}
      >
        {isSubmitted ? '재제출' : '제출'}
      </Button>
    </div>
  )
}

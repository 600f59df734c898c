import type { PluginContext } from '~/foundation/plugins/context'
import { createFailureNotices } from '~/foundation/toast/failure-notices'
import { errorMessage } from '~/platform/bridge/errors'
import { reportToMessage } from '../model/message'
import { isReportEmpty, type WeeklyReport } from '../model/report'
import { loadSharedReport, saveSharedReport } from '../storage/reports'
import { lacksChannelOrTeam, type WeeklyReportSettings } from '../storage/settings'
import type { Drafting } from './drafting'
import { type ReportStore, withWeek } from './state'

const withTeam = (report: WeeklyReport, { team }: WeeklyReportSettings): WeeklyReport => ({ ...report, team: team || undefined })

/** For the preview and the posting alike. */
export const submittedMessage = (report: WeeklyReport, settings: WeeklyReportSettings) =>
  reportToMessage(withTeam(report, settings), settings.notifyTags)

export const showChannelAction = (ctx: PluginContext, slug: string) => ({
  action: { label: '채널 보기', onClick: () => ctx.navigation.openChannel(slug) },
})

/** By the report's week. The tool may be closed between two tries. */
const failures = createFailureNotices()

interface Surroundings {
  drafting: Drafting
  /** Asks the host again who is signed in. */
  identify(): Promise<void>
  onSubmitted(): void
}

/** Gives `submitReport`, which posts the report on screen into the channel and shares a copy of it. It reports its own failures. */
export function createSubmission(
  ctx: PluginContext,
  { getState, setState }: ReportStore,
  { drafting, identify, onSubmitted }: Surroundings,
) {
  /** The message of a submission that failed after its posting: another try must not post it again. */
  let posted: string | undefined
  /** When the last copy was written whose answer did not come: it may be there all the same. */
  let unansweredAt: string | undefined

  async function deliver(report: WeeklyReport, settings: WeeklyReportSettings): Promise<void> {
    const { channelSlug } = settings
    const stored = await loadSharedReport(ctx, report.user_tag, report.period)
    if (stored && stored.updated_at !== unansweredAt && !drafting.isKnown(stored)) {
      drafting.takeOver(stored)
      setState({ dialog: undefined })
      return void ctx.notify(
        '다른 곳에서 제출한 보고서가 있어 불러왔습니다. 여기서 쓴 내용을 더했으니 확인하고 다시 제출해 주세요.',
        'warn',
      )
    }

    const message = submittedMessage(report, settings)
    const posting = JSON.stringify([channelSlug, message])
    if (posted !== posting) await ctx.publish?.(channelSlug, { ...message, priority: 'normal' })
    posted = posting

    const now = new Date().toISOString()
    const copy: WeeklyReport = {
      ...withTeam(report, settings),
      status: 'submitted',
      submitted_at: now,
      updated_at: now,
      channel_slug: channelSlug,
    }
    unansweredAt = now
    await saveSharedReport(ctx, copy)
    await drafting.endDraft(copy)
    posted = undefined

    setState((state) => ({
      report: state.report === report ? copy : state.report,
      submittedWeeks: withWeek(state.submittedWeeks, copy.period),
      dialog: undefined,
    }))
    failures.takeBack(report.period)
    ctx.notify(`#${channelSlug} 채널에 제출 완료`, 'success', showChannelAction(ctx, channelSlug))
    onSubmitted()
  }

  return async function submitReport(): Promise<void> {
    const { report, settings, author, isSubmitting } = getState()
    if (!report || !settings || isSubmitting) return
    if (isReportEmpty(report)) return void ctx.notify('빈 보고서는 제출할 수 없습니다. 한 줄이라도 입력하세요.', 'warn')
    if (!ctx.publish) return void ctx.notify('메신저 발송 권한이 없습니다.', 'error')
    if (lacksChannelOrTeam(settings)) {
      setState({ dialog: 'settings' })
      return void ctx.notify('발송 채널과 본인 팀을 먼저 설정하세요.', 'warn')
    }

    const tellFailure = (text: string) => failures.add(report.period, ctx.notify(text, 'error'))
    setState({ isSubmitting: true, submitError: undefined })
    await drafting.flush()
    if (author?.isStandIn) {
      await identify()
      tellFailure('사용자 정보를 확인하지 못해 제출하지 않았습니다. 다시 제출해 주세요.')
    } else {
      await deliver(report, settings).catch((failure) => {
        setState({ submitError: errorMessage(failure) })
        tellFailure(`제출 실패: ${errorMessage(failure)}`)
      })
    }
    setState({ isSubmitting: false })
  }
}

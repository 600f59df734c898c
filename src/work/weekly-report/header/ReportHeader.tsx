/*
 * Builds the header of the weekly report: tabs, a title that fits the tab, and the actions for
 * writing. The header reads the report from the session and takes the tab and the layout from its
 * parent. One clock value feeds both the mark for this week and the actions, so the two agree on
 * the time.
 */
import { CalendarCheck, CircleCheck } from 'lucide-react'
import { useLoad } from '~/foundation/async/use-load'
import { useClockTick } from '~/foundation/clocks/clock-tick'
import { classes } from '~/foundation/kit/classes'
import { Tag } from '~/foundation/kit/marks/Tag'
import { PageHeader } from '~/foundation/kit/page/PageHeader'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { SegmentedTabs } from '~/foundation/kit/tabs/SegmentedTabs'
import type { TabItem } from '~/foundation/kit/tabs/tabs'
import { hostPart } from '~/platform/bridge/host-part'
import type { WeeklyReport } from '../model/report'
import { isoWeekId, weekRangeLabel } from '../model/weeks'
import type { ReportSession } from '../session/session'
import { useReportError, useReportState } from '../session/use-report-state'
import { ReportActions } from './ReportActions'

export type ReportTab = 'mine' | 'org'

const tabs: TabItem<ReportTab>[] = [
  { key: 'mine', label: '개인', tooltip: '본인 주간보고 작성/제출' },
  { key: 'org', label: '조직', tooltip: '조직 전체 보고서 + 통계 + 팀 자동 요약' },
]

/**
 * `ok` has to be exactly true, while a missing `enabled` counts as on: a bare ok of true gives
 * true, and the same with enabled false gives false.
 */
async function probeAi(): Promise<boolean> {
  const { ok, enabled } = await hostPart('ai').health()
  return ok === true && enabled !== false
}

interface ReportHeaderProps {
  session: ReportSession
  tab: ReportTab
  /** The team that the dashboard shows. */
  team: string | null
  isCompact: boolean
  onSelectTab(tab: ReportTab): void
  onClose(): void
}

export function ReportHeader({ session, tab, team, isCompact, onSelectTab, onClose }: ReportHeaderProps) {
  const report = useReportState(session, 'report')
  // Keeps the title from claiming to load for ever once reading the report has failed; it is then
  // left empty.
  const isUnread = useReportError(session) !== undefined
  // Renders again as the minutes pass, so the mark for this week goes away when the week turns.
  const now = useClockTick(60_000)
  // False until the probe has answered, so the AI button appears late rather than vanishing after
  // a moment.
  const hasAi = useLoad('ai', probeAi).data ?? false
  // Also false while there is no report, since undefined equals no week id.
  const isThisWeek = report?.period === isoWeekId(new Date(now))

  const title = (
    <h2 className="flex min-w-0 flex-1 items-center gap-1.5 overflow-hidden whitespace-nowrap font-semibold text-ink">
      {tab === 'org' && <>조직 대시보드 {team && <span className="truncate font-normal text-muted">· {team}</span>}</>}
      {tab === 'mine' && (report ? <WeekTitle report={report} isThisWeek={isThisWeek} showsRange={!isCompact} /> : !isUnread && '로딩 중…')}
    </h2>
  )
  // Made once and placed in one of two spots below. On the dashboard it is false, which React
  // renders as nothing.
  const actions = tab === 'mine' && <ReportActions session={session} now={now} isThisWeek={isThisWeek} hasAi={hasAi} />
  // A compact header has no room for the actions, so they get a row of their own. The dividing
  // line then moves from the header to the bottom of that row.
  const hasActionRow = isCompact && tab === 'mine'
  const afterName = (
    <>
      <SegmentedTabs
        label="보고서 보기"
        items={tabs}
        selected={tab}
        onSelect={onSelectTab}
        className={classes('[-webkit-app-region:no-drag]', !isCompact && 'mr-5')}
      />
      {title}
    </>
  )

  return (
    <>
      <PageHeader icon={<CalendarCheck />} title="주간보고" badge={afterName} divided={!hasActionRow} onClose={onClose}>
        {!isCompact && actions}
      </PageHeader>
      {hasActionRow && <div className="flex border-line border-b px-2 pb-1">{actions}</div>}
    </>
  )
}

/**
 * The range of dates is the part given up in a compact header; the week id and the submitted mark
 * remain.
 */
function WeekTitle({ report, isThisWeek, showsRange }: { report: WeeklyReport; isThisWeek: boolean; showsRange: boolean }) {
  return (
    <>
      {report.period}
      {isThisWeek && <Tag tone="indigo">이번주</Tag>}
      {showsRange && <span className="truncate font-normal text-muted">· {weekRangeLabel(report.period)}</span>}
      {report.status === 'submitted' && (
        <span role="img" aria-label="제출됨" {...tooltip('제출됨')} className="text-emerald-600 [-webkit-app-region:no-drag]">
          <CircleCheck size={16} />
        </span>
      )}
    </>
  )
}

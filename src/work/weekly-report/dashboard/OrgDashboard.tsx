/*
 * Shows who has submitted weekly reports across the organisation, with a team filter at the side.
 * One matrix is built from all reports and then narrowed to the chosen team for the cards and the
 * table, while the filter list keeps counting everybody. Members without a report this week go to
 * useDeparted, and those it names are left out of the pending counts. The team summaries get only
 * this week's reports.
 */
import { useDeferredValue } from 'react'
import { ListRow } from '~/foundation/kit/lists/ListRow'
import { PageBody } from '~/foundation/kit/page/Page'
import type { WeeklyReport } from '../model/report'
import { weekRangeLabel } from '../model/weeks'
import { SideColumn } from '../SideColumn'
import { buildSubmissionMatrix, computeOrgStats, withoutReport } from './matrix'
import { OrgStatCards } from './OrgStatCards'
import { SubmissionTable } from './SubmissionTable'
import { TeamSummaryCard } from './TeamSummaryCard'
import { groupReportsByTeam, summarizeTeam, teamOf, unassignedTeam } from './team-summary'
import { useDeparted } from './use-departed'

interface OrgDashboardProps {
  /** Everybody's, the newest week first. */
  reports: readonly WeeklyReport[]
  /** The weeks with a draft on this device. */
  draftWeeks: readonly string[]
  ownTag: string
  ownName: string
  /** Null for the whole organisation. */
  team: string | null
  isCompact: boolean
  onSelectTeam(team: string | null): void
  onOpenReport(userTag: string, period: string): void
}

export function OrgDashboard({ reports, draftWeeks, ownTag, ownName, team, isCompact, onSelectTeam, onOpenReport }: OrgDashboardProps) {
  const whole = buildSubmissionMatrix(reports, draftWeeks, ownTag)
  // The newest week comes first. The empty defaults cover a matrix with fewer than two weeks.
  const [thisWeek = '', lastWeek = ''] = whole.periods
  const isShown = (name: string) => team === null || name === team
  // Members whose team is unknown fall under unassignedTeam, so the filter entry of that name
  // finds them.
  const teamOfMember = (tag: string) => whole.teams.get(tag) ?? unassignedTeam
  // Only the member list is narrowed. The weeks and the lookups for names and teams stay whole, so
  // every tag left in the list can still be resolved.
  const matrix = { ...whole, members: whole.members.filter((tag) => isShown(teamOfMember(tag))) }
  // Taken from the whole matrix and not the filtered one, so a change of team does not change whom
  // useDeparted is asked about.
  const missing = withoutReport(whole, thisWeek)
  const departed = useDeparted(missing)
  const stats = computeOrgStats(matrix, thisWeek, lastWeek, (tag) => departed.includes(tag))
  // The own tag may have no report to take a name from, so ownName steps in; for others the bare
  // tag is the last resort.
  const nameOf = (tag: string) => whole.displayNames.get(tag) ?? (tag === ownTag ? ownName : tag)

  // Grouped from all reports, so the other teams stay in the list, with their full counts, while
  // one is selected.
  const teams = (
    <>
      <h3 className="px-3.5 py-1 font-semibold text-caption text-muted">팀</h3>
      <TeamFilterButton name="전체 조직" count={whole.members.length} isActive={team === null} onSelect={() => onSelectTeam(null)} />
      {groupReportsByTeam(reports).map((group) => (
        <TeamFilterButton
          key={group.team}
          name={group.team}
          count={group.members.length}
          isActive={group.team === team}
          onSelect={() => onSelectTeam(group.team)}
        />
      ))}
    </>
  )

  // pendingIn covers members of the named team who lack a report this week and have not left. It
  // reads the unfiltered list, so its count is the same whichever team is chosen.
  return (
    <SideColumn label="팀" isStrip={isCompact} choices={teams}>
      <PageBody>
        <OrgStatCards stats={stats} period={thisWeek} nameOf={nameOf} />
        <Heading title="멤버 × 주차" note="✓ 제출 · ✏ 작성 중 · ○ 미작성 — cell 클릭하여 조회" />
        <SubmissionTable matrix={matrix} ownTag={ownTag} nameOf={nameOf} onOpen={onOpenReport} />
        <TeamSummaries
          week={thisWeek}
          reports={reports.filter((report) => report.period === thisWeek && isShown(teamOf(report)))}
          pendingIn={(name) => missing.filter((tag) => teamOfMember(tag) === name && !departed.includes(tag)).length}
        />
      </PageBody>
    </SideColumn>
  )
}

interface TeamSummariesProps {
  week: string
  reports: readonly WeeklyReport[]
  /** How many of the team have yet to submit. */
  pendingIn(team: string): number
}

/** They stand below the table and count every word of the week, so the first paint does not wait for them. */
function TeamSummaries({ week, reports, pendingIn }: TeamSummariesProps) {
  // The empty initial value makes the first render cheap, and React then renders the real reports
  // in the background. Groups come from the reports, so a team in which nobody has submitted gets
  // no card.
  const summaries = groupReportsByTeam(useDeferredValue(reports, [])).map((group) => summarizeTeam(group, pendingIn(group.team)))
  // content-visibility lets the browser skip cards that are off screen, and the 140px stands in
  // for their height so that scrolling stays steady.
  return (
    <>
      {summaries.length > 0 && <Heading title={`팀 자동 요약 — ${weekRangeLabel(week)}`} note="heuristic 기반 · AI 요약은 Phase 3" />}
      {summaries.map((summary) => (
        <div key={summary.team} className="[contain-intrinsic-height:auto_140px] [content-visibility:auto]">
          <TeamSummaryCard summary={summary} />
        </div>
      ))}
    </>
  )
}

function TeamFilterButton({ name, count, isActive, onSelect }: { name: string; count: number; isActive: boolean; onSelect(): void }) {
  return <ListRow title={name} metaElements={[count]} active={isActive} aria-current={isActive} onClick={onSelect} />
}

function Heading({ title, note }: { title: string; note: string }) {
  return (
    <header className="mt-2 flex flex-wrap items-baseline gap-x-2">
      <h3 className="font-semibold text-ink">{title}</h3>
      <p className="text-muted text-small">{note}</p>
    </header>
  )
}

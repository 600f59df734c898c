/*
 * Groups reports by team and boils a group down to its most active authors, recurring words and
 * issues. A group from groupReportsByTeam goes into summarizeTeam together with the number of
 * members still missing, which the reports themselves cannot tell.
 */
import { authorName, ownItems, type WeeklyReport } from '../model/report'
import { sectionKeys } from '../model/sections'
import { koreanOrder } from '../storage/teams'
import { tokenizeKeywords } from './keywords'

/**
 * Also the key under which such reports are grouped, so a team with exactly this name would merge
 * with them.
 */
export const unassignedTeam = '(미지정)'

interface TeamGroup {
  team: string
  /** User tags, in the order of their first report. */
  members: string[]
  reports: WeeklyReport[]
}

export interface TeamSummary {
  team: string
  memberCount: number
  submittedCount: number
  mostActive: { user_tag: string; display_name: string; doneCount: number }[]
  hotKeywords: { word: string; count: number }[]
  issues: { user_tag: string; display_name: string; text: string }[]
}

/**
 * A team name of nothing but spaces counts as none, too.
 */
export const teamOf = (report: WeeklyReport): string => report.team?.trim() || unassignedTeam

/** By name, with those who have no team last. */
export function groupReportsByTeam(reports: readonly WeeklyReport[]): TeamGroup[] {
  const byTeam = new Map<string, WeeklyReport[]>()
  for (const report of reports) {
    const group = byTeam.get(teamOf(report))
    if (group) group.push(report)
    else byTeam.set(teamOf(report), [report])
  }
  // The first difference is 1 or -1 when just one side is the unassigned team; otherwise it is 0
  // and the names decide.
  return [...byTeam]
    .sort(([one], [other]) => Number(one === unassignedTeam) - Number(other === unassignedTeam) || koreanOrder(one, other))
    .map(([team, reports]) => ({ team, reports, members: [...new Set(reports.map(({ user_tag }) => user_tag))] }))
}

/**
 * Counts each occurrence, also repeats within one report. Words with equal counts stay in the
 * order they were first met, because the sort is stable.
 */
function repeatedKeywords(reports: readonly WeeklyReport[]): TeamSummary['hotKeywords'] {
  const counts = new Map<string, number>()
  const words = reports
    .flatMap((report) => sectionKeys.flatMap((key) => ownItems(report, key)))
    .flatMap(({ text }) => tokenizeKeywords(text))
  for (const word of words) counts.set(word, (counts.get(word) ?? 0) + 1)
  return [...counts]
    .map(([word, count]) => ({ word, count }))
    .filter(({ count }) => count >= 2)
    .sort((one, other) => other.count - one.count)
}

const authorOf = (report: WeeklyReport) => ({ user_tag: report.user_tag, display_name: authorName(report) })

/** `pendingCount` members of the team have yet to submit. */
export function summarizeTeam({ team, members, reports }: TeamGroup, pendingCount: number): TeamSummary {
  // submittedCount counts reports while memberCount starts from distinct authors, so the two fit
  // together for a group with one report per person: 3 such reports and 2 pending members give 3
  // of 5.
  return {
    team,
    memberCount: members.length + pendingCount,
    submittedCount: reports.length,
    mostActive: reports
      .map((report) => ({ ...authorOf(report), doneCount: ownItems(report, 'done').length }))
      .sort((one, other) => other.doneCount - one.doneCount)
      .slice(0, 3),
    hotKeywords: repeatedKeywords(reports).slice(0, 8),
    issues: reports.flatMap((report) => ownItems(report, 'issues').map(({ text }) => ({ ...authorOf(report), text: text.trim() }))),
  }
}

/*
 * Turns a flat list of reports into a table of members by weeks, and takes the figures of a week
 * from it. buildSubmissionMatrix makes the table; the other functions read it through cellOf,
 * which puts a blank cell in place of a missing one. computeOrgStats sets a week against the one
 * before and leaves out of the pending members those whom its caller reports as gone.
 */
import { authorName, ownItems, type WeeklyReport } from '../model/report'
import { recentIsoWeeks } from '../model/weeks'
import type { WeekStatus } from '../session/state'
import { koreanOrder } from '../storage/teams'

export interface MatrixCell {
  status: WeekStatus
  doneCount: number
  issuesCount: number
}

/** Who has submitted in which week. All maps are by user tag. */
export interface SubmissionMatrix {
  /** The newest first. */
  periods: string[]
  /**
   * Sorted by display name. Holds the own tag even when it has no report.
   */
  members: string[]
  displayNames: Map<string, string>
  teams: Map<string, string>
  /** Then by week. */
  cells: Map<string, Map<string, MatrixCell>>
}

export interface OrgStats {
  totalMembers: number
  submittedThisWeek: number
  /** From 0 to 1. */
  submissionRate: number
  avgDone: number
  totalIssues: number
  pendingMembers: string[]
  /** The change of `avgDone` as a fraction; absent when the week before has nothing to compare with. */
  weekOverWeekDelta?: number
}

const blankCell: MatrixCell = { status: 'none', doneCount: 0, issuesCount: 0 }

/**
 * A missing member or week gives the one shared blank cell, so callers must not change what they
 * get.
 */
export const cellOf = ({ cells }: SubmissionMatrix, tag: string, period: string): MatrixCell => cells.get(tag)?.get(period) ?? blankCell

/** The reports come newest week first, so the first name and team met are the present ones. */
export function buildSubmissionMatrix(
  reports: readonly WeeklyReport[],
  draftWeeks: readonly string[],
  ownTag: string,
  weeks = 8,
): SubmissionMatrix {
  const periods = recentIsoWeeks(weeks)
  const displayNames = new Map<string, string>()
  const teams = new Map<string, string>()
  // Drafts are known for the own tag alone. A submitted report of the same week replaces the draft
  // cell in the loop below.
  const ownCells = new Map(draftWeeks.map((week): [string, MatrixCell] => [week, { ...blankCell, status: 'draft' }]))
  const cells = new Map([[ownTag, ownCells]])

  for (const report of reports) {
    const { user_tag: tag, period } = report
    const team = report.team?.trim()
    if (!displayNames.has(tag)) displayNames.set(tag, authorName(report))
    if (team && !teams.has(tag)) teams.set(tag, team)
    if (!cells.has(tag)) cells.set(tag, new Map())
    // Comes after the name, team and row are noted, so that someone whose reports are all older
    // than the table still counts as a member.
    if (!periods.includes(period)) continue
    cells
      .get(tag)
      ?.set(period, { status: 'submitted', doneCount: ownItems(report, 'done').length, issuesCount: ownItems(report, 'issues').length })
  }

  const members = [...cells.keys()].sort((one, other) => koreanOrder(displayNames.get(one) ?? one, displayNames.get(other) ?? other))
  return { periods, members, displayNames, teams, cells }
}

export const withoutReport = (matrix: SubmissionMatrix, period: string): string[] =>
  matrix.members.filter((tag) => cellOf(matrix, tag, period).status !== 'submitted')

function weekTotals(matrix: SubmissionMatrix, period: string) {
  // The average is per submitted report, not per member: 3 and 5 done items, with a third member
  // missing, give 4.
  const submitted = matrix.members.map((tag) => cellOf(matrix, tag, period)).filter(({ status }) => status === 'submitted')
  const done = submitted.reduce((sum, cell) => sum + cell.doneCount, 0)
  return {
    submitted: submitted.length,
    avgDone: submitted.length > 0 ? done / submitted.length : 0,
    issues: submitted.reduce((sum, cell) => sum + cell.issuesCount, 0),
  }
}

/** Nobody waits for a report of those who have left the company. */
export function computeOrgStats(
  matrix: SubmissionMatrix,
  period: string,
  previousPeriod: string,
  hasLeft: (tag: string) => boolean,
): OrgStats {
  const { submitted, avgDone, issues } = weekTotals(matrix, period)
  // An average of 4 before and 5 now gives a change of 0.25. Zero, from no reports or no done
  // items, leaves the field out and avoids a division by zero.
  const before = weekTotals(matrix, previousPeriod).avgDone
  const pendingMembers = withoutReport(matrix, period).filter((tag) => !hasLeft(tag))
  // Someone who has left but did submit is still counted. 6 submitted and 2 pending give 8 members
  // and a rate of 0.75.
  const totalMembers = submitted + pendingMembers.length
  return {
    totalMembers,
    submittedThisWeek: submitted,
    submissionRate: totalMembers > 0 ? submitted / totalMembers : 0,
    avgDone,
    totalIssues: issues,
    pendingMembers,
    ...(before > 0 && { weekOverWeekDelta: (avgDone - before) / before }),
  }
}

import { createDice } from '../../../../people/dice'

interface Measure {
  key: string
  /** The values that score 0 and 100. */
  worst: number
  best: number
  /** The teams that it applies to; all, without this. */
  teams?: string[]
}

const measure = (key: string, worst: number, best: number, ...teams: string[]): Measure => ({
  key,
  worst,
  best,
  teams: teams.length > 0 ? teams : undefined,
})

export const goalMeasure = measure('goal_attainment', 0, 100)

export const measures: readonly Measure[] = [
  measure('task_completion_rate', 0.3, 1),
  measure('task_ontime_rate', 0.2, 1),
  measure('task_completed_count', 0, 30),
  measure('task_cycle_days', 12, 1),
  measure('approval_drafted_count', 0, 10),
  measure('approval_approved_rate', 0.4, 1),
  measure('message_sent_count', 0, 400),
  measure('thread_participation', 0, 60),
  measure('reactions_received', 0, 90),
  measure('reactions_given', 0, 90),
  measure('active_channel_count', 0, 12),
  measure('meeting_attendance_rate', 0.4, 1),
  measure('projects_owned_count', 0, 8, 'planning', 'design', 'field'),
  measure('proposals_won_count', 0, 4, 'sales'),
  measure('proposal_win_rate', 0, 0.6, 'sales'),
  measure('github_commits', 0, 120, 'engineering'),
  measure('github_prs', 0, 24, 'engineering'),
  measure('doc_ontime_rate', 0.3, 1),
  measure('receipt_compliance_rate', 0.5, 1),
  measure('task_overdue_rate', 0.6, 0),
  measure('approval_turnaround_hours', 72, 2),
  goalMeasure,
]

/** Out on site all day, and so he leaves few traces in the tools. */
const rarelyAtADesk = 'donghyun.seo'

/** The company has no year of activity to measure, so dice play it: the same for a person and month every time, null for no trace. */
export function playedActivity(tag: string, period: string, { key, worst, best }: Measure): number | null {
  const dice = createDice(`${tag} ${period} ${key}`)
  if (dice.chance(tag === rarelyAtADesk ? 0.6 : 0.06)) return null
  const usual = 0.56 + 0.4 * createDice(tag).roll()
  const value = worst + (best - worst) * Math.min(1, usual + (dice.roll() - 0.5) * 0.35)
  return /_(rate|days|hours)$/.test(key) ? Number(value.toFixed(2)) : Math.round(value)
}

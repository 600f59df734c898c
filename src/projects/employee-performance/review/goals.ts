import type { ReviewGoal } from '../records'
import type { ReviewPatch } from '../service'

export const blankGoal = (): ReviewGoal => ({
  id: `g${Date.now()}`,
  title: '',
  description: '',
  weight: 0,
  metric_link: null,
  progress: 0,
  self_score: null,
  manager_score: null,
  status: 'pending',
})

/** What "저장" saves of a goal; its progress is recorded by itself. */
export type GoalPlan = Pick<ReviewGoal, 'id' | 'title' | 'description' | 'weight'>

export const goalPlans = (goals: readonly ReviewGoal[]): GoalPlan[] =>
  goals.map(({ id, title, description, weight }) => ({ id, title, description, weight }))

/** Without the noise of binary fractions: 33.4, 33.3 and 33.3 make 100. */
export const weightSum = (goals: readonly GoalPlan[]) => Number(goals.reduce((sum, { weight }) => sum + weight, 0).toFixed(6))

export const progressPatch = ({ id, progress, self_score, manager_score, status }: ReviewGoal): ReviewPatch => ({
  goal_updates: [{ id, progress, self_score: self_score ?? undefined, manager_score: manager_score ?? undefined, status }],
})

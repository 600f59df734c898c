import { useEffect, useRef, useState } from 'react'
import { createTurns } from '~/foundation/async/pacing/in-turn'
import { useAction } from '~/foundation/async/use-action'
import { type PeerFeedback, performanceApi, type ReviewPatch } from '../client'
import { failureTo, type Notify } from '../notify'
import type { PerformanceReview, ReviewGoal } from '../records'
import { goalsPatch, progressPatch } from './goals'
import { type ReviewState, reviewStateLabels } from './review-states'

type ActionKey = 'goals' | 'self' | 'manager' | 'peer' | 'ai' | `progress ${string}` | `move ${ReviewState}`

export type ReviewActions = ReturnType<typeof useReviewActions>

/** What can be done to a review. Different actions may be under way together; each answers whether it succeeded. */
export function useReviewActions(review: PerformanceReview, onChanged: (review: PerformanceReview) => void, notify: Notify) {
  const { id } = review
  // A summary takes long, and must not bring back the review as it was when it was asked for.
  const latest = useRef(review)
  useEffect(() => {
    latest.current = review
  }, [review])

  // Each change is answered with the whole review, which must know of those before it.
  const [inTurn] = useState(createTurns)
  const action = useAction(
    async (_key: ActionKey, request: () => Promise<PerformanceReview | null>, success?: string) => {
      const changed = await request()
      if (changed) onChanged(changed)
      if (success) notify(success, 'success')
    },
    { keyOf: (key): ActionKey => key, ...failureTo(notify) },
  )
  const patch = (key: ActionKey, changes: ReviewPatch, success?: string) =>
    action.run(key, () => inTurn(() => performanceApi.patchReview(id, changes)), success)
  const summarise = async () => {
    const summary = await performanceApi.generateAi(id)
    return { ...latest.current, ai_summary: summary }
  }

  return {
    isBusy: action.isBusy,
    isRunning: (key: ActionKey) => action.busyKeys.includes(key),
    saveGoals: (goals: readonly ReviewGoal[]) => patch('goals', goalsPatch(goals), '목표 저장됨'),
    recordProgress: (goal: ReviewGoal) => patch(`progress ${goal.id}`, progressPatch(goal)),
    saveSelfReview: (text: string) => patch('self', { self_assessment: text }, '자기평가 저장됨'),
    saveManagerReview: (text: string) => patch('manager', { manager_review: text }, '관리자평가 저장됨'),
    submitPeerFeedback: (feedback: PeerFeedback) =>
      action.run('peer', () => performanceApi.peerFeedback(id, feedback).then(() => null), '동료 피드백 제출됨'),
    generateSummary: () => action.run('ai', summarise, 'AI 종합의견 생성됨'),
    move: (to: ReviewState) =>
      action.run(`move ${to}`, () => inTurn(() => performanceApi.transition(id, to)), `→ ${reviewStateLabels[to]}`),
  }
}

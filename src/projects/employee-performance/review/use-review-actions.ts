import { useEffect, useRef, useState } from 'react'
import { createTurns } from '~/foundation/async/pacing/in-turn'
import { useAction } from '~/foundation/async/use-action'
import { handBackDraft } from '~/foundation/drafts/hand-back'
import { mergeList } from '~/foundation/edits/merge'
import { requireReadFields } from '~/foundation/kit/fields/unread-fields'
import { sameUserGuard } from '~/foundation/store/user-change'
import { UserChangedError } from '~/platform/bridge/errors'
import { failureTo, type Notify } from '../notify'
import type { PerformanceReview, ReviewGoal } from '../records'
import { type PeerFeedback, performanceApi } from '../service'
import { type GoalPlan, goalPlans, progressPatch } from './goals'
import { type ReviewState, reviewStateLabels } from './review-states'
import { type ReviewText, reviewTextTitles, type WrittenText } from './use-review-text'

type ActionKey = 'goals' | ReviewText | 'peer' | 'ai' | `progress ${string}` | `move ${ReviewState}`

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
  /** As others may have changed it. A server needn't answer for a single review; then the one in hand will do. */
  async function newestReview(): Promise<PerformanceReview> {
    const isSameUser = sameUserGuard()
    const newest = await performanceApi.review(id).catch(() => latest.current)
    if (!isSameUser()) throw new UserChangedError()
    return newest
  }

  /** Saves the goals, or moves on with them: neither goes by a weight that can't be read. */
  const withReadGoals = (request: () => Promise<PerformanceReview>) => () => {
    requireReadFields()
    return inTurn(request)
  }
  /** Managers and HR write the same goals: only what was changed here goes into them. */
  const putGoals = (opened: readonly GoalPlan[], edited: readonly GoalPlan[]) => async () => {
    const { goals } = await newestReview()
    return performanceApi.patchReview(id, { goals: mergeList(opened, edited, goalPlans(goals)) })
  }

  /** The server takes a goal's scores and state along with its progress: as they are by now. */
  const putProgress = (goal: ReviewGoal) => async () => {
    const { goals } = await newestReview()
    const newest = goals.find((other) => other.id === goal.id) ?? goal
    return performanceApi.patchReview(id, progressPatch({ ...newest, progress: goal.progress }))
  }

  /** Somebody else's newer text is shown instead of replaced, and the one written here handed back, which doesn't count as saved. */
  async function saveText({ field, draftKey, draft }: WrittenText): Promise<boolean> {
    const { text } = draft.fields
    let isSaved = false
    const put = async () => {
      const newest = await newestReview()
      const theirs = newest[field] ?? ''
      if (theirs !== draft.opened.text && theirs !== text) {
        handBackDraft(draftKey, '그사이 다른 사람이 바꿨습니다. 입력하던 내용을 복사해 두세요.')
        return newest
      }
      const saved = await performanceApi.patchReview(id, field === 'self_assessment' ? { self_assessment: text } : { manager_review: text })
      notify(`${reviewTextTitles[field]} 저장됨`, 'success')
      isSaved = true
      return saved
    }
    if (await action.run(field, () => inTurn(put))) draft.end({ text })
    return isSaved
  }
  const summarise = async () => {
    requireReadFields()
    const summary = await performanceApi.generateAi(id)
    return { ...latest.current, ai_summary: summary }
  }

  return {
    isBusy: action.isBusy,
    isRunning: (key: ActionKey) => action.busyKeys.includes(key),
    saveGoals: (opened: readonly GoalPlan[], edited: readonly GoalPlan[]) =>
      action.run('goals', withReadGoals(putGoals(opened, edited)), '목표 저장됨'),
    recordProgress: (goal: ReviewGoal) => action.run(`progress ${goal.id}`, () => inTurn(putProgress(goal))),
    saveText,
    submitPeerFeedback: (feedback: PeerFeedback) =>
      action.run('peer', () => performanceApi.peerFeedback(id, feedback).then(() => null), '동료 피드백 제출됨'),
    generateSummary: () => action.run('ai', summarise, 'AI 종합의견 생성됨'),
    move: (to: ReviewState) =>
      action.run(
        `move ${to}`,
        withReadGoals(() => performanceApi.transition(id, to)),
        `→ ${reviewStateLabels[to]}`,
      ),
  }
}

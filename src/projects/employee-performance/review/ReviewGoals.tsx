/*
 * Lists the goals of a review with their weights and a slider for progress. Two kinds of draft are
 * at work: the plan of all goals, which the editor owns and saves as one list, and the progress of
 * each goal, which its panel keeps and records alone. Edits in a panel travel up as changes to the
 * list, while progress goes straight to the actions. Without the matching right, the stored values
 * are shown in place of the draft's.
 */
import { Plus, Trash2 } from 'lucide-react'
import { DraftNotice } from '~/foundation/drafts/DraftNotice'
import { type RecordDraft, useRecordDraft } from '~/foundation/drafts/use-record-draft'
import { Button } from '~/foundation/kit/buttons/Button'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { Slider } from '~/foundation/kit/choices/Slider'
import { NumberField } from '~/foundation/kit/fields/NumberField'
import { TextField } from '~/foundation/kit/fields/TextField'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import type { PerformanceReview, ReviewGoal } from '../records'
import { blankGoal, type GoalPlan, goalPlans, weightSum } from './goals'
import { progressDraftKey } from './progress-draft'
import { ReviewSection } from './ReviewSection'
import type { ReviewActions } from './use-review-actions'

/**
 * The two rights are separate: a viewer may move progress without being able to edit titles and
 * weights, or the reverse.
 */
interface GoalRights {
  editsGoals: boolean
  movesProgress: boolean
}

interface ReviewGoalsProps {
  review: PerformanceReview
  /**
   * Owned by the editor, which must know about unsaved goals before it moves the review on.
   */
  draft: RecordDraft<{ goals: GoalPlan[] }>
  rights: GoalRights
  actions: ReviewActions
  /**
   * Saves the list of goals only; progress that was moved but not recorded stays in its own draft.
   */
  onSave(): unknown
}

export function ReviewGoals({ review, draft, rights, actions, onSave }: ReviewGoalsProps) {
  // A viewer who can't edit sees the stored goals, even if a draft differs from them.
  const goals = rights.editsGoals ? draft.fields.goals : goalPlans(review.goals)
  // Takes the whole list. A changed or removed goal is found by object identity, so callers must
  // build on the `goals` of this render and replace a goal, not alter it in place.
  const setGoals = (edited: GoalPlan[]) => draft.change({ goals: edited })
  // Colours the note and nothing more: 60 and 40 make 100 and show green, 60 and 30 make 90 and
  // show amber, and saving stays possible either way.
  const sum = weightSum(goals)
  return (
    <ReviewSection
      title="목표 (OKR/KPI)"
      note={<span className={`text-small ${sum === 100 ? 'text-emerald-700' : 'text-amber-700'}`}>가중합 {sum}%</span>}
      actions={
        rights.editsGoals && (
          <>
            <Button
              variant="plain"
              size="small"
              icon={<Plus size={14} />}
              onClick={() => setGoals([...goals, ...goalPlans([blankGoal()])])}
            >
              추가
            </Button>
            <Button size="small" busy={actions.isRunning('goals')} onClick={onSave}>
              저장
            </Button>
          </>
        )
      }
    >
      <DraftNotice draft={draft} className="mb-2" />
      {goals.length === 0 && <p className="text-muted">설정된 목표가 없습니다.</p>}
      <ul className="flex flex-col gap-2">
        {goals.map((goal) => (
          <GoalPanel
            key={goal.id}
            reviewId={review.id}
            goal={{ ...(review.goals.find(({ id }) => id === goal.id) ?? blankGoal()), ...goal }}
            rights={rights}
            actions={actions}
            onChange={(change) => setGoals(goals.map((other) => (other === goal ? { ...goal, ...change } : other)))}
            onRemove={() => setGoals(goals.filter((other) => other !== goal))}
          />
        ))}
      </ul>
    </ReviewSection>
  )
}

interface GoalPanelProps {
  reviewId: string
  /**
   * The stored goal with the draft's title, description and weight laid over it. A goal just added
   * has no stored one and takes blank values, so its progress starts at 0.
   */
  goal: ReviewGoal
  rights: GoalRights
  actions: ReviewActions
  /**
   * Carries only the fields that changed; the list lays them over the goal. A null weight is
   * passed on as 0.
   */
  onChange(change: Partial<GoalPlan>): void
  onRemove(): void
}

function GoalPanel({ reviewId, goal, rights, actions, onChange, onRemove }: GoalPanelProps) {
  // The editor looks up unrecorded progress under the same key, so a slider that was moved but not
  // recorded is still included when the review moves on.
  const draft = useRecordDraft(progressDraftKey(reviewId, goal.id), { progress: goal.progress })
  // Without the right to move progress, a leftover draft is ignored and the stored value shows.
  const { progress } = rights.movesProgress ? draft.fields : goal
  const record = async () => {
    // Ends the draft only on success, so after a failure the slider stays where it was put.
    if (await actions.recordProgress({ ...goal, progress })) draft.end({ progress })
  }
  return (
    <li className="rounded-8 bg-sunken px-3 pt-2 pb-1">
      {rights.editsGoals ? (
        <div className="flex flex-wrap items-center justify-end gap-2">
          <TextField
            aria-label="목표 제목"
            placeholder="목표 제목"
            className="grow basis-48"
            value={goal.title}
            onChange={(event) => onChange({ title: event.target.value })}
          />
          <NumberField
            aria-label="가중치%"
            {...tooltip('가중치%')}
            className="w-19 shrink-0"
            unit="%"
            decimals={2}
            value={goal.weight}
            onChange={(weight) => onChange({ weight: weight ?? 0 })}
          />
          <IconButton label="목표 삭제" size="small" onClick={onRemove}>
            <Trash2 />
          </IconButton>
        </div>
      ) : (
        <div className="flex items-baseline gap-2">
          <span className="min-w-0 flex-1 font-medium text-ink">{goal.title || '(제목 없음)'}</span>
          <span className="text-muted text-small">{goal.weight}%</span>
        </div>
      )}
      <div className="mt-1 flex items-center gap-2">
        <span className="shrink-0 text-muted text-small">달성</span>
        <Slider
          aria-label="달성"
          className="flex-1"
          disabled={!rights.movesProgress}
          value={progress}
          valueText={`${progress}%`}
          onChange={(moved) => draft.change({ progress: moved })}
        />
        <Button
          variant="plain"
          size="small"
          className="-mr-2 text-accent-ink!"
          disabled={actions.isRunning(`progress ${goal.id}`)}
          onClick={record}
        >
          기록
        </Button>
      </div>
      <DraftNotice draft={draft} className="mb-1" />
    </li>
  )
}

import { ArrowRight } from 'lucide-react'
import { Button } from '~/foundation/kit/buttons/Button'
import { Tag } from '~/foundation/kit/marks/Tag'
import type { Notify } from '../notify'
import type { PerformanceReview } from '../records'
import { PeerFeedbackForm } from './PeerFeedbackForm'
import { ReviewAiSection } from './ReviewAiSection'
import { ReviewGoals } from './ReviewGoals'
import { ReviewTextSection } from './ReviewTextSection'
import { offeredMoves, type ReviewRoles, reviewRights, reviewStateLabel, reviewStateLabels } from './review-states'
import { useReviewActions } from './use-review-actions'

interface ReviewEditorProps {
  review: PerformanceReview
  roles: ReviewRoles
  reviewTextEnabled: boolean
  /** Gets the review after each change; the editor shows what it is given back. */
  onChanged(review: PerformanceReview): void
  notify: Notify
}

/** Shows and changes a review. What was typed stays until another review is given. */
export function ReviewEditor(props: ReviewEditorProps) {
  return <Editor key={props.review.id} {...props} />
}

function Editor({ review, roles, reviewTextEnabled, onChanged, notify }: ReviewEditorProps) {
  const actions = useReviewActions(review, onChanged, notify)
  const rights = reviewRights(review.state, roles)
  return (
    <article aria-label={`${review.cycle_id} 평가`} className="@container flex flex-col gap-3">
      <header className="flex flex-wrap items-center gap-2">
        <span className="font-semibold text-ink">{review.cycle_id}</span>
        <Tag tone="indigo">{reviewStateLabel(review.state)}</Tag>
        {review.overall_score !== null && <Tag tone="emerald">확정 {Math.round(review.overall_score)}점</Tag>}
        <div className="ml-auto flex gap-1.5">
          {offeredMoves(review.state, roles).map((to, place) => (
            <Button
              key={to}
              variant={place === 0 ? 'primary' : 'secondary'}
              size="small"
              className="flex-row-reverse"
              icon={<ArrowRight size={14} />}
              busy={actions.isRunning(`move ${to}`)}
              disabled={actions.isBusy}
              onClick={() => actions.move(to)}
            >
              {reviewStateLabels[to]}
            </Button>
          ))}
        </div>
      </header>
      <ReviewGoals stored={review.goals} rights={rights} actions={actions} />
      <div className="grid @xl:grid-cols-2 gap-x-5 gap-y-3">
        <ReviewTextSection
          title="자기평가"
          stored={review.self_assessment}
          canEdit={roles.isSubject}
          enabled={reviewTextEnabled}
          isSaving={actions.isRunning('self')}
          onSave={actions.saveSelfReview}
        />
        <ReviewTextSection
          title="관리자평가"
          stored={review.manager_review}
          canEdit={rights.isReviewer}
          enabled={reviewTextEnabled}
          isSaving={actions.isRunning('manager')}
          onSave={actions.saveManagerReview}
        />
      </div>
      {reviewTextEnabled && rights.givesPeerFeedback && <PeerFeedbackForm actions={actions} />}
      <ReviewAiSection summary={review.ai_summary} canGenerate={rights.isReviewer} actions={actions} />
    </article>
  )
}

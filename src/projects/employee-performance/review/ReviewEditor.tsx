/*
 * Puts together the header, goals, texts, peer feedback and AI summary of one review, and controls
 * how they are saved. Goals, texts and each goal's progress are kept in separate drafts; the
 * editor holds the first two and reads progress by its key. A move or a summary first saves
 * everything unsaved that the viewer may change, and goes ahead only if all of it was taken. The
 * review itself is never altered here: `onChanged` hands changes up, and the new version comes
 * back as a prop.
 */
import { ArrowRight } from 'lucide-react'
import { endDraft } from '~/foundation/drafts/drafts'
import { useRecordDraft } from '~/foundation/drafts/use-record-draft'
import { Button } from '~/foundation/kit/buttons/Button'
import { Tag } from '~/foundation/kit/marks/Tag'
import type { Notify } from '../notify'
import type { PerformanceReview } from '../records'
import { blankGoal, goalPlans } from './goals'
import { PeerFeedbackForm } from './PeerFeedbackForm'
import { progressDraftKey, unrecordedProgress } from './progress-draft'
import { ReviewAiSection } from './ReviewAiSection'
import { ReviewGoals } from './ReviewGoals'
import { ReviewTextSection } from './ReviewTextSection'
import { offeredMoves, type ReviewRoles, type ReviewState, reviewRights, reviewStateLabel, reviewStateLabels } from './review-states'
import { useReviewActions } from './use-review-actions'
import { useReviewText } from './use-review-text'

interface ReviewEditorProps {
  review: PerformanceReview
  roles: ReviewRoles
  reviewTextEnabled: boolean
  /** Gets the review after each change; the editor shows what it is given back. */
  onChanged(review: PerformanceReview): void
  notify: Notify
}

/** Shows and changes a review. What was typed and not saved belongs to the review, and is there whenever it is shown again. */
export function ReviewEditor(props: ReviewEditorProps) {
  // The key mounts a new `Editor` for another review, so no hook state carries over. A newer
  // version of the same review keeps the mounted one.
  return <Editor key={props.review.id} {...props} />
}

function Editor({ review, roles, reviewTextEnabled, onChanged, notify }: ReviewEditorProps) {
  const actions = useReviewActions(review, onChanged, notify)
  const rights = reviewRights(review.state, roles)
  const goalsDraft = useRecordDraft(`review-goals:${review.id}`, { goals: goalPlans(review.goals) })
  // Both hooks run on every render, as React requires; whether a text can be edited is an
  // argument, not a condition around the call.
  const texts = [
    useReviewText(review, 'self_assessment', reviewTextEnabled && roles.isSubject),
    useReviewText(review, 'manager_review', reviewTextEnabled && rights.isReviewer),
  ]

  async function saveGoals(): Promise<boolean> {
    const { goals } = goalsDraft.fields
    // Passing the goals the draft was opened with beside the edited ones lets the viewer's changes
    // be told from a colleague's.
    const isSaved = await actions.saveGoals(goalsDraft.opened.goals, goals)
    // `goals` was read before the request, so this names what was saved even if more has been
    // typed meanwhile.
    if (isSaved) goalsDraft.end({ goals })
    return isSaved
  }

  /** Records what was set on the screen, and answers whether all of it was taken. */
  async function recordMovedGoals(): Promise<boolean> {
    // The draft is used where goals can be edited, because `review` is still the version from this
    // render and lacks a goal that was only just added.
    for (const goal of rights.editsGoals ? goalsDraft.fields.goals : review.goals) {
      const progress = unrecordedProgress(review.id, goal.id)
      // A progress of 0 is a value to record; only undefined means that nothing is waiting.
      if (progress === undefined) continue
      // Goals are recorded one after another, and the first refusal ends the loop. If the second
      // of three fails, the first is done and its draft has ended, while the other two still wait
      // for the next attempt.
      if (!(await actions.recordProgress({ ...blankGoal(), ...goal, progress }))) return false
      endDraft(progressDraftKey(review.id, goal.id))
    }
    return true
  }

  async function saveGoalsWithProgress(): Promise<boolean> {
    // Goals go before progress, since progress is recorded under a goal's id and a goal just added
    // must be stored first.
    const hasUnsavedGoals = rights.editsGoals && goalsDraft.changes.goals !== undefined
    if (hasUnsavedGoals && !(await saveGoals())) return false
    return !rights.movesProgress || recordMovedGoals()
  }

  /** Saves what stands on the screen, each part at once, and answers whether all of it was taken. */
  async function saveAll(): Promise<boolean> {
    // A text that is unchanged, or that the viewer can't edit, is not sent.
    const unsavedTexts = texts.filter(({ canEdit, draft }) => canEdit && draft.changes.text !== undefined)
    // The goals and the texts don't depend on each other, so they are saved side by side. If the
    // goals are taken and a text is refused, the answer is false, yet the goals stay saved.
    const outcomes = await Promise.all([saveGoalsWithProgress(), ...unsavedTexts.map(actions.saveText)])
    return outcomes.every(Boolean)
  }

  /** A review moves on with what stands on the screen, or not at all. */
  async function move(to: ReviewState): Promise<void> {
    if (await saveAll()) await actions.move(to)
  }

  async function summarise(): Promise<void> {
    // As with a move, a refused save means that no summary is requested.
    if (await saveAll()) await actions.generateSummary()
  }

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
              onClick={() => void move(to)}
            >
              {reviewStateLabels[to]}
            </Button>
          ))}
        </div>
      </header>
      <ReviewGoals review={review} draft={goalsDraft} rights={rights} actions={actions} onSave={saveGoals} />
      <div className="grid @xl:grid-cols-2 gap-x-5 gap-y-3">
        {texts.map((text) => (
          <ReviewTextSection key={text.field} review={review} text={text} enabled={reviewTextEnabled} actions={actions} />
        ))}
      </div>
      {reviewTextEnabled && rights.givesPeerFeedback && <PeerFeedbackForm reviewId={review.id} actions={actions} />}
      <ReviewAiSection summary={review.ai_summary} canGenerate={rights.isReviewer} actions={actions} onGenerate={summarise} />
    </article>
  )
}

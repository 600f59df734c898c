import { useState } from 'react'
import { useDraft } from '~/foundation/drafts/use-draft'
import { Button } from '~/foundation/kit/buttons/Button'
import { ToggleButton } from '~/foundation/kit/buttons/ToggleButton'
import { TextArea } from '~/foundation/kit/fields/TextArea'
import { ReviewSection } from './ReviewSection'
import type { ReviewActions } from './use-review-actions'

const ratings = [1, 2, 3, 4, 5]

/** The rating stays after a submission. */
export function PeerFeedbackForm({ reviewId, actions }: { reviewId: string; actions: ReviewActions }) {
  const [lastRating, setLastRating] = useState(3)
  const [draft, setDraft, endDraft] = useDraft(`peer-feedback:${reviewId}`, { rating: lastRating, body: '' })
  const { rating, body } = draft
  const submit = async () => {
    if (!(await actions.submitPeerFeedback(draft))) return
    setLastRating(rating)
    endDraft(draft)
  }
  return (
    <ReviewSection
      title="동료 피드백 작성"
      actions={
        <Button size="small" busy={actions.isRunning('peer')} onClick={submit}>
          제출
        </Button>
      }
    >
      <div className="mb-2 flex items-center gap-1">
        <span className="mr-1 text-muted text-small">평점</span>
        {ratings.map((value) => (
          <ToggleButton
            key={value}
            pressed={value === rating}
            className="w-8 justify-center"
            onClick={() => setDraft({ rating: value, body })}
          >
            {value}
          </ToggleButton>
        ))}
      </div>
      <TextArea
        aria-label="동료 피드백"
        placeholder="동료에 대한 익명 피드백…"
        rows={2}
        value={body}
        onChange={(event) => setDraft({ rating, body: event.target.value })}
      />
    </ReviewSection>
  )
}

/*
 * Takes a rating from 1 to 5 and a text about a colleague. Both fields live in a draft keyed by
 * the review, so what is typed for one review doesn't turn up in another. Submitting sends the
 * fields as they stand, and the draft ends only once the action reports success, so a failed
 * attempt loses nothing.
 */
import { DraftNotice } from '~/foundation/drafts/DraftNotice'
import { Button } from '~/foundation/kit/buttons/Button'
import { ToggleButton } from '~/foundation/kit/buttons/ToggleButton'
import { TextArea } from '~/foundation/kit/fields/TextArea'
import { useEntryDraft } from '../../shared/entry-draft'
import { ReviewSection } from './ReviewSection'
import type { ReviewActions } from './use-review-actions'

const ratings = [1, 2, 3, 4, 5]

export function PeerFeedbackForm({ reviewId, actions }: { reviewId: string; actions: ReviewActions }) {
  // The rating starts at 3, the middle of the scale. What is left of the draft after the named
  // parts goes to `DraftNotice`.
  const { fields, change, endAdded, ...notice } = useEntryDraft(`peer-feedback:${reviewId}`, { rating: 3, body: '' }, 'rating')
  const { rating, body } = fields
  const submit = async () => {
    if (await actions.submitPeerFeedback(fields)) endAdded()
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
      <DraftNotice draft={notice} className="mb-2" />
      <div className="mb-2 flex items-center gap-1">
        <span className="mr-1 text-muted text-small">평점</span>
        {ratings.map((value) => (
          <ToggleButton key={value} pressed={value === rating} className="w-8 justify-center" onClick={() => change({ rating: value })}>
            {value}
          </ToggleButton>
        ))}
      </div>
      <TextArea
        aria-label="동료 피드백"
        placeholder="동료에 대한 익명 피드백…"
        rows={2}
        value={body}
        onChange={(event) => change({ body: event.target.value })}
      />
    </ReviewSection>
  )
}

import { useState } from 'react'
import { Button } from '~/foundation/kit/buttons/Button'
import { ToggleButton } from '~/foundation/kit/buttons/ToggleButton'
import { TextArea } from '~/foundation/kit/fields/TextArea'
import { ReviewSection } from './ReviewSection'
import type { ReviewActions } from './use-review-actions'

const ratings = [1, 2, 3, 4, 5]

export function PeerFeedbackForm({ actions }: { actions: ReviewActions }) {
  const [rating, setRating] = useState(3)
  const [body, setBody] = useState('')
  const submit = async () => {
    // What was typed meanwhile is not lost.
    if (await actions.submitPeerFeedback({ rating, body })) setBody((typed) => (typed === body ? '' : typed))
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
          <ToggleButton key={value} pressed={value === rating} className="w-8 justify-center" onClick={() => setRating(value)}>
            {value}
          </ToggleButton>
        ))}
      </div>
      <TextArea
        aria-label="동료 피드백"
        placeholder="동료에 대한 익명 피드백…"
        rows={2}
        value={body}
        onChange={(event) => setBody(event.target.value)}
      />
    </ReviewSection>
  )
}

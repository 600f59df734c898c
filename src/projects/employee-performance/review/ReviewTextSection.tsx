/*
 * Shows one written part of a review, either as a form or as plain text. Whether the viewer can
 * edit is decided by the caller and arrives with `text`, together with the field's name and its
 * draft. The form shows and changes the draft alone, and its button hands the whole `text` to the
 * save action; the read-only side takes the stored value from the review.
 */
import { DraftNotice } from '~/foundation/drafts/DraftNotice'
import { Button } from '~/foundation/kit/buttons/Button'
import { TextArea } from '~/foundation/kit/fields/TextArea'
import type { PerformanceReview } from '../records'
import { ReviewSection } from './ReviewSection'
import type { ReviewActions } from './use-review-actions'
import { reviewTextTitles, type WrittenText } from './use-review-text'

interface ReviewTextSectionProps {
  review: PerformanceReview
  text: WrittenText
  /** Whether the server takes written reviews at all. */
  enabled: boolean
  actions: ReviewActions
}

export function ReviewTextSection({ review, text, enabled, actions }: ReviewTextSectionProps) {
  // Comes before the look at the stored text, so an editor gets the form even when nothing has
  // been written yet.
  if (text.canEdit) return <ReviewTextForm text={text} actions={actions} />
  // Null and an empty text both lead to the message, which tells "nothing written" apart from
  // written reviews being switched off.
  const stored = review[text.field]
  return (
    <ReviewSection title={reviewTextTitles[text.field]}>
      {stored ? (
        <p className="whitespace-pre-wrap text-body">{stored}</p>
      ) : (
        <p className="text-muted">{enabled ? '작성된 내용이 없습니다.' : '텍스트 평가 비활성(서버 키 미설정).'}</p>
      )}
    </ReviewSection>
  )
}

function ReviewTextForm({ text, actions }: Pick<ReviewTextSectionProps, 'text' | 'actions'>) {
  // The field's name also identifies the running save, so saving one text doesn't make the other's
  // button busy.
  const { field, draft } = text
  const title = reviewTextTitles[field]
  return (
    <ReviewSection
      title={title}
      actions={
        <Button size="small" busy={actions.isRunning(field)} onClick={() => actions.saveText(text)}>
          저장
        </Button>
      }
    >
      <DraftNotice draft={draft} className="mb-2" />
      <TextArea
        aria-label={title}
        placeholder={`${title}을 입력…`}
        value={draft.fields.text}
        onChange={(event) => draft.change({ text: event.target.value })}
      />
    </ReviewSection>
  )
}

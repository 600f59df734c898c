import { DraftNotice } from '~/foundation/drafts/DraftNotice'
import { useRecordDraft } from '~/foundation/drafts/use-record-draft'
import { Button } from '~/foundation/kit/buttons/Button'
import { TextArea } from '~/foundation/kit/fields/TextArea'
import type { PerformanceReview } from '../records'
import { ReviewSection } from './ReviewSection'
import { type ReviewActions, type ReviewText, reviewTextTitles } from './use-review-actions'

interface ReviewTextSectionProps {
  review: PerformanceReview
  field: ReviewText
  canEdit: boolean
  /** Whether the server takes written reviews at all. */
  enabled: boolean
  actions: ReviewActions
}

export function ReviewTextSection({ canEdit, enabled, ...form }: ReviewTextSectionProps) {
  if (canEdit && enabled) return <ReviewTextForm {...form} />
  const stored = form.review[form.field]
  return (
    <ReviewSection title={reviewTextTitles[form.field]}>
      {stored ? (
        <p className="whitespace-pre-wrap text-body">{stored}</p>
      ) : (
        <p className="text-muted">{enabled ? '작성된 내용이 없습니다.' : '텍스트 평가 비활성(서버 키 미설정).'}</p>
      )}
    </ReviewSection>
  )
}

function ReviewTextForm({ review, field, actions }: Pick<ReviewTextSectionProps, 'review' | 'field' | 'actions'>) {
  const title = reviewTextTitles[field]
  const draftKey = `review-text:${review.id}:${field}`
  const draft = useRecordDraft(draftKey, { text: review[field] ?? '' })
  const { text } = draft.fields
  const save = async () => {
    if (await actions.saveText(field, { opened: draft.opened.text, edited: text }, draftKey)) draft.end({ text })
  }
  return (
    <ReviewSection
      title={title}
      actions={
        <Button size="small" busy={actions.isRunning(field)} onClick={save}>
          저장
        </Button>
      }
    >
      <DraftNotice draft={draft} className="mb-2" />
      <TextArea
        aria-label={title}
        placeholder={`${title}을 입력…`}
        value={text}
        onChange={(event) => draft.change({ text: event.target.value })}
      />
    </ReviewSection>
  )
}

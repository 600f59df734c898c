import { type RecordDraft, useRecordDraft } from '~/foundation/drafts/use-record-draft'
import type { PerformanceReview } from '../records'

/** A text that belongs to one side of the review. */
export type ReviewText = 'self_assessment' | 'manager_review'

export const reviewTextTitles: Record<ReviewText, string> = { self_assessment: '자기평가', manager_review: '관리자평가' }

/** One of the two texts, with what the viewer has written there, if it is theirs to write. */
export interface WrittenText {
  field: ReviewText
  canEdit: boolean
  draftKey: string
  draft: RecordDraft<{ text: string }>
}

export function useReviewText(review: PerformanceReview, field: ReviewText, canEdit: boolean): WrittenText {
  const draftKey = `review-text:${review.id}:${field}`
  const draft = useRecordDraft(draftKey, { text: review[field] ?? '' })
  return { field, canEdit, draftKey, draft }
}

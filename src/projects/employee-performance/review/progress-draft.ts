import { changesIn, readDraft } from '~/foundation/drafts/drafts'
import { numberOf } from '~/platform/bridge/json-fields'

/** Of a goal's slider, which is recorded by a press of its own. */
export const progressDraftKey = (reviewId: string, goalId: string) => `review-progress:${reviewId}:${goalId}`

/** Where the slider was left, unless that is recorded. */
export const unrecordedProgress = (reviewId: string, goalId: string): number | undefined =>
  numberOf(changesIn(readDraft(progressDraftKey(reviewId, goalId))).progress?.is)

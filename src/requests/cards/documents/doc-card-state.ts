/*
 * Derives what a document card shows from the message payload, the live status and the reader's
 * tag, without side effects.
 */
import type { DocRequestPayload } from '~/platform/bridge/card-records'
import type { DocRequestStatus } from '~/platform/bridge/tool-records/request-cards'

/**
 * Zero people give 0 instead of NaN; 3 of 8 is 37.5 and rounds to 38.
 */
export const submittedPercent = (submitted: number, total: number): number => (total > 0 ? Math.round((submitted / total) * 100) : 0)

/** What the card shows: the live status, and until that is known what the message says. */
export function docCardState(payload: DocRequestPayload, live: DocRequestStatus | undefined, me: string | null | undefined) {
  const closed = (live?.status ?? payload.status) === 'closed'
  // The tag check keeps a reader whose tag isn't known yet from matching a missing requester.
  const isRequester = live?.is_requester ?? (Boolean(me) && me === payload.requester_tag)
  return {
    closed,
    isRequester,
    maySubmit: !closed && (live?.is_assignee ?? (payload.mode === 'open' || !isRequester)),
    submittedByMe: live?.submitted_by_me ?? false,
    myReview: live?.my_review_status ?? null,
    total: live?.counts.total ?? payload.assignee_count ?? 0,
    submitted: live?.counts.submitted ?? 0,
  }
}

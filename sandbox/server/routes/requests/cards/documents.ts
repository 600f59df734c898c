/*
 * Describes document requests and turns them into the records that clients get. A request holds
 * one submission per person. Counts, roster and status are worked out from those submissions on
 * each call and stored nowhere, so they can't drift from them. The viewer's tag decides how much
 * of the roster a record shows.
 */
import type { AttachmentRecord } from '~/platform/bridge/records'
import type { DocRequestDetail, DocRequestMode, DocRequestStatus, DocSubmission } from '~/platform/bridge/tool-records/request-cards'
import { isoTime } from '../../../world/iso-time'
import { nameOf } from '../../../world/records'
import type { World } from '../../../world/world'
import { type CardRequest, candidatesOf, eligibleTags, requesterOf } from './card-request'

export interface Submission {
  attachments: AttachmentRecord[]
  note: string
  at: number
  /**
   * Starts as pending and changes when the requester accepts or rejects.
   */
  review: DocSubmission['review_status']
  reviewNote: string
}

export interface DocRequest extends CardRequest, Pick<DocRequestDetail, 'description' | 'allow_multiple' | 'max_files' | 'allowed_exts'> {
  mode: DocRequestMode
  /** By the submitter's tag. */
  submissions: Map<string, Submission>
}

export function maySubmit(world: World, request: DocRequest, tag: string): boolean {
  // An assigned request keeps the targets fixed at creation. An open one asks for the
  // conversation's eligible people at this moment, so somebody who joins the channel later may
  // submit too.
  const asked = request.mode === 'assigned' ? request.targets : eligibleTags(candidatesOf(world, request.card, requesterOf(request)))
  return asked.includes(tag)
}

/**
 * `pending` counts targets who have submitted nothing, not submissions waiting for review. With
 * three targets, two submissions and one of them accepted, this gives total 3, submitted 2,
 * accepted 1, rejected 0, pending 1. An open request has no targets, so total and pending are 0
 * however many submit.
 */
function countsOf({ targets, submissions }: DocRequest): DocRequestDetail['counts'] {
  const reviewed = (decision: Submission['review']) => [...submissions.values()].filter(({ review }) => review === decision).length
  return {
    total: targets.length,
    submitted: submissions.size,
    accepted: reviewed('accepted'),
    rejected: reviewed('rejected'),
    pending: targets.filter((tag) => !submissions.has(tag)).length,
  }
}

/**
 * The short form without roster or files. The review status is null when the viewer has submitted
 * nothing.
 */
export function docStatusRecord(world: World, request: DocRequest, viewer: string): DocRequestStatus {
  return {
    status: request.status,
    counts: countsOf(request),
    is_assignee: maySubmit(world, request, viewer),
    submitted_by_me: request.submissions.has(viewer),
    my_review_status: request.submissions.get(viewer)?.review ?? null,
  }
}

/** The requester sees everybody's submission, the others their own. */
export function docRequestRecord(world: World, request: DocRequest, viewer: string): DocRequestDetail {
  const { title, description, mode, status, dueAt, allow_multiple, max_files, allowed_exts, submissions } = request

  function submissionOf(tag: string): DocSubmission | null {
    const submission = submissions.get(tag)
    if (!submission) return null
    const { attachments, note, at, review, reviewNote } = submission
    return {
      submitter_name: nameOf(world, tag),
      attachments,
      note,
      updated_at: isoTime(at),
      review_status: review,
      review_note: reviewNote,
    }
  }

  // Targets come first, then submitters who weren't named, as in open requests; the set keeps a
  // target who has submitted from appearing twice. Viewers other than the requester keep at most
  // their own row.
  const roster = [...new Set([...request.targets, ...submissions.keys()])]
    .filter((tag) => viewer === tag || viewer === requesterOf(request))
    .map((tag) => {
      // The empty object stands in for a missing submission, so `review` and `at` are both
      // undefined below.
      const { review, at } = submissions.get(tag) ?? {}
      // The word pending changes its meaning here: a submission waiting for review is shown as
      // submitted, and pending means that nothing came in. Late means strictly after the due time,
      // so handing in exactly then is on time, and without a due time nothing is late.
      return {
        tag,
        status: review === 'pending' ? 'submitted' : (review ?? 'pending'),
        submitted: at !== undefined,
        late: at !== undefined && dueAt !== undefined && at > dueAt,
        submission: submissionOf(tag),
      }
    })
  // The counts cover everybody even when the roster is narrowed to the viewer. `my_submission` is
  // null for a viewer who has submitted nothing.
  return {
    title,
    description,
    mode,
    status,
    due_at: isoTime(dueAt),
    channel_slug: request.card.channel,
    allow_multiple,
    max_files,
    allowed_exts,
    counts: countsOf(request),
    roster,
    my_submission: submissionOf(viewer),
  }
}

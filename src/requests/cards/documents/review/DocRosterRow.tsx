/*
 * Shows one person of a document request with their status and, once they have submitted, a tick
 * box for the archive and an unfolding part with files and decision. The row keeps just its open
 * state and the comment draft; selection and decisions go up through callbacks. The entry passed
 * down stays the source for status and notes, so the row changes its tag when the parent hands it
 * a new entry.
 */
import { Check, ChevronRight, CircleCheck, CircleDashed, CircleX, FileCheck, type LucideIcon, X } from 'lucide-react'
import { useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { useDraft } from '~/foundation/drafts/use-draft'
import { formatDateTimeLong } from '~/foundation/format/time'
import { Button } from '~/foundation/kit/buttons/Button'
import { Checkbox } from '~/foundation/kit/choices/Checkbox'
import { classes } from '~/foundation/kit/classes'
import { TextField } from '~/foundation/kit/fields/TextField'
import { Tag, type TagTone } from '~/foundation/kit/marks/Tag'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { useDisplayName } from '~/foundation/people/names'
import { entryOf } from '~/foundation/store/entry-of'
import type { DocRosterEntry, DocSubmission, ReviewDecision } from '~/platform/bridge/tool-records/request-cards'
import { SubmittedFiles } from '../SubmittedFiles'

/**
 * Keyed by plain strings because the status reaches the row as one; a status missing here is
 * handled by StatusTag.
 */
const docRequestStatusLabels: Record<string, { label: string; tone: TagTone; Icon: LucideIcon }> = {
  pending: { label: '미제출', tone: 'slate', Icon: CircleDashed },
  submitted: { label: '제출됨', tone: 'sky', Icon: FileCheck },
  accepted: { label: '승인', tone: 'emerald', Icon: CircleCheck },
  rejected: { label: '반려', tone: 'rose', Icon: CircleX },
}

/**
 * What the panel supplies for one roster entry. The row loads and saves no review by itself.
 */
interface DocRosterRowProps {
  entry: DocRosterEntry
  /** Under it the comment outlives the row. */
  draftKey: string
  /**
   * Null while the request names no channel; it is passed on to the attachments as it is.
   */
  channelSlug: string | null
  /** For the ZIP archive. */
  selected: boolean
  /**
   * Flips this person's place in the panel's selection; the row doesn't hold the tick itself.
   */
  onToggle(): void
  /**
   * The promise should last as long as the saving does, since the row's buttons stay busy until it
   * settles.
   */
  onReview(decision: ReviewDecision, comment: string): Promise<void>
}

/** One person of the request; with a submission it unfolds to the files and the decision. */
export function DocRosterRow({ entry, draftKey, channelSlug, selected, onToggle, onReview }: DocRosterRowProps) {
  const { tag, submission } = entry
  // The name stored with the submission is handed along to the lookup, and is undefined for
  // somebody who hasn't submitted.
  const name = useDisplayName(tag, submission?.submitter_name)
  // The details also require a submission, so an open row folds up if a reload brings an entry
  // without one.
  const [isOpen, setOpen] = useState(false)
  // Starts from the note of an earlier review, so deciding again doesn't mean typing it anew. It
  // is trimmed when sent and not while typing, which would swallow the blank between two words.
  const [comment, setComment] = useDraft(draftKey, submission?.review_note ?? '')
  // Each decision is its own key, so the spinner appears on the pressed button, while isBusy locks
  // both. Accepting and rejecting therefore can't overlap for one person.
  const review = useAction((decision: ReviewDecision) => onReview(decision, comment.trim()), { keyOf: (decision) => decision })

  // Built once for both layouts: inside the unfolding button with a submission, or as plain text
  // without. The second line is the summary of the files or else the person's tag.
  const person = (
    <span className="min-w-0 flex-1">
      <span className="block truncate font-medium text-ink">{name}</span>
      <span className="block truncate text-muted text-small">{submission ? summaryOf(submission) : tag}</span>
    </span>
  )
  return (
    <li>
      <div className="flex min-h-14 items-center gap-2">
        {submission ? (
          <>
            <Checkbox aria-label={`${name} ZIP 선택`} {...tooltip('ZIP 선택')} checked={selected} onChange={onToggle} />
            <button
              type="button"
              aria-expanded={isOpen}
              onClick={() => setOpen(!isOpen)}
              className="flex min-w-0 flex-1 items-center gap-2 rounded-6 px-1.5 py-1 text-left transition-colors hover:bg-hover"
            >
              {person}
              <ChevronRight size={16} className={classes('shrink-0 text-faint transition-transform', isOpen && 'rotate-90')} />
            </button>
          </>
        ) : (
          <span className="flex min-w-0 flex-1 pl-7.5">{person}</span>
        )}
        {entry.late && <Tag tone="amber">지각</Tag>}
        <StatusTag status={entry.status} />
      </div>
      {isOpen && submission && (
        <div className="flex flex-col gap-2 pb-3 pl-7.5">
          {submission.note && <p className="whitespace-pre-wrap rounded-8 bg-sunken px-3 py-2 text-body">{submission.note}</p>}
          <SubmittedFiles files={submission.attachments} channelSlug={channelSlug} />
          <div className="flex flex-wrap justify-end gap-2">
            <TextField
              aria-label="검토 코멘트"
              placeholder="검토 코멘트 (선택)"
              className="min-w-48 flex-1 narrow:basis-full"
              value={comment}
              onChange={(event) => setComment(event.target.value)}
            />
            <Button
              variant="success"
              icon={<Check size={14} />}
              busy={review.busyKeys.includes('accepted')}
              disabled={review.isBusy}
              onClick={() => void review.run('accepted')}
            >
              승인
            </Button>
            <Button
              variant="plain-danger"
              icon={<X size={14} />}
              busy={review.busyKeys.includes('rejected')}
              disabled={review.isBusy}
              onClick={() => void review.run('rejected')}
            >
              반려
            </Button>
          </div>
          {submission.review_status !== 'pending' && submission.review_note && (
            <p className="text-small text-soft">검토 메모: {submission.review_note}</p>
          )}
        </div>
      )}
    </li>
  )
}

/**
 * For two files it reads "2개 파일 · " and then the time of the last update. Without a time that end
 * stays empty, as parsing a missing date would give NaN.
 */
const summaryOf = ({ attachments, updated_at }: DocSubmission) =>
  `${attachments.length}개 파일 · ${updated_at ? formatDateTimeLong(Date.parse(updated_at)) : ''}`

/**
 * A status without an entry in the table is shown as its raw text in a neutral tag, so a new one
 * from the server stays visible and doesn't break the row.
 */
function StatusTag({ status }: { status: string }) {
  const known = entryOf(docRequestStatusLabels, status)
  if (!known) return <Tag>{status}</Tag>
  return (
    <Tag tone={known.tone}>
      <known.Icon size={12} /> {known.label}
    </Tag>
  )
}

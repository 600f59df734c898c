/*
 * Draws a document request from the posted message alone and opens the submit dialog or the review
 * panel from it. No live status is loaded, so the card can't tell whether the reader has already
 * submitted.
 */
import { FileUp, ListChecks, Lock } from 'lucide-react'
import { useState } from 'react'
import { Button } from '~/foundation/kit/buttons/Button'
import { onDemand } from '~/foundation/on-demand/on-demand'
import { useAppStore } from '~/foundation/store/app-store'
import type { DocRequestPayload } from '~/platform/bridge/card-records'
import { RequestCard } from './RequestCard'

const DocReviewPanel = onDemand(async () => (await import('../DocReviewPanel')).DocReviewPanel, 'dialog')
const DocSubmitDialog = onDemand(async () => (await import('../DocSubmitDialog')).DocSubmitDialog, 'dialog')

/** Asks people of a channel for documents, as the request stood when it was posted. */
export function DocRequestCard({ docRequest }: { docRequest: DocRequestPayload }) {
  const { request_id, title, mode, status, due_at, requester_tag, assignee_count = 0 } = docRequest
  // One value for both dialogs, so they can't be open together.
  const [open, setOpen] = useState<'submit' | 'review' | null>(null)
  // Without the check for a tag, a missing requester and a missing own tag would compare as equal
  // and make the reader the requester.
  const isRequester = useAppStore(({ settings }) => Boolean(requester_tag) && settings?.user_tag === requester_tag)
  const closed = status === 'closed'
  // The payload carries a count of assignees but not who they are, so in an assigned request
  // everybody but the requester gets the button. In an open one the requester gets it too.
  const maySubmit = !closed && (mode === 'open' || !isRequester)
  const close = () => setOpen(null)
  return (
    <RequestCard
      icon={<FileUp size={18} />}
      title={title}
      audience={mode === 'open' ? '자유 제출' : `대상 ${assignee_count}명`}
      closed={closed}
      dueAt={due_at}
    >
      {isRequester && (
        <Button variant="primary" size="small" className="flex-1" onClick={() => setOpen('review')}>
          <ListChecks size={14} />
          제출 현황
        </Button>
      )}
      {maySubmit && (
        <Button
          variant={isRequester ? 'secondary' : 'primary'}
          size="small"
          className={isRequester ? '' : 'flex-1'}
          onClick={() => setOpen('submit')}
        >
          제출하기
        </Button>
      )}
      {closed && !isRequester && (
        <span className="flex items-center gap-1.5 text-muted text-small">
          <Lock size={12} /> 마감된 요청
        </span>
      )}
      {open === 'submit' && <DocSubmitDialog requestId={request_id} onClose={close} onSubmitted={close} />}
      {open === 'review' && <DocReviewPanel requestId={request_id} onClose={close} onChange={() => {}} />}
    </RequestCard>
  )
}

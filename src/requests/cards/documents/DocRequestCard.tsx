/*
 * Draws a document request with the reader's own standing and opens the dialogs to submit or
 * review. The message payload gives a first picture, and docCardState puts the loaded status over
 * it once that arrives. A submission or a change in the review panel reloads the status, which
 * updates the count, the buttons and the review result together.
 */
import { CircleCheck, CircleX, FileUp, ListChecks, Lock } from 'lucide-react'
import { useState } from 'react'
import { useLoad } from '~/foundation/async/use-load'
import { Button } from '~/foundation/kit/buttons/Button'
import { onDemand } from '~/foundation/on-demand/on-demand'
import { useAppStore } from '~/foundation/store/app-store'
import { toast } from '~/foundation/toast/toast'
import type { DocRequestPayload } from '~/platform/bridge/card-records'
import type { DocRequestStatus } from '~/platform/bridge/tool-records/request-cards'
import { OwnState, RequestCard } from '../RequestCard'
import { getDocRequestStatus } from '../service'
import { docCardState, submittedPercent } from './doc-card-state'

/**
 * Both dialogs are imported on demand, so a conversation full of cards doesn't pull in their code
 * up front.
 */
const DocReviewPanel = onDemand(async () => (await import('./review/DocReviewPanel')).DocReviewPanel, 'dialog')
const DocSubmitDialog = onDemand(async () => (await import('./submit/DocSubmitDialog')).DocSubmitDialog, 'dialog')

/** Asks people of a conversation for documents, and tells each of them where they stand. */
export function DocRequestCard({ docRequest }: { docRequest: DocRequestPayload }) {
  const { request_id, title, mode, due_at } = docRequest
  const me = useAppStore(({ settings }) => settings?.user_tag)
  // Undefined until the status has loaded; docCardState falls back to the payload for that time.
  const { data: live, reload } = useLoad(request_id, getDocRequestStatus)
  const [open, setOpen] = useState<'submit' | 'review' | null>(null)
  const close = () => setOpen(null)
  // The posted message keeps its old numbers, so the new count and the reader's own state come
  // from this reload.
  const onSubmitted = () => {
    void reload()
    toast('제출 현황이 갱신되었습니다', 'success')
  }

  const { closed, isRequester, maySubmit, submittedByMe, myReview, total, submitted } = docCardState(docRequest, live, me)
  // Decides whether submitting is the main button, and whether a closed card says that the request
  // is over. Somebody who has submitted sees their review state instead.
  const submittingIsNext = !isRequester && !submittedByMe
  // An open request has no fixed number of people to measure against. With 3 of 8 submitted, an
  // assigned one shows "3 / 8" and 38%.
  const hasProgress = mode !== 'open' && total > 0
  return (
    <>
      <RequestCard
        icon={<FileUp size={18} />}
        title={title}
        audience={mode === 'open' ? '자유 제출' : `대상 ${total}명`}
        closed={closed}
        dueAt={due_at}
        progress={hasProgress ? { text: `제출 ${submitted} / ${total}`, percent: submittedPercent(submitted, total) } : undefined}
      >
        {!isRequester && submittedByMe && <ReviewState review={myReview} />}
        {isRequester && (
          <Button variant="primary" size="small" className="flex-1" icon={<ListChecks size={14} />} onClick={() => setOpen('review')}>
            제출 현황{live && ` (${submitted})`}
          </Button>
        )}
        {maySubmit && (
          <Button
            variant={submittingIsNext ? 'primary' : 'secondary'}
            size="small"
            className={submittingIsNext ? 'flex-1' : 'ml-auto'}
            onClick={() => setOpen('submit')}
          >
            {submittedByMe ? '다시 제출' : '제출하기'}
          </Button>
        )}
        {closed && submittingIsNext && (
          <OwnState tone="over">
            <Lock size={12} /> 마감된 요청
          </OwnState>
        )}
      </RequestCard>
      {open === 'submit' && <DocSubmitDialog requestId={request_id} onClose={close} onSubmitted={onSubmitted} />}
      {open === 'review' && <DocReviewPanel requestId={request_id} onClose={close} onChange={() => void reload()} />}
    </>
  )
}

/**
 * A null or unreviewed state falls through to the waiting look, since the card renders this once
 * something was submitted.
 */
function ReviewState({ review }: { review: DocRequestStatus['my_review_status'] }) {
  if (review === 'rejected') {
    return (
      <OwnState tone="refused">
        <CircleX size={14} /> 반려됨 · 재제출 필요
      </OwnState>
    )
  }
  return (
    <OwnState tone={review === 'accepted' ? 'done' : 'waiting'}>
      <CircleCheck size={14} /> {review === 'accepted' ? '승인됨' : '제출 완료'}
    </OwnState>
  )
}

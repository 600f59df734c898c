/*
 * Takes one document request from loading to submission. Picked files go into a store that uploads
 * them and publishes its rows to an in-memory draft, from which the list and the attachments to
 * send are derived. Submitting first loads the request again and compares the files held there
 * with those this dialog knows, then sends attachments and memo. Closing and a successful
 * submission end the drafts, while an unmount without either keeps the rows and marks unfinished
 * ones as failed.
 */
import { Check, FileUp, Paperclip } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { useLoad } from '~/foundation/async/use-load'
import { useDraft, useDraftInMemory } from '~/foundation/drafts/use-draft'
import { chooseFiles } from '~/foundation/files/choose-files'
import { formatDateTimeLong } from '~/foundation/format/time'
import { Button } from '~/foundation/kit/buttons/Button'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { TextArea } from '~/foundation/kit/fields/TextArea'
import { NoticeStrip } from '~/foundation/kit/states/NoticeStrip'
import { toast } from '~/foundation/toast/toast'
import { errorMessage } from '~/platform/bridge/errors'
import type { AttachmentRecord } from '~/platform/bridge/records'
import type { DocSubmission } from '~/platform/bridge/tool-records/request-cards'
import { getDocRequest } from '../../service'
import { SubmittedFiles } from '../SubmittedFiles'
import { PendingFileRow } from './PendingFileRow'
import { createPendingFiles, defaultFileLimits, hasAllFiles, type PendingFile, readyAttachments } from './pending-files'

interface DocSubmitDialogProps {
  requestId: string
  onClose(): void
  /** Gets the server's answer. */
  onSubmitted(answer: unknown): void
}

/** Hands in documents that somebody asked for, in place of those handed in before. */
export function DocSubmitDialog({ requestId, onClose, onSubmitted }: DocSubmitDialogProps) {
  const load = useLoad(requestId, getDocRequest, { onFailure: (failure) => toast(errorMessage(failure), 'error') })
  const request = load.data
  const draftKey = `doc-submit:${requestId}`
  const [files, setFiles, endFiles] = useDraftInMemory<PendingFile[]>(`${draftKey}:files`, [])
  // The initializer runs once, so one store serves the dialog for as long as it is mounted, and it
  // starts from the rows that the draft held at the first render.
  const [pending] = useState(() => createPendingFiles(setFiles, files))
  useEffect(() => pending.discard, [pending])
  const [typedMemo, setTypedMemo, endMemo] = useDraft<string | null>(draftKey, null)
  // Forgetting goes with ending the draft: it empties the store, so the discard at unmount finds
  // no unfinished row to publish, and a late upload can't write back into the ended draft.
  const endDrafts = () => {
    pending.forget()
    endFiles()
    endMemo()
  }
  const close = () => {
    endDrafts()
    onClose()
  }

  const limits = request ?? defaultFileLimits
  const previous = request?.my_submission
  // An untouched memo is null and shows the earlier note; one that was cleared is an empty string
  // and stays empty.
  const memo = typedMemo ?? previous?.note ?? ''
  // Empty while a row is still uploading, which keeps the submit button disabled.
  const attachments = readyAttachments(files)

  const pick = async () => pending.add(await chooseFiles({ multiple: limits.allow_multiple }), limits)
  /** Also without an answer: the server may hold them all the same. */
  const sent = useRef<AttachmentRecord[]>([])
  const submit = useAction(
    async () => {
      // Another device may have handed in files since, which this submission would replace.
      const current = await getDocRequest(requestId).catch(() => undefined)
      // An attempt whose answer got lost may have been stored, so files sent earlier count as this
      // dialog's own on a retry.
      const own = [...sent.current, ...attachments]
      const known = [...(previous?.attachments ?? []), ...own]
      // If the dialog showed a.pdf as handed in and the server now holds a.pdf and b.pdf, b.pdf is
      // unknown and nothing is sent. When the check itself couldn't load, the submission goes
      // ahead.
      if (current?.my_submission && !hasAllFiles(known, current.my_submission.attachments)) {
        // Once shown as the previous submission, these files count as known, so pressing submit
        // again gets past the check.
        load.setData(current)
        toast('이미 제출한 파일이 있습니다. 다시 제출하면 교체됩니다.', 'warn')
        return
      }
      // Has to come before the call, since a rejected call skips what follows it.
      sent.current = own
      const note = memo.trim()
      const answer = await api.docRequests.submit(requestId, { attachments, ...(note && { note }) })
      // A rejected submit doesn't get here, so rows and memo remain for another try.
      endDrafts()
      toast(previous ? '문서를 다시 제출했습니다' : '문서를 제출했습니다', 'success', { title: '제출 완료' })
      onSubmitted(answer)
      onClose()
    },
    { errorTitle: '제출 실패' },
  )

  return (
    <Modal
      open
      closeOnBackdrop={false}
      busy={submit.isBusy}
      onClose={close}
      icon={<FileUp size={18} />}
      title={request?.title || '문서 제출'}
      description={previous ? '다시 제출하면 이전 제출물이 교체됩니다.' : '제출할 문서를 첨부하세요.'}
      footer={
        <>
          <Button disabled={submit.isBusy} onClick={close}>
            취소
          </Button>
          <Button
            variant="primary"
            busy={submit.isBusy}
            // Before it has loaded, nobody sees which files they replace.
            disabled={load.isLoading || attachments.length === 0 || request?.status === 'closed'}
            onClick={() => void submit.run()}
          >
            {previous ? '다시 제출' : '제출하기'}
          </Button>
        </>
      }
    >
      <div className="flex flex-col gap-3 pt-1">
        {request?.status === 'closed' && <NoticeStrip level="warn">이미 마감된 요청입니다.</NoticeStrip>}
        {request?.description && <p className="whitespace-pre-wrap text-body">{request.description}</p>}
        {request?.due_at && <p className="text-small text-soft">마감: {formatDateTimeLong(Date.parse(request.due_at))}</p>}
        {previous && previous.attachments.length > 0 && <PreviousSubmission submission={previous} channelSlug={request.channel_slug} />}
        <Button icon={<Paperclip size={14} className="shrink-0" />} onClick={() => void pick()}>
          파일 선택
          {limits.allowed_exts && <span className="truncate font-normal">({limits.allowed_exts.join(', ')})</span>}
        </Button>
        {files.length > 0 && (
          <ul aria-label="제출할 파일" className="flex flex-col gap-1.5">
            {files.map((file) => (
              <PendingFileRow key={file.id} file={file} onRemove={() => pending.remove(file.id)} />
            ))}
          </ul>
        )}
        <TextArea
          label="메모 (선택)"
          placeholder="제출 관련 메모를 남길 수 있습니다."
          rows={2}
          maxLength={2000}
          value={memo}
          onChange={(event) => setTypedMemo(event.target.value)}
        />
      </div>
    </Modal>
  )
}

/**
 * Rendered only when the previous submission has at least one file. The review note appears only
 * beside a rejection; a note on an accepted submission isn't shown here.
 */
function PreviousSubmission({ submission, channelSlug }: { submission: DocSubmission; channelSlug: string | null }) {
  return (
    <div className="rounded-8 bg-sunken p-3">
      <p className="flex flex-wrap items-center gap-1.5 font-medium text-small text-soft">
        <Check size={14} /> 내가 제출한 파일
        {submission.review_status === 'accepted' && <span className="text-emerald-700">· 승인됨</span>}
        {submission.review_status === 'rejected' && <span className="text-rose-700">· 반려됨 · 다시 제출하세요</span>}
      </p>
      {submission.review_status === 'rejected' && submission.review_note && (
        <p className="text-small text-soft">검토 메모: {submission.review_note}</p>
      )}
      <SubmittedFiles files={submission.attachments} channelSlug={channelSlug} />
      <p className="text-muted text-small">아래에서 새 파일을 올려 제출하면 기존 제출물이 교체됩니다.</p>
    </div>
  )
}

/*
 * Shows one receipt in a dialog, its image beside its fields, with the actions that its viewer may
 * take. Rights choose the footer: an own draft can be deleted, edited or submitted, a receipt
 * awaiting the viewer's decision can be rejected or approved, and otherwise there is only a close
 * button. Submitting, deciding and rereading the image end in `succeed`, which notifies the user
 * and tells the parent through `onChanged`.
 */
import { Library, ScanText } from 'lucide-react'
import { useAction } from '~/foundation/async/use-action'
import { useLoad } from '~/foundation/async/use-load'
import { useDraft } from '~/foundation/drafts/use-draft'
import { Button } from '~/foundation/kit/buttons/Button'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { TextArea } from '~/foundation/kit/fields/TextArea'
import type { PluginContext } from '~/foundation/plugins/context'
import { useMediaAddress } from '~/foundation/server/media-url'
import { ImageColumns, ReceiptImage, receiptDialogWidth } from '../pieces/ImageColumns'
import { ReceiptStatusBadge } from '../pieces/ReceiptStatusBadge'
import { ReceiptWarnings } from '../pieces/ReceiptWarnings'
import type { ReceiptMeta, ReceiptRecord } from '../records'
import { hasReviewDraft } from '../review/review-drafts'
import { awaitsMyDecision, canExtractAgain, isOwnDraft } from '../rights'
import { approveReceipt, getReceipt, rejectReceipt, submitReceipt } from '../service'
import { AnnotatedImage } from './AnnotatedImage'
import { extractAgain, saveReceiptToLibrary } from './actions'
import { DetailRows } from './DetailRows'

interface ReceiptDetailProps {
  ctx: PluginContext
  /** The list's copy, shown until the server's has arrived. */
  receipt: ReceiptRecord
  meta: ReceiptMeta
  onClose(): void
  /** Gets the receipt as it is shown. */
  onEdit(receipt: ReceiptRecord): void
  onDelete(): void
  onChanged(): void
}

export function ReceiptDetail({ ctx, receipt: listed, meta, onClose, onEdit, onDelete, onChanged }: ReceiptDetailProps) {
  const id = listed._id
  const receipt = useLoad(id, getReceipt).data ?? listed
  // Only the first attachment is shown. Without an address the placeholder takes the image's place
  // and the button for a new reading is left out.
  const src = useMediaAddress()(receipt.attachments[0]?.url)
  // The key holds the receipt's id, so that each receipt keeps its own unsent comment.
  const [comment, setComment, endComment] = useDraft(`receipt-comment:${id}`, '')
  // Trimmed, so that a comment of nothing but blanks does not pass as a reason for rejecting.
  const reason = comment.trim()

  const errorTitle = ctx.manifest.name
  // Callers wait for the server first, so a failed call reaches neither the notice nor
  // `onChanged`.
  function succeed(text: string) {
    ctx.notify(text, 'success')
    onChanged()
  }
  // A kept form draft leads to `onEdit` and ends the action there; `submitReceipt` runs only when
  // there is none.
  const submit = useAction(
    async () => {
      // The receipt would go without the changes that its form has kept.
      if (hasReviewDraft(id)) return onEdit(receipt)
      await submitReceipt(id)
      succeed('제출됨')
    },
    { errorText: '제출 실패: ', errorTitle },
  )
  const decide = useAction(
    async (verdict: 'approve' | 'reject') => {
      // Only a rejection needs a reason; an approval may go out with an empty one. Returning here
      // leaves the receipt and the comment as they are.
      if (verdict === 'reject' && !reason) return ctx.notify('반려 사유를 입력하세요', 'warn')
      await (verdict === 'approve' ? approveReceipt : rejectReceipt)(id, reason)
      // Comes after the server call, so that a failed decision leaves the typed comment in place
      // for another try.
      endComment()
      succeed(verdict === 'approve' ? '승인됨' : '반려됨')
    },
    { errorText: '처리 실패: ', errorTitle },
  )
  const reread = useAction(
    async () => {
      // `written` means that the receipt was updated. `declined` means that the user kept the old
      // total, so nothing was written and nothing is said. An object carries the obstacle to show
      // as a warning, while a thrown error gets the error text below.
      const outcome = await extractAgain(receipt)
      if (outcome === 'written') succeed('다시 인식 완료 — 필드가 갱신되었습니다')
      else if (outcome !== 'declined') ctx.notify(outcome.obstacle, 'warn')
    },
    { errorText: '재인식 실패: ', errorTitle },
  )
  // Does not go through `succeed`, so `onChanged` is not called after it.
  const keep = useAction(() => saveReceiptToLibrary(receipt))

  // The new reading is written over what the receipt holds, so nothing is changed or decided before it has come.
  const ownerButtons = (
    <>
      <Button variant="plain-danger" onClick={onDelete}>
        삭제
      </Button>
      <Button variant="secondary" disabled={reread.isBusy} onClick={() => onEdit(receipt)}>
        수정
      </Button>
      <Button variant="primary" busy={submit.isBusy} disabled={reread.isBusy} onClick={submit.run}>
        제출
      </Button>
    </>
  )
  // Both buttons share one action, so while either verdict is under way neither can be pressed.
  const adminButtons = (
    <>
      <Button variant="plain-danger" disabled={decide.isBusy || reread.isBusy} onClick={() => decide.run('reject')}>
        반려
      </Button>
      <Button variant="primary" disabled={decide.isBusy || reread.isBusy} onClick={() => decide.run('approve')}>
        승인
      </Button>
    </>
  )
  const closeButton = (
    <Button variant="secondary" onClick={onClose}>
      닫기
    </Button>
  )

  // The tests for the footer run in order, so an own draft gets the owner's buttons before the
  // right to decide is looked at. They use the server's copy once it is there, so the buttons can
  // change after the dialog has opened.
  return (
    <Modal
      open
      size={receiptDialogWidth}
      onClose={onClose}
      title={
        <span className="flex items-center gap-2">
          <span className="truncate">{receipt.vendor || '미인식'}</span>
          <ReceiptStatusBadge status={receipt.status} />
        </span>
      }
      description={receipt.receipt_no}
      footer={
        <>
          <Button
            variant="plain"
            icon={<Library size={14} className="narrow:hidden" />}
            busy={keep.isBusy}
            className="mr-auto"
            onClick={keep.run}
          >
            자료실
          </Button>
          {isOwnDraft(receipt) ? ownerButtons : awaitsMyDecision(receipt) ? adminButtons : closeButton}
        </>
      }
    >
      <ImageColumns
        image={
          <>
            {src ? <AnnotatedImage receipt={receipt} src={src} /> : <ReceiptImage />}
            {src && canExtractAgain(receipt) && (
              <Button variant="secondary" size="small" icon={<ScanText size={14} />} busy={reread.isBusy} onClick={reread.run}>
                다시 텍스트 추출
              </Button>
            )}
          </>
        }
      >
        <ReceiptWarnings warnings={receipt.warnings} />
        <DetailRows receipt={receipt} meta={meta} />
        {awaitsMyDecision(receipt) && (
          <TextArea
            aria-label="결재 의견"
            placeholder="결재 의견 (반려 시 필수)"
            rows={2}
            value={comment}
            onChange={(event) => setComment(event.target.value)}
          />
        )}
      </ImageColumns>
    </Modal>
  )
}

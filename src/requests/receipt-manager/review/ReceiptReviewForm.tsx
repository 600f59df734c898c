/*
 * Shows the dialog in which a receipt is checked and corrected before it is saved or submitted.
 * The parent holds the values and the progress flags, and gets changes, closing, cancelling and
 * saving back through callbacks. Notices about a kept draft, running recognition, a possible
 * duplicate and warnings stand above the image and the fields.
 */
import { ReceiptText } from 'lucide-react'
import { useAction } from '~/foundation/async/use-action'
import { DraftNotice } from '~/foundation/drafts/DraftNotice'
import { Button } from '~/foundation/kit/buttons/Button'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { requireReadFields } from '~/foundation/kit/fields/unread-fields'
import { Tag } from '~/foundation/kit/marks/Tag'
import { NoticeStrip } from '~/foundation/kit/states/NoticeStrip'
import { Spinner } from '~/foundation/kit/states/Spinner'
import { useMediaAddress } from '~/foundation/server/media-url'
import { ImageColumns, ReceiptImage, receiptDialogWidth } from '../pieces/ImageColumns'
import { ReceiptWarnings } from '../pieces/ReceiptWarnings'
import type { SaveAction } from '../records'
import { ReviewFields, type ReviewFieldsProps } from './ReviewFields'

interface ReceiptReviewFormProps extends ReviewFieldsProps {
  /**
   * Only adds a notice; the buttons stay enabled, since they depend on `saving` alone.
   */
  extracting: boolean
  saving: boolean
  /** It holds changes from before. */
  isRestored: boolean
  onDropChanges(): void
  /** By Escape or the like. */
  onClose(): void
  /**
   * Apart from `onClose`, so that the parent can tell the cancel button from a mere dismissal.
   */
  onCancel(): void
  onSave(action: SaveAction): void
}

export function ReceiptReviewForm({ form, meta, extracting, saving, isRestored, onChange, ...act }: ReceiptReviewFormProps) {
  const addressOf = useMediaAddress()
  // `is_qualified` has three states: undefined shows no tag, so that an unknown answer is not
  // taken for a no.
  const { dup_candidate, is_qualified } = form
  // `onSave` returns nothing to wait for, so the progress of the save comes from the `saving` prop
  // and not from this action.
  const save = useAction(
    (action: SaveAction) => {
      // Must come before `onSave`: if it throws, nothing is handed to the parent and the error
      // text above is used.
      requireReadFields()
      act.onSave(action)
    },
    // What one button could not read is made good by the other, too.
    { keyOf: () => 'save', errorText: '저장 실패: ' },
  )
  // An `editingId` marks a receipt that exists already and changes the title. The duplicate notice
  // informs only and blocks neither saving nor submitting. For the image, the first attachment's
  // address goes before `image_url`.
  return (
    <Modal
      open
      size={receiptDialogWidth}
      icon={<ReceiptText size={18} />}
      title={form.editingId ? '영수증 수정' : '영수증 검토'}
      busy={saving}
      onClose={act.onClose}
      footer={
        <>
          <Button variant="plain" disabled={saving} onClick={act.onCancel}>
            취소
          </Button>
          <Button variant="secondary" disabled={saving} onClick={() => save.run('save')}>
            임시저장
          </Button>
          <Button variant="primary" disabled={saving} onClick={() => save.run('submit')}>
            제출
          </Button>
        </>
      }
    >
      <div className="grid grid-cols-1 gap-3">
        <DraftNotice draft={{ isRestored, end: act.onDropChanges }} />
        {extracting && (
          <p role="status" className="flex items-center gap-2 rounded-8 bg-indigo-50 px-3 py-2 text-indigo-700 text-small">
            <Spinner /> AI 비전 인식 중…
          </p>
        )}
        {dup_candidate && (
          <NoticeStrip level="error">
            중복 가능성: <b className="font-semibold">{dup_candidate.receipt_no}</b> 와 사업자번호·일자·금액이 동일합니다.
          </NoticeStrip>
        )}
        <ReceiptWarnings warnings={form.warnings} />
        <ImageColumns
          image={
            <>
              <ReceiptImage src={addressOf(form.attachments?.[0]?.url ?? form.image_url)} />
              {is_qualified !== undefined && (
                <Tag tone={is_qualified ? 'emerald' : 'slate'}>{is_qualified ? '적격증빙' : '비적격증빙'}</Tag>
              )}
            </>
          }
        >
          <ReviewFields form={form} meta={meta} onChange={onChange} />
        </ImageColumns>
      </div>
    </Modal>
  )
}

/*
 * Renders the receipt manager: a side column with ways to add a receipt, filters, totals and
 * export, the list beside it, and the detail, review form and phone upload as further layers. The
 * filters drive the list, and a picked row opens the detail, from which the receipt can be edited
 * or deleted. Images from the menu, the clipboard or the phone go to useReviews, which also
 * supplies the form that is shown. A saved review, a deletion or a change in the detail reloads
 * the list.
 */
import { ReceiptText } from 'lucide-react'
import { useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { useLoad } from '~/foundation/async/use-load'
import { askConfirmation } from '~/foundation/kit/dialogs/prompts'
import { ErrorStrip } from '~/foundation/kit/states/ErrorState'
import { PhoneUploadDialog } from '~/foundation/phone-upload/PhoneUploadDialog'
import type { PluginContext } from '~/foundation/plugins/context'
import { errorMessage } from '~/platform/bridge/errors'
import { ReceiptDetail } from './detail/ReceiptDetail'
import { ReceiptList } from './list/ReceiptList'
import { useReceiptList } from './list/use-receipt-list'
import { noFilters, type ReceiptRecord } from './records'
import { usePastedImage } from './review/image-sources'
import { ReceiptReviewForm } from './review/ReceiptReviewForm'
import { useReviews } from './review/use-reviews'
import { offersExport } from './rights'
import { deleteReceipt, listReceiptCategories } from './service'
import { AddReceiptMenu } from './side/AddReceiptMenu'
import { ExportBox } from './side/ExportBox'
import { ReceiptFilterFields } from './side/ReceiptFilterFields'
import { ReceiptTotals } from './side/ReceiptTotals'

export function ReceiptManagerView({ ctx }: { ctx: PluginContext }) {
  const { notify, log } = ctx
  const [filters, setFilters] = useState(noFilters)
  // A reload of the list doesn't replace this record, so afterChange closes the detail instead of
  // leaving it on old values.
  const [selected, select] = useState<ReceiptRecord>()
  const [isPhoneOpen, setPhoneOpen] = useState(false)
  const references = useLoad('categories', listReceiptCategories, {
    onFailure: (failure) => log.warn('categories 로드 실패', errorMessage(failure)),
  })
  // The detail and the review form wait for this; the list, the filters and the menu also render
  // while it is undefined.
  const meta = references.data
  const list = useReceiptList(filters, ctx)
  const listed = list.data?.items ?? []
  const { reviews, shown } = useReviews({ notify, onSaved: list.reload })
  // A pasted image starts a receipt only while no review, detail or phone dialog is open, so a
  // paste made in one of those doesn't add another receipt.
  usePastedImage(!shown && !selected && !isPhoneOpen, reviews.addReceiptImage)

  /** A new receipt would be gone with its picture. */
  async function leaveReview() {
    // Asks only about a new receipt with something typed. An untouched one, or an edit of a stored
    // receipt, closes at once.
    const isLost = shown && !shown.form.editingId && Object.keys(shown.typed).length > 0
    if (isLost && !(await askConfirmation({ title: '작성하던 영수증을 버릴까요?', confirmLabel: '버리기', variant: 'danger' }))) return
    reviews.close()
  }

  /** By the time of the server's answer another receipt may be open. */
  function afterChange({ _id }: ReceiptRecord) {
    // If r1 was deleted while r2 is open, r2 stays: the callback compares with what is open now,
    // not with what was open at the click.
    select((open) => (open?._id === _id ? undefined : open))
    void list.reload()
  }

  // The list and the detail both delete through this, with the receipt's id as the key.
  const remove = useAction(
    async (receipt: ReceiptRecord) => {
      const title = `${receipt.receipt_no} 영수증을 삭제할까요?`
      if (!(await askConfirmation({ title, confirmLabel: '삭제', variant: 'danger' }))) return
      // A failed deletion leaves the function here, so neither the success notice nor afterChange
      // runs.
      await deleteReceipt(receipt._id)
      notify('삭제됨', 'success')
      afterChange(receipt)
    },
    { keyOf: ({ _id }) => _id, errorText: '삭제 실패: ', errorTitle: ctx.manifest.name },
  )

  return (
    <div className="@container h-full min-h-0 flex-1 border-line border-t">
      <div className="flex h-full @max-2xl:flex-col @max-2xl:overflow-y-auto">
        <div className="flex shrink-0 flex-col gap-3 border-line p-4 @2xl:w-90 @2xl:px-5 @2xl:overflow-y-auto @2xl:border-r">
          <h3 className="flex items-center gap-2 font-semibold text-ink @max-2xl:hidden">
            <ReceiptText size={16} className="text-accent" />
            영수증 관리
          </h3>
          <AddReceiptMenu
            ctx={ctx}
            recognises={meta?.vision_enabled}
            onImage={reviews.addReceiptImage}
            onPhone={() => setPhoneOpen(true)}
          />
          {references.error !== undefined && <ErrorStrip text={`분류 목록 로드 실패: ${references.error}`} onRetry={references.reload} />}
          <ReceiptFilterFields
            filters={filters}
            statuses={meta?.statuses}
            onChange={(change) => setFilters((now) => ({ ...now, ...change }))}
          />
          {list.data && <ReceiptTotals sum={list.data.sum} />}
          {offersExport(listed) && <ExportBox ctx={ctx} filters={filters} disabled={listed.length === 0} />}
        </div>
        <ReceiptList list={list} meta={meta} onSelect={select} onDelete={remove.run} />
      </div>
      {selected && meta && (
        <ReceiptDetail
          key={selected._id}
          ctx={ctx}
          receipt={selected}
          meta={meta}
          onClose={() => select(undefined)}
          onEdit={(receipt) => {
            // The conditions of the detail and the review form are independent, so both would show
            // at once if the detail weren't closed here.
            select(undefined)
            reviews.editReceipt(receipt)
          }}
          onDelete={() => remove.run(selected)}
          onChanged={() => afterChange(selected)}
        />
      )}
      {shown && meta && (
        <ReceiptReviewForm
          key={shown.id}
          form={shown.form}
          meta={meta}
          extracting={shown.extracting}
          saving={shown.saving}
          onChange={reviews.change}
          isRestored={shown.untouched !== undefined}
          onDropChanges={reviews.dropChanges}
          onClose={() => void leaveReview()}
          onCancel={reviews.close}
          onSave={reviews.saveReceiptForm}
        />
      )}
      <PhoneUploadDialog
        open={isPhoneOpen}
        collectsWhileClosed
        mode="image"
        label="영수증 사진"
        title="모바일에서 영수증 추가"
        description="휴대폰으로 QR 코드를 스캔하여 영수증 사진을 업로드하세요"
        onClose={() => setPhoneOpen(false)}
        onFile={(file) => {
          // One photo ends the phone step: its review takes the place of the dialog.
          setPhoneOpen(false)
          reviews.addPhoneFile(file)
        }}
      />
    </div>
  )
}

/*
 * Shows a receipt's image as a button with a count of its drawings, and opens the image window on
 * a press. The drawings are loaded once per receipt and replaced by update events, and a press
 * reads them again before the window opens. What that read gives decides whether the window may
 * draw.
 */
import { Pencil } from 'lucide-react'
import { useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { useLoad } from '~/foundation/async/use-load'
import { useSubscription } from '~/foundation/async/use-subscription'
import { isGone } from '~/platform/bridge/errors'
import { listOf } from '~/platform/bridge/json-fields'
import { readAnnotation } from '~/platform/bridge/readers/messages'
import { receiptTitle } from '../labels'
import { ReceiptImage } from '../pieces/ImageColumns'
import type { ReceiptRecord } from '../records'
import { fetchReceiptAnnotations } from '../service'

const openLabel = '크게 보기 (펜툴·다운로드)'

/** The receipt's image with the number of marks drawn on it. A press opens it in the image window. */
export function AnnotatedImage({ receipt, src }: { receipt: ReceiptRecord; src: string }) {
  // Stays 0 by 0 until the image has loaded; a press before that sends these zeros.
  const [size, setSize] = useState({ width: 0, height: 0 })
  const drawn = useLoad(receipt._id, (id) => fetchReceiptAnnotations(id))
  const annotations = drawn.data ?? []
  useSubscription(api.onAnnotationUpdated, (update) => {
    // The scope and the id are both compared, as an event can concern something else. A match
    // replaces the whole list and isn't merged with the loaded one.
    if (update.scope === 'receipt' && update.ref_id === receipt._id) drawn.setData(listOf(readAnnotation)(update.annotations))
  })

  const enlarge = useAction(async () => {
    // Drawings are saved as a whole: those that can't be read now would be replaced by what is drawn.
    const newest = await fetchReceiptAnnotations(receipt._id).catch((failure: unknown) => (isGone(failure) ? [] : undefined))
    // A list that was read is passed on for drawing, and a gone one counts as empty and can be
    // drawn on, too. After any other failure the last known list goes along for viewing only.
    // Without a role on the receipt drawing stays off in each case.
    await api.openImageWindow({
      notification_id: null,
      attachment_index: 0,
      title: receiptTitle(receipt),
      src,
      ...size,
      can_annotate: receipt.my_role !== undefined && newest !== undefined,
      annotations: newest ?? annotations,
      annotate_scope: 'receipt',
      annotate_ref_id: receipt._id,
      annotate_target: '0',
    })
  })

  return (
    <button
      type="button"
      title={openLabel}
      aria-label={openLabel}
      onClick={enlarge.run}
      className="relative w-full cursor-zoom-in rounded-8"
    >
      <ReceiptImage
        src={src}
        onLoad={({ currentTarget }) => setSize({ width: currentTarget.naturalWidth, height: currentTarget.naturalHeight })}
      />
      {annotations.length > 0 && (
        <span className="absolute top-2 right-2 flex items-center gap-1 rounded-full bg-accent px-2 py-0.5 font-semibold text-caption text-white">
          <Pencil size={11} strokeWidth={2} />
          {annotations.length}
        </span>
      )}
    </button>
  )
}

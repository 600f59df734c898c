/*
 * Shows a message's pictures in a grid, or one by one with checkboxes while some are being chosen
 * for a PDF. The button above the grid starts the choice with every picture chosen, or goes
 * straight to the dialog when there is only one. Choices are held as places in the message and
 * turned back into pictures on each render; the dialog gets its own copy of the attachments, so
 * ending the choice does not empty it.
 */
import { FileOutput, Images } from 'lucide-react'
import { useState } from 'react'
import { Button } from '~/foundation/kit/buttons/Button'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { onDemand } from '~/foundation/on-demand/on-demand'
import { useMediaAddress } from '~/foundation/server/media-url'
import { reportRefusedWindow } from '~/foundation/window/refused-window'
import { saveAnnotatedPicture } from '~/messaging/annotations/save-annotated'
import type { AttachmentRecord } from '~/platform/bridge/records'
import { AttachmentImageGrid } from './AttachmentImageGrid'
import { AttachmentImageTile } from './AttachmentImageTile'
import type { PlacedAttachment } from './file-kinds'
import { imageWindowRequest } from './image-window'
import { saveStoredFile } from './saving'

/**
 * Imported when first needed, and it is rendered only after pictures have been handed over for a
 * document.
 */
const ImagesToPdfSender = onDemand(async () => (await import('~/messaging/images-to-pdf/ImagesToPdfSender')).ImagesToPdfSender, 'dialog')

interface AttachmentPicturesProps {
  pictures: PlacedAttachment[]
  messageId: string | undefined
  canAnnotate: boolean
  channelSlug: string | null
}

/** Choosing makes the row higher, which a list at its end answers by moving up. It does so in its own, older resize observer. */
function bringIntoView(controls: HTMLDivElement): () => void {
  // Runs once: it disconnects at its first report, so later changes of size don't scroll the list
  // again.
  const afterList = new ResizeObserver(() => {
    afterList.disconnect()
    controls.scrollIntoView({ block: 'nearest', behavior: 'instant' })
  })
  // Observing reports the present size even if nothing changes, which is what brings the callback
  // about.
  afterList.observe(controls)
  // React runs this when the row goes away, in case the report has not come by then.
  return () => afterList.disconnect()
}

/** A message's pictures, and the way to make a document of them. */
export function AttachmentPictures({ pictures, messageId, canAnnotate, channelSlug }: AttachmentPicturesProps) {
  const addressOf = useMediaAddress()
  /** Places of the chosen pictures in the message, since one that can't be shown leaves their row; null while nobody chooses. */
  const [chosen, setChosen] = useState<ReadonlySet<number> | null>(null)
  // Stays filled after the dialog closes, so the dialog remains mounted with `open` false.
  const [forPdf, setForPdf] = useState<AttachmentRecord[]>([])
  const [pdfOpen, setPdfOpen] = useState(false)

  const makePdf = (selection: PlacedAttachment[]) => {
    setForPdf(selection.map(({ attachment }) => attachment))
    setPdfOpen(true)
    setChosen(null)
  }
  const toggle = (place: number) =>
    setChosen((now) => {
      // A copy, since React would not see a change inside the same set. From null it starts empty.
      const next = new Set(now)
      // `delete` tells whether the place was there: from 0, 1, 2 a toggle of 1 leaves 0 and 2, and
      // the next toggle adds it again.
      if (!next.delete(place)) next.add(place)
      return next
    })
  // Goes through the pictures and not the set, so a place whose picture has since become a file no
  // longer counts, and the PDF gets them in the message's order rather than the order of clicking.
  // These are the same objects as in `pictures`, which `includes` below relies on.
  const chosenPictures = pictures.filter(({ index }) => chosen?.has(index))

  // Serves both layouts: the grid decides itself whether a tile is filled, the row for choosing
  // never fills.
  const renderTile = (picture: PlacedAttachment, filled: boolean) => (
    <AttachmentImageTile
      key={picture.index}
      picture={picture.attachment}
      src={addressOf(picture.attachment.url)}
      thumbSrc={addressOf(picture.attachment.thumbUrl) || undefined}
      filled={filled}
      selectMode={chosen !== null}
      selected={chosenPictures.includes(picture)}
      onOpen={() => reportRefusedWindow(api.openImageWindow(imageWindowRequest(pictures, picture, { messageId, canAnnotate, addressOf })))}
      onToggleSelected={() => toggle(picture.index)}
      onSaveStored={() => void saveStoredFile(picture.attachment)}
      onSaveAnnotated={() => void saveAnnotatedPicture(picture.attachment)}
    />
  )

  return (
    <div>
      {chosen ? (
        <div ref={bringIntoView} className="mb-2 flex scroll-mt-2 items-center gap-2 text-small text-soft">
          <span className="font-semibold">{chosenPictures.length}장 선택</span>
          <Button size="small" disabled={chosenPictures.length === 0} onClick={() => makePdf(chosenPictures)}>
            <FileOutput size={14} />
            PDF 만들기
          </Button>
          <Button variant="plain" size="small" onClick={() => setChosen(null)}>
            취소
          </Button>
        </div>
      ) : (
        <button
          type="button"
          {...tooltip('이미지를 PDF 로 묶어 채널에 등록')}
          onClick={() => (pictures.length > 1 ? setChosen(new Set(pictures.map(({ index }) => index))) : makePdf(pictures))}
          className="mb-0.5 flex items-center gap-1.5 text-muted text-small hover:text-accent-ink"
        >
          <Images size={14} />
          PDF로 변환
        </button>
      )}
      {chosen ? (
        <div className="flex flex-wrap gap-3">{pictures.map((picture) => renderTile(picture, false))}</div>
      ) : (
        <AttachmentImageGrid pictures={pictures} renderTile={renderTile} />
      )}
      {forPdf.length > 0 && (
        <ImagesToPdfSender open={pdfOpen} pictures={forPdf} defaultChannel={channelSlug} onClose={() => setPdfOpen(false)} />
      )}
    </div>
  )
}

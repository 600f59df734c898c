/*
 * Lets the user collect images, put them in page order, choose layout, quality and name, and then
 * build, download or send the PDF. The view holds little itself: it renders the state from
 * `usePdfState` and passes each change to a session, whose updates come back through that state.
 * Only whether the channel picker is open is kept here. The footer with its actions exists once
 * there is a first image, and its buttons are disabled during a build. Download and sending are
 * offered without a finished result too, so the delivery functions are given the session, not a
 * PDF.
 */
import { Download, FileOutput, ImagePlus, Send, Trash2 } from 'lucide-react'
import { useEffect, useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { chooseFiles } from '~/foundation/files/choose-files'
import { formatUploadSize } from '~/foundation/format/bytes'
import { maxPdfImages, pdfFileName, pdfLayouts, pdfQualityPresets } from '~/foundation/images-to-pdf/pdf-rules'
import { Button } from '~/foundation/kit/buttons/Button'
import { DropZone } from '~/foundation/kit/fields/DropZone'
import { FieldGroup } from '~/foundation/kit/fields/Field'
import { TextField } from '~/foundation/kit/fields/TextField'
import { Page, PageBody } from '~/foundation/kit/page/Page'
import { Spinner } from '~/foundation/kit/states/Spinner'
import { SegmentedTabs } from '~/foundation/kit/tabs/SegmentedTabs'
import { ChannelPickerDialog } from '~/foundation/pickers/ChannelPickerDialog'
import type { PluginContext } from '~/foundation/plugins/context'
import { useOpeningArgument } from '~/foundation/plugins/open-plugin'
import { keepClearOfCorner } from '~/foundation/toast/corner'
import { downloadPdf, pdfMime, prepareSending, sendPdf } from './delivery'
import { PageTiles } from './PageTiles'
import { createPdfSession, type PdfState, usePdfState } from './session'

/**
 * Serves as the hint of the drop zone and as the label of the button inside it, so both ways of
 * adding read alike.
 */
const dropText = '이미지를 끌어다 놓거나 클릭해서 선택'

export function ImagesToPdfView({ ctx }: { ctx: PluginContext }) {
  // Data is read from this hook and commands go to the session below. Writing to the state
  // directly would go around the session.
  const state = usePdfState()
  // The initialiser form runs once per mount. A plain call would create a new session on every
  // render. The setter is left out because the session is never exchanged.
  const [session] = useState(() => createPdfSession(ctx.notify))
  // Returns `leave` itself as the cleanup, so nothing happens on mount and it runs when the view
  // goes away. It is passed without its object, as are `takeOver`, `addFiles` and `build`, so
  // these must not depend on `this`.
  useEffect(() => session.leave, [session])
  const [isPicking, setPicking] = useState(false)
  const { inputs, fileName, result, isBuilding, isFetching, previews } = state
  const { images, layout, preset } = inputs
  // When the plugin is opened with an argument, the session takes it over, so images can also
  // arrive without the drop zone or the chooser.
  useOpeningArgument('image-to-pdf', session.takeOver)

  const errorTitle = ctx.manifest.name
  // Dropped and chosen files share this action. It is marked as overlapping, so more images can be
  // added while earlier ones are still being fetched.
  const add = useAction(session.addFiles, { errorTitle, overlapping: true })
  // Wrapped so that a failure is reported under the plugin's name, as it is for adding.
  const download = useAction(() => downloadPdf(session, ctx), { errorTitle })

  return (
    <Page>
      <div className="flex flex-wrap items-end gap-x-5 gap-y-2 border-line border-b px-5 py-3 narrow:gap-x-3 narrow:px-4">
        <FieldGroup label="레이아웃">
          <SegmentedTabs
            label="레이아웃"
            size="md"
            items={pdfLayouts}
            selected={layout}
            onSelect={(key) => session.change({ layout: key })}
          />
        </FieldGroup>
        <FieldGroup label="품질">
          <SegmentedTabs
            label="품질"
            size="md"
            items={pdfQualityPresets}
            selected={preset}
            onSelect={(key) => session.change({ preset: key })}
          />
        </FieldGroup>
        <div className="w-56">
          <TextField
            label="파일명"
            placeholder="images"
            value={fileName}
            endElement={<span className="pr-1 text-muted">.pdf</span>}
            onChange={(event) => session.rename(event.target.value)}
          />
        </div>
        {images.length > 0 && (
          <Button variant="plain" className="ml-auto" icon={<Trash2 size={14} />} onClick={() => session.change({ images: [] })}>
            비우기
          </Button>
        )}
      </div>
      <PageBody>
        <DropZone onFiles={add.run} hint={dropText} className="rounded-8 border border-line-strong border-dashed">
          <button
            type="button"
            className="flex w-full flex-col items-center gap-1 rounded-8 p-6 text-accent transition-colors hover:bg-hover"
            onClick={async () => add.run(await chooseFiles({ accept: 'image/*', multiple: true }))}
          >
            {isFetching ? <Spinner size={20} /> : <ImagePlus size={20} />}
            <span className="font-semibold text-ink">{dropText}</span>
            <span className="text-muted text-small">PNG · JPG · WebP · GIF · 최대 {maxPdfImages}장</span>
          </button>
        </DropZone>
        {images.length > 0 && <PageTiles images={images} previews={previews} onChange={(next) => session.change({ images: next })} />}
        {images.length === 0 && !isFetching && (
          <p className="py-6 text-center text-muted">추가한 이미지가 페이지 순서대로 PDF 로 묶입니다</p>
        )}
      </PageBody>
      {images[0] && (
        <div
          ref={keepClearOfCorner}
          className="flex min-h-14 shrink-0 flex-wrap items-center justify-end gap-2 border-line border-t px-5 py-2 narrow:gap-1 narrow:px-3"
        >
          <p role="status" className="flex flex-1 items-center gap-2 text-small text-soft narrow:basis-full">
            {isBuilding && <Spinner />}
            {statusOf(state)}
          </p>
          {!result && (
            <Button variant="plain" icon={<FileOutput size={14} className="narrow:hidden" />} disabled={isBuilding} onClick={session.build}>
              PDF 만들기
            </Button>
          )}
          <Button icon={<Download size={14} className="narrow:hidden" />} disabled={isBuilding} onClick={() => download.run()}>
            다운로드
          </Button>
          <Button
            variant="primary"
            icon={<Send size={14} />}
            disabled={isBuilding}
            onClick={async () => setPicking(await prepareSending(session, ctx))}
          >
            채널로 전송
          </Button>
          <ChannelPickerDialog
            open={isPicking}
            title="PDF 채널 전송"
            bodyPlaceholder="간단한 메모 (선택)"
            attachmentPreview={{ src: previews[images[0].id] ?? '', name: pdfFileName(fileName), mime: pdfMime }}
            recentKey="image-to-pdf"
            onCancel={() => setPicking(false)}
            onSend={async (slug, memo) => {
              // Awaited before closing: if sending fails, the next line isn't reached and the
              // picker stays open with what the user has entered.
              await sendPdf(session, ctx, slug, memo)
              setPicking(false)
            }}
          />
        </div>
      )}
    </Page>
  )
}

/**
 * The footer's status line: the finished PDF if there is one, otherwise what would go into it.
 */
function statusOf({ inputs: { images, layout, preset }, result }: PdfState): string {
  // A result takes precedence over the choices, and its page count and size come from the PDF that
  // was built, not from the current images.
  if (result) return `${result.pageCount}페이지 · ${formatUploadSize(result.size)} 준비됨`
  // State holds only the keys of layout and preset, so their labels are looked up in the same
  // lists that feed the tabs.
  const choices = [pdfLayouts.find(({ key }) => key === layout), pdfQualityPresets.find(({ key }) => key === preset)]
  // Three images give "3장" followed by the two labels, parted by dots. A key missing from its list
  // doesn't throw: `join` writes the undefined label as an empty piece.
  return [`${images.length}장`, ...choices.map((choice) => choice?.label)].join(' · ')
}

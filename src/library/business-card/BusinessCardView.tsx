/*
 * Shows the shared contact cards as a list with one pane beside it, and takes in new cards from
 * files, drops, pastes, a phone or plain text. One session object holds the state and is handed to
 * the functions that change it; the view reads it back through a subscription. The pane shows an
 * open editor first, then the selected card, then an overview. Captures whose editor is not open
 * stay reachable through a notice above the list.
 */
import { ImagePlus } from 'lucide-react'
import { type ClipboardEvent, useEffect, useState, useSyncExternalStore } from 'react'
import { chooseFiles } from '~/foundation/files/choose-files'
import { Button } from '~/foundation/kit/buttons/Button'
import { DropZone } from '~/foundation/kit/fields/DropZone'
import { ListDetail } from '~/foundation/kit/page/ListDetail'
import { ErrorStrip } from '~/foundation/kit/states/ErrorState'
import { NoticeStrip } from '~/foundation/kit/states/NoticeStrip'
import { ProgressBar } from '~/foundation/kit/states/ProgressBar'
import { Spinner } from '~/foundation/kit/states/Spinner'
import { PhoneUploadDialog } from '~/foundation/phone-upload/PhoneUploadDialog'
import type { PluginContext } from '~/foundation/plugins/context'
import { DetailContent, EditorContent, OverviewContent } from './CardContent'
import { CardListPane, type WaysToAdd } from './list/CardListPane'
import { captureImage, isImageType, pasteImageFromClipboard, registerCardImages, registerPhoneUpload } from './session/capturing'
import {
  type CardBatchProgress,
  type CardEditorState,
  type CardSession,
  createCardSession,
  isNewCapture,
  useCardEditors,
} from './session/card-session'
import { saveTextCard } from './session/text-cards'
import { syncSharedCards } from './storage/shared-cards'
import { CardTextDialog } from './text/CardTextDialog'

/**
 * A picker that comes back with no files ends here, so registration is not started for an empty
 * batch.
 */
async function choosePhotos(session: CardSession): Promise<void> {
  const files = await chooseFiles({ accept: 'image/*', multiple: true })
  if (files.length > 0) await registerCardImages(session, files)
}

/** A picture opens the editor and a text the text dialog, unless the paste is meant for a field or a dialog. */
function takePaste(session: CardSession, event: ClipboardEvent): void {
  // closest starts at the focused element itself and walks up, so focus on a button inside a
  // dialog also leaves the paste alone. The text dialog is checked in the state as well, since
  // focus may be elsewhere while it is open.
  if (document.activeElement?.closest('input, textarea, [contenteditable], [role=dialog]') || session.getState().textDialog) return
  // Only the first item of an image type is taken; several pictures in one paste do not start a
  // batch.
  const image = [...event.clipboardData.items].find(({ type }) => isImageType(type))?.getAsFile()
  const text = event.clipboardData.getData('text/plain')
  // With neither a picture nor more than blanks, the event goes on to the browser untouched. That
  // is why preventDefault comes only after this line.
  if (!image && !text.trim()) return
  event.preventDefault()
  // A picture wins where the clipboard holds both, and the text that came with it is dropped.
  if (image) void captureImage(session, image)
  else session.openTextDialog(text)
}

const dropHint = (
  <div className="grid justify-items-center gap-1">
    <ImagePlus size={20} />
    <p>이미지를 놓으면 명함으로 등록</p>
    <p className="font-normal text-small">여러 장 동시 등록 가능 · 인식은 카드 클릭 후 수동 진행</p>
  </div>
)

export function BusinessCardView({ ctx }: { ctx: PluginContext }) {
  // The initializer runs once per mounted view, so the session outlives every render, and a later
  // ctx does not replace it.
  const [session] = useState(() => createCardSession(ctx))
  const { cards, loadError, selected, showsDetail, openPhoto, busy, textDialog, batch } = useSyncExternalStore(
    session.subscribe,
    session.getState,
  )
  const editors = useCardEditors(({ list }) => list)
  // Matched by object identity: an editor is open only if its img is the very object that the
  // session names as openPhoto.
  const editor = editors.find(({ img }) => img === openPhoto)
  // New captures other than the open one. With three of them and one open, the notice counts two.
  const left = editors.filter((other) => isNewCapture(other) && other !== editor)
  const [isPhoneOpen, setIsPhoneOpen] = useState(false)
  // Serves only as a dependency of the effect below: a new number ends the running sync and starts
  // another.
  const [tries, setTries] = useState(0)
  // biome-ignore lint/correctness/useExhaustiveDependencies: each try begins anew
  useEffect(() => syncSharedCards(session.context, session.refreshCards, (loadError) => session.setState({ loadError })), [session, tries])
  function tryAgain() {
    // Cleared first, so that the error strip goes away while the new try runs and comes back only
    // if that one fails too.
    session.setState({ loadError: undefined })
    setTries(tries + 1)
  }

  // The list pane and the overview offer the same ways. Each is wrapped, so that an argument from
  // the caller, such as a click event, cannot end up as the text of the dialog.
  const add: WaysToAdd = {
    fromText: () => session.openTextDialog(),
    fromFiles: () => void choosePhotos(session),
    fromClipboard: () => void pasteImageFromClipboard(session),
    fromPhone: () => setIsPhoneOpen(true),
  }
  // The editor holds unsaved work, which only its own buttons give up.
  const closeDetail = () => {
    if (!editor) session.clearSelection()
  }
  // Falsy unless a card is selected and its detail is wanted; an open editor takes precedence over
  // it below.
  const detail = showsDetail && selected && <DetailContent session={session} card={selected} />

  return (
    <>
      <DropZone className="h-full" hint={dropHint} onFiles={(files) => void registerCardImages(session, files)}>
        <div tabIndex={-1} onPaste={(event) => takePaste(session, event)} className="h-full outline-none">
          <ListDetail
            sideWidth={300}
            list={
              <CardListPane
                cards={cards}
                selectedId={selected?.id}
                onSelect={session.select}
                add={add}
                notice={
                  <>
                    <LeftCaptures captures={left} onOpen={session.showEditor} />
                    {loadError !== undefined && <ErrorStrip text={`불러오지 못했습니다 — ${loadError}`} onRetry={tryAgain} />}
                  </>
                }
              />
            }
            detail={editor ? <EditorContent session={session} editor={editor} selected={selected} busy={busy} /> : detail}
            placeholder={<OverviewContent total={cards.length} add={add} />}
            onClose={closeDetail}
          />
        </div>
        {batch && <BatchOverlay {...batch} />}
      </DropZone>
      {textDialog && (
        <CardTextDialog
          target={textDialog}
          onClose={session.closeTextDialog}
          onRegister={(fields, text) => saveTextCard(session, fields, text)}
        />
      )}
      <PhoneUploadDialog
        open={isPhoneOpen}
        mode="image"
        label="명함 사진"
        title="모바일에서 명함 추가"
        description="휴대폰으로 QR 코드를 스캔하여 사진을 업로드하세요"
        onFile={(photo) => void registerPhoneUpload(session, photo)}
        onClose={() => setIsPhoneOpen(false)}
      />
    </>
  )
}

function LeftCaptures({ captures, onOpen }: { captures: CardEditorState[]; onOpen(capture: CardEditorState): void }) {
  // The newest of the left captures is the one that the button resumes. An empty list has no last
  // item, which also hides the notice.
  const last = captures.at(-1)
  if (!last) return null
  const action = (
    <Button size="small" variant="plain" onClick={() => onOpen(last)}>
      이어서 등록
    </Button>
  )
  return (
    <NoticeStrip action={action} className="mx-3 mt-2">
      저장하지 않은 새 명함 {captures.length}장
    </NoticeStrip>
  )
}

/**
 * Covers the view while a batch is registered, and goes away when the session has no batch any
 * more.
 */
function BatchOverlay({ done, total }: CardBatchProgress) {
  return (
    <div className="absolute inset-0 grid place-items-center bg-backdrop">
      <div role="status" className="grid w-64 gap-2 rounded-12 bg-sheet p-5 shadow-3">
        <p className="flex items-center gap-2 font-semibold text-ink">
          <Spinner />
          명함 일괄 등록 중…
        </p>
        <p className="text-muted text-small">
          {done} / {total}
        </p>
        <ProgressBar label="명함 일괄 등록" value={done} max={total} />
      </div>
    </div>
  )
}

/*
 * Opens a picture of a message in a full-window editor. The bytes are loaded first and turned into
 * base64; the editor then reports each change to a draft, and saving goes to the server, then to
 * the store, then closes. Closing by save or cancel ends the draft, while a failed load closes
 * without touching it.
 */
import { type ReactNode, useState } from 'react'
import { AnnotationEditor } from '~/foundation/annotations/AnnotationEditor'
import { useAction } from '~/foundation/async/use-action'
import { useLoad } from '~/foundation/async/use-load'
import { DraftNotice } from '~/foundation/drafts/DraftNotice'
import { useRecordDraft } from '~/foundation/drafts/use-record-draft'
import { toBase64 } from '~/foundation/files/base64'
import { Layer } from '~/foundation/kit/layers/Layer'
import { useAppStore } from '~/foundation/store/app-store'
import type { PlacedAttachment } from '~/messaging/attachments/file-kinds'
import { loadBytes, tellUnloaded } from '~/messaging/attachments/saving'
import type { AnnotationShape } from '~/platform/bridge/records'

interface AttachmentAnnotatorProps {
  messageId: string
  picture: PlacedAttachment
  onClose(): void
}

/** Draws marks onto a picture of a message and keeps them with it. Closes at once, and says so, when the picture can't be loaded. */
export function AttachmentAnnotator({ messageId, picture: { attachment, index }, onClose }: AttachmentAnnotatorProps) {
  // A missing size becomes 0, which the loader below treats like a picture that can't be loaded.
  const { width = 0, height = 0, annotations = [] } = attachment
  // The index is part of the key, so two pictures of one message keep separate drawings. The
  // second argument supplies the marks to start from.
  const draft = useRecordDraft(`picture-marks:${messageId}:${index}`, { annotations })
  /** Counts how often an unsaved drawing was dropped, after which the editor starts afresh. */
  const [dropped, setDropped] = useState(0)
  // Cancel runs this too, so cancelling gives up the unsaved drawing as well.
  const finish = () => {
    draft.end()
    onClose()
  }
  // Leaves the draft alone, so an unsaved drawing is not lost because the picture failed to load
  // this time.
  const giveUp = () => {
    tellUnloaded()
    onClose()
  }
  const { data: pngBase64 } = useLoad(
    'picture',
    async () => {
      // Marks are placed in the stored pixel size, so there is nothing to draw on without it. The
      // undefined result then reaches onLoaded, which treats it as a failure, just as it does an
      // empty text.
      const bytes = width > 0 && height > 0 ? await loadBytes(attachment) : undefined
      return bytes && toBase64(new Blob([bytes.data]))
    },
    { onLoaded: (text) => text || giveUp(), onFailure: giveUp },
  )
  // When the request fails, the lines after it don't run: the store keeps the old marks, the draft
  // lives on and the editor stays open for another try. While saving, cancel does nothing, because
  // closing would hide the result.
  const { run: save, isBusy: saving } = useAction(
    async (shapes: AnnotationShape[]) => {
      await api.saveAttachmentAnnotations({ notification_id: messageId, attachment_index: index, annotations: shapes })
      useAppStore.getState().updateAttachmentAnnotations(messageId, index, shapes)
      finish()
    },
    { errorText: '저장 실패: ' },
  )

  // Covers the time of loading and the moment after a failure; the editor never mounts without a
  // picture.
  if (!pngBase64) return null
  return (
    <Frame label={attachment.name}>
      <DraftNotice
        className="m-3 mb-0"
        draft={{
          isRestored: draft.isRestored,
          end() {
            draft.end()
            // Going from 0 to 1 changes the editor's key, so React mounts a new one that reads its
            // initial shapes again. Ending the draft alone would leave the old strokes in the
            // mounted editor.
            setDropped(dropped + 1)
          },
        }}
      />
      <div className="min-h-0 flex-1">
        <AnnotationEditor
          key={dropped}
          pngBase64={pngBase64}
          width={width}
          height={height}
          initialShapes={draft.fields.annotations}
          onShapesChange={(shapes) => draft.change({ annotations: shapes })}
          onSaveVector={save}
          onCancel={() => !saving && finish()}
        />
      </div>
    </Frame>
  )
}

/** Only the editor's own buttons close it, and no stray key. */
function Frame({ label, children }: { label: string; children: ReactNode }) {
  return (
    <Layer kind="modal">
      <div
        role="dialog"
        aria-modal="true"
        tabIndex={-1}
        aria-label={label}
        className="fixed inset-0 animate-fade-in bg-ink/80 p-6 outline-none narrow:p-0"
      >
        <div className="flex size-full flex-col overflow-hidden rounded-12 bg-sheet narrow:rounded-none">{children}</div>
      </div>
    </Layer>
  )
}

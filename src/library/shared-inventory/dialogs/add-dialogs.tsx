/*
 * Holds the dialogs that add a link, a note or a collection. Each keeps its fields in a draft
 * under its own key, builds a request from the trimmed fields and passes it to one shared hook,
 * which runs it and returns the submit, busy and close props for the frame. After a success the
 * draft is ended before the caller gets the created record.
 */
import { useAction } from '~/foundation/async/use-action'
import { DraftNotice } from '~/foundation/drafts/DraftNotice'
import { useDraft } from '~/foundation/drafts/use-draft'
import { TextArea } from '~/foundation/kit/fields/TextArea'
import { TextField } from '~/foundation/kit/fields/TextField'
import { toast } from '~/foundation/toast/toast'
import type { LibraryCollection, LibraryItem } from '~/platform/bridge/tool-records/library'
import { inventoryApi } from '../service'
import { LibraryDialogFrame } from './LibraryDialogFrame'

interface AddDialogProps<Created> {
  onClose(): void
  /**
   * A success does not call onClose, so taking the dialog away after a creation is up to this
   * callback.
   */
  onCreated(created: Created): void
}

/** When the host makes nothing, the dialog stays open and nothing is said. */
function useCreation<Created>(
  create: () => Promise<Created | undefined>,
  { onClose, onCreated }: AddDialogProps<Created>,
  endDraft: () => void,
  success: string,
  failure: string,
) {
  const { run, isBusy } = useAction(
    async () => {
      const created = await create()
      // The draft is not ended on this path, so what was typed remains for another try.
      if (!created) return
      endDraft()
      onCreated(created)
      // Comes last, so an error thrown by onCreated leaves no success message behind.
      toast(success, 'success')
    },
    { errorText: () => failure },
  )
  // Closing this way drops the draft. The link and collection dialogs use it for every way of
  // closing, since the frame's onCancel falls back to onClose.
  function close() {
    endDraft()
    onClose()
  }
  return { onSubmit: run, busy: isBusy, onClose: close }
}

export function AddLinkDialog(props: AddDialogProps<LibraryItem>) {
  const [{ address, title }, setLink, end] = useDraft('library-link', { address: '', title: '' })
  // The title is optional: a blank one falls back to the address, so the item has something to be
  // listed under.
  const create = () => inventoryApi.create({ kind: 'link', title: title.trim() || address, link_url: address.trim() })
  const creation = useCreation(create, props, end, '링크를 추가했습니다', '링크 추가 실패')
  return (
    <LibraryDialogFrame title="링크 추가" submitLabel="추가" canSubmit={address.trim() !== ''} {...creation}>
      <TextField
        autoFocus
        aria-label="주소"
        placeholder="https://…"
        value={address}
        onChange={(event) => setLink({ address: event.target.value, title })}
      />
      <TextField
        aria-label="제목"
        placeholder="제목(선택)"
        value={title}
        onChange={(event) => setLink({ address, title: event.target.value })}
      />
    </LibraryDialogFrame>
  )
}

/** A note can take minutes to write, and only "취소" drops it. */
export function AddNoteDialog(props: AddDialogProps<LibraryItem>) {
  // Title and body share one draft value, so each field's handler must write the other one back
  // unchanged.
  const [{ title, body }, setNote, end, notice] = useDraft('library-note', { title: '', body: '' })
  // The body is sent exactly as typed, since its blanks and line breaks may be meant. A blank
  // title becomes "메모".
  const create = () => inventoryApi.create({ kind: 'note', title: title.trim() || '메모', body })
  // The draft-ending close is taken out of the spread props and given to onCancel alone. Left in,
  // it would override the plain onClose passed before the spread, and closing the dialog in
  // another way would drop the note.
  const { onClose: drop, ...creation } = useCreation(create, props, end, '메모를 추가했습니다', '메모 추가 실패')
  return (
    <LibraryDialogFrame
      title="메모 추가"
      submitLabel="추가"
      canSubmit={(title + body).trim() !== ''}
      onClose={props.onClose}
      onCancel={drop}
      {...creation}
    >
      <DraftNotice draft={notice} />
      <TextField
        autoFocus
        aria-label="제목"
        placeholder="제목"
        value={title}
        onChange={(event) => setNote({ title: event.target.value, body })}
      />
      <TextArea
        rows={5}
        aria-label="내용"
        placeholder="내용"
        value={body}
        onChange={(event) => setNote({ title, body: event.target.value })}
      />
    </LibraryDialogFrame>
  )
}

/**
 * A draft of one plain string is enough here, as the name is the single field. Blanks around it
 * are cut for the request, and a name of blanks alone cannot be submitted.
 */
export function CreateCollectionDialog(props: AddDialogProps<LibraryCollection>) {
  const [name, setName, end] = useDraft('library-collection', '')
  const create = () => inventoryApi.collections.create({ name: name.trim() })
  const creation = useCreation(create, props, end, '컬렉션을 만들었습니다', '컬렉션 생성 실패')
  return (
    <LibraryDialogFrame title="새 컬렉션" submitLabel="만들기" canSubmit={name.trim() !== ''} {...creation}>
      <TextField
        autoFocus
        aria-label="컬렉션 이름"
        placeholder="컬렉션 이름"
        value={name}
        onChange={(event) => setName(event.target.value)}
      />
    </LibraryDialogFrame>
  )
}

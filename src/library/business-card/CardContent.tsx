/*
 * Supplies the contents of the pane beside the card list: an overview, a card's detail, or an
 * editor for a new or a stored card. All of them pass through one frame with a header, which is
 * also the container that their width rules measure. The editors share the crop form but keep
 * their fields in different places: a new card in the session's editor state, a stored one in a
 * record draft. Saving, recognising and removing are left to the session functions.
 */
import { ArrowLeft } from 'lucide-react'
import { type ReactNode, use } from 'react'
import { DraftNotice } from '~/foundation/drafts/DraftNotice'
import { useRecordDraft } from '~/foundation/drafts/use-record-draft'
import { Button } from '~/foundation/kit/buttons/Button'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { DetailPlace } from '~/foundation/kit/page/ListDetail'
import { contactRecordOf } from '../contact-text/parsed-contact'
import { CardDetail } from './detail/CardDetail'
import { CardCropEditor } from './editor/CardCropEditor'
import { CardEmptyState } from './list/CardEmptyState'
import type { WaysToAdd } from './list/CardListPane'
import type { CardEditorState, CardSession } from './session/card-session'
import { autoCropCard, openCardEditor, runCardOcr, saveEditedCard } from './session/editing'
import { removeCard } from './session/removing'
import { type BusinessCard, cardDraftKey } from './storage/card'

/* What stands beside the list, each under its own header. */

export function OverviewContent({ total, add }: { total: number; add: WaysToAdd }) {
  return (
    <ContentFrame title="연락처 관리" note={`조직 공유 · ${total}개`}>
      <CardEmptyState hasCards={total > 0} add={add} />
    </ContentFrame>
  )
}

export function DetailContent({ session, card }: { session: CardSession; card: BusinessCard }) {
  const place = use(DetailPlace)
  // The way back is needed only where the detail covers the list. Without a surrounding
  // DetailPlace there is none either.
  const back = place?.coversList && (
    <IconButton label="목록으로" onClick={place.onClose}>
      <ArrowLeft />
    </IconButton>
  )
  const title = (
    <>
      {card.name ?? card.name_en ?? '연락처 상세'}
      {card.company && <span className="font-normal text-muted"> · {card.company}</span>}
    </>
  )
  // The key gives each card a CardDetail of its own, so an open share dialog or a running crop
  // does not carry over to the next selection. onAutoCrop hands its promise on, because CardDetail
  // shows a busy state until it settles.
  return (
    <ContentFrame start={back} title={title}>
      <CardDetail
        key={card.id}
        context={session.context}
        card={card}
        onEdit={() => void openCardEditor(session, card)}
        onDelete={() => void removeCard(session, card)}
        onAutoCrop={() => autoCropCard(session, card)}
      />
    </ContentFrame>
  )
}

interface EditorContentProps {
  session: CardSession
  editor: CardEditorState
  /** While it is saved. */
  busy: boolean
}

/**
 * Split into two components because only a stored card has a draft, and a hook cannot be called
 * conditionally. Keyed by the picture's address, so that changing to another picture starts
 * afresh.
 */
export function EditorContent({ selected, ...props }: EditorContentProps & { selected: BusinessCard | null }) {
  const { existing, img } = props.editor
  if (!existing) return <NewCardEditor key={img.src} {...props} />
  // The selected card follows the changes of colleagues.
  return <StoredCardEditor key={img.src} {...props} card={selected?.id === existing.id ? selected : existing} />
}

function NewCardEditor({ session, editor, busy }: EditorContentProps) {
  const { img, fields } = editor
  // The selection is read at the click, not at the last render, so endEditor hears whether a card
  // is selected now.
  const cancel = () => session.endEditor(editor, session.getState().selected !== null)
  // Recognition takes a while, so its result is laid over now.fields and not over the fields of
  // this render. A company typed meanwhile survives a result that holds just a phone number; where
  // both have the same field, the recognised value wins.
  return (
    <EditorFrame title="새 명함 등록" busy={busy} onCancel={cancel}>
      <CardCropEditor
        editor={editor}
        fields={fields}
        busy={busy}
        onQuad={(quad) => session.changeEditor(img, { quad })}
        onFields={(typed) => session.changeEditor(img, { fields: { ...fields, ...typed } })}
        onRecognise={() =>
          void runCardOcr(session, fields, (found, now) => session.changeEditor(img, { fields: { ...now.fields, ...found } }))
        }
        onSave={() => void saveEditedCard(session, fields)}
        onCancel={cancel}
      />
    </EditorFrame>
  )
}

function StoredCardEditor({ session, editor, busy, card }: EditorContentProps & { card: BusinessCard }) {
  // Missing values become empty strings, so every field of the draft has text to show and compare.
  const draft = useRecordDraft(
    cardDraftKey(card),
    contactRecordOf((field) => card[field] ?? ''),
  )
  // Giving up ends the draft along with the editor; otherwise the abandoned edits would outlast
  // it.
  function cancel() {
    draft.end()
    session.endEditor(editor, true)
  }
  async function save() {
    // The draft ends only after a save that reports success. A save that answers false leaves the
    // typed fields in place for another try.
    if (await saveEditedCard(session, draft.fields, draft.opened)) draft.end(draft.changes)
  }
  return (
    <EditorFrame title="명함 편집" busy={busy} onCancel={cancel}>
      <CardCropEditor
        editor={editor}
        fields={draft.fields}
        draftNotice={<DraftNotice draft={draft} />}
        busy={busy}
        onQuad={(quad) => session.changeEditor(editor.img, { quad })}
        onFields={draft.change}
        onRecognise={() => void runCardOcr(session, draft.fields, draft.change)}
        onSave={() => void save()}
        onCancel={cancel}
      />
    </EditorFrame>
  )
}

interface EditorFrameProps {
  title: string
  busy: boolean
  onCancel(): void
  children: ReactNode
}

function EditorFrame({ title, busy, onCancel, children }: EditorFrameProps) {
  // Locked during a save, like the cancel button inside the form, so that the editor cannot be
  // closed halfway.
  const cancel = (
    <Button variant="plain" size="small" disabled={busy} onClick={onCancel}>
      취소
    </Button>
  )
  // Gives way to the title when the pane is narrow; the width is that of the frame, not of the
  // window.
  const hint = <span className="@max-md:hidden">4 모서리 드래그로 영역 조정</span>
  return (
    <ContentFrame start={cancel} title={title} note={hint}>
      {children}
    </ContentFrame>
  )
}

interface ContentFrameProps {
  start?: ReactNode
  title: ReactNode
  /** At the right end. */
  note?: ReactNode
  children: ReactNode
}

function ContentFrame({ start, title, note, children }: ContentFrameProps) {
  // Being the nearest container, this element decides when the detail and the crop form stack
  // their columns. The min-h-0 here and on the body lets them shrink below their content, without
  // which the inner areas would not scroll.
  return (
    <div className="@container flex min-h-0 flex-1 flex-col">
      <div className="flex h-11 shrink-0 items-center gap-2 border-line border-b px-4">
        {start}
        <h2 className="min-w-0 flex-1 truncate font-semibold text-ink">{title}</h2>
        {note && <p className="shrink-0 text-muted text-small">{note}</p>}
      </div>
      <div className="min-h-0 flex-1">{children}</div>
    </div>
  )
}

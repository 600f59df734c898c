/*
 * Shows the form for a new or a stored bookmark and saves it. The outer component picks one of two
 * wrappers, which differ in where the draft is held and whether the page may fill in the texts;
 * both render the same form. Each edit goes up to the wrapper as a partial change and comes back
 * as the form prop. On saving, draftOf turns the form into a draft, onSave writes it, and only
 * then is the draft ended and the dialog closed.
 */
import { Bookmark, Pin } from 'lucide-react'
import { type ReactNode, useRef } from 'react'
import { flushSync } from 'react-dom'
import { useAction } from '~/foundation/async/use-action'
import { DraftNotice } from '~/foundation/drafts/DraftNotice'
import { useDraft } from '~/foundation/drafts/use-draft'
import { useRecordDraft } from '~/foundation/drafts/use-record-draft'
import { Button } from '~/foundation/kit/buttons/Button'
import { Checkbox } from '~/foundation/kit/choices/Checkbox'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { optionsOf } from '~/foundation/kit/fields/options'
import { SelectField } from '~/foundation/kit/fields/SelectField'
import { TagField } from '~/foundation/kit/fields/TagField'
import { TextArea } from '~/foundation/kit/fields/TextArea'
import { TextField } from '~/foundation/kit/fields/TextField'
import { FormErrorStrip } from '~/foundation/kit/states/ErrorState'
import { NoticeStrip } from '~/foundation/kit/states/NoticeStrip'
import { Spinner } from '~/foundation/kit/states/Spinner'
import type { PluginContext } from '~/foundation/plugins/context'
import { errorMessage } from '~/platform/bridge/errors'
import type { BookmarkDraft } from '../actions'
import { bookmarkGroupPath, groupsById } from '../store/group-paths'
import type { BookmarkGroup, BookmarkRecord } from '../store/records'
import { type BookmarkForm, draftOf, initialForm, withMetadata } from './form'
import type { BookmarkMetadata } from './metadata'
import { useUrlCheck } from './use-url-check'

interface FormDialogProps {
  context: PluginContext
  groups: readonly BookmarkGroup[]
  /**
   * Has to reject when the write fails: that keeps the dialog open, with the draft intact and the
   * error shown.
   */
  onSave(draft: BookmarkDraft): Promise<void>
  onClose(): void
}

interface BookmarkEditDialogProps extends FormDialogProps {
  /** Null for a new bookmark. */
  edited: BookmarkRecord | null
  /**
   * Preselects the group of a new bookmark and is ignored for a stored one, which has its own.
   */
  defaultGroupId: string | null
}

/** Open while mounted; a new `key` starts it afresh. */
export function BookmarkEditDialog({ edited, defaultGroupId, ...dialog }: BookmarkEditDialogProps) {
  // Two components rather than one with a condition, because each calls a different draft hook and
  // hooks may not be called conditionally.
  return edited ? <StoredBookmarkDialog edited={edited} {...dialog} /> : <NewBookmarkDialog defaultGroupId={defaultGroupId} {...dialog} />
}

function NewBookmarkDialog({ defaultGroupId, ...dialog }: FormDialogProps & { defaultGroupId: string | null }) {
  // One key serves new bookmarks in general, as they have no id yet. Changes are merged into the
  // held form and not into the one last rendered: metadata arrives later than the keystroke that
  // asked for it and must not undo what was typed since.
  const [form, setForm, end] = useDraft('bookmark:new', initialForm(null, defaultGroupId))
  return (
    <BookmarkFormDialog
      {...dialog}
      title="새 북마크"
      saveLabel="추가"
      form={form}
      onChange={(fields) => setForm((held) => ({ ...held, ...fields }))}
      onMetadata={(metadata) => setForm((held) => withMetadata(held, metadata))}
      endDraft={end}
    />
  )
}

function StoredBookmarkDialog({ edited, ...dialog }: FormDialogProps & { edited: BookmarkRecord }) {
  // The draft belongs to this record through its id. No onMetadata is passed on, since a form with
  // an id never counts as undescribed and its page is not asked for texts. The null is unused, as
  // the group comes from the record.
  const draft = useRecordDraft(`bookmark:${edited.id}`, initialForm(edited, null))
  return (
    <BookmarkFormDialog
      {...dialog}
      title="북마크 편집"
      saveLabel="저장"
      form={draft.fields}
      onChange={draft.change}
      endDraft={() => draft.end()}
      notice={
        <>
          <DraftNotice draft={draft} />
          {edited.shared === 1 && <NoticeStrip>공유 북마크의 URL·제목·설명·태그는 다음 동기화 때 공유된 값으로 돌아갑니다.</NoticeStrip>}
        </>
      }
    />
  )
}

/**
 * What the two wrappers supply; the form below holds no field values of its own.
 */
interface BookmarkFormDialogProps extends FormDialogProps {
  title: string
  saveLabel: string
  form: BookmarkForm
  /**
   * Gets only the fields that changed; the wrapper merges them into the rest.
   */
  onChange(fields: Partial<BookmarkForm>): void
  /** For a new bookmark, which its page describes. */
  onMetadata?(metadata: BookmarkMetadata): void
  /** After a save, and when the dialog is closed. */
  endDraft(): void
  /**
   * Shown above the fields; the wrapper for stored bookmarks uses it for the draft and for a
   * warning about shared ones.
   */
  notice?: ReactNode
}

function BookmarkFormDialog({ context, groups, form, onChange: change, onMetadata, onSave, ...dialog }: BookmarkFormDialogProps) {
  const { title, saveLabel, notice } = dialog
  const titleField = useRef<HTMLInputElement>(null)
  // The callback runs when the metadata of the page has arrived, which may be while the user is
  // already in the title field.
  const { duplicate, isFetching } = useUrlCheck(context, form, (metadata) => {
    const field = titleField.current
    // Read before the metadata is applied, to tell afterwards whether the title has changed.
    const shown = field?.value
    // Renders at once, so that the field already holds the new title on the next line. Without it
    // the old value would be compared with itself and nothing would be selected. If an empty title
    // becomes the page's while the cursor is in the field, the next key replaces it; a title that
    // stays the same is left unselected, so typing isn't disturbed.
    flushSync(() => onMetadata?.(metadata))
    // Whoever is about to type a title replaces the page's.
    if (field && field === document.activeElement && field.value !== shown) field.select()
  })
  // Serves the cancel button, the closing of the modal and a finished save alike, so cancelling
  // discards the draft too.
  function close() {
    dialog.endDraft()
    dialog.onClose()
  }
  const save = useAction(
    async () => {
      // draftOf throws when no address is left after normalizing, and that message appears in the
      // same error strip as a failed write.
      await onSave(await draftOf(form))
      // Reached only after a successful save; otherwise the draft would be gone along with what
      // was typed.
      close()
    },
    { inline: true, errorText: (failure) => errorMessage(failure, '저장 실패') },
  )
  // Lets the group options show whole paths, by which groups of the same name under different
  // parents can be told apart.
  const byId = groupsById(groups)

  return (
    <Modal
      open
      onClose={close}
      size="lg"
      busy={save.isBusy}
      icon={<Bookmark size={18} />}
      title={title}
      bodyClassName="flex flex-col gap-3"
      footer={
        <>
          <Button disabled={save.isBusy} onClick={close}>
            취소
          </Button>
          <Button variant="primary" busy={save.isBusy} disabled={!form.url.trim()} onClick={() => void save.run()}>
            {saveLabel}
          </Button>
        </>
      }
    >
      {notice}
      <TextField
        autoFocus
        label="URL"
        placeholder="https://www.example.com/page"
        spellCheck={false}
        className="[&_input]:font-mono"
        endElement={<span className="flex w-3.5 text-muted">{isFetching && <Spinner />}</span>}
        value={form.url}
        onChange={(event) => change({ url: event.target.value })}
      />
      {duplicate && (
        <NoticeStrip level="warn">
          이미 등록된 URL 입니다 — <b className="font-semibold">{duplicate.title}</b>
        </NoticeStrip>
      )}
      <TextField
        ref={titleField}
        label="제목"
        placeholder="자동으로 채워집니다"
        value={form.title}
        onChange={(event) => change({ title: event.target.value })}
      />
      <TextArea
        label="설명 (선택)"
        rows={2}
        placeholder="간단한 메모"
        value={form.description}
        onChange={(event) => change({ description: event.target.value })}
      />
      <div className="grid grid-cols-2 gap-3">
        <SelectField label="그룹" value={form.group_id ?? ''} onChange={(event) => change({ group_id: event.target.value || null })}>
          <option value="">미분류</option>
          {optionsOf(groups.map((group) => [group.id, bookmarkGroupPath(group, byId)]))}
        </SelectField>
        <fieldset>
          <legend className="mb-1 font-medium text-small text-soft">옵션</legend>
          <div className="flex h-8 items-center gap-1.5 narrow:h-11">
            <Checkbox label="상단 고정" checked={form.pinned} onChange={(pinned) => change({ pinned })} />
            <Pin size={14} className={form.pinned ? 'fill-current text-accent' : 'text-faint'} />
          </div>
        </fieldset>
      </div>
      <TagField
        label="태그"
        singleWords
        removeHint="제거"
        placeholder={form.tags.length === 0 ? 'Enter / 쉼표로 추가' : ''}
        normalize={(typed) => typed.replace(/^#/, '')}
        value={form.tags}
        onChange={(tags) => change({ tags })}
      />
      {save.error && <FormErrorStrip text={save.error} />}
    </Modal>
  )
}
